/*
 * Tests what the client does with starter packs: running their clock, opening their screen, hiding
 * what can't be paid, letting a sale put its own pack forward and unpacking a bought mech. The
 * fixture's pack is the same object that the profile holds, so tests change its fields directly
 * and then ask data.offers or a manager. requests() returns what was sent since its last call, so
 * calling it also clears the way for the next check.
 */
#include "client/shop/offers/Offers.h"
#include "client/account/KrLoginManager.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/catalogue/ItemCatalogues.h"
#include "client/mech/KrMechStructure.h"
#include "client/mech/PlayerMechs.h"
#include "client/screens/KrScreensDirector.h"
#include "client/screens/ScreenNotes.h"
#include "client/shop/KrTokenPackage.h"
#include "client/shop/ShopSettings.h"
#include "client/shop/ShopTables.h"
#include "client/shop/offers/KrSalesManager.h"
#include "client/shop/offers/KrSpecialOffersManager.h"
#include "client/shop/offers/KrStarterPackData.h"
#include "client/shop/offers/PlayerStarterPacks.h"
#include "runtime/value/Json.h"
#include "tests/client/LinkedClient.h"
#include "tests/client/NotingScreen.h"
#include "tests/client/shop/OpenStore.h"

#include <gmock/gmock.h>

namespace {
using Data = KrDataManager;
using testing::ElementsAre;

struct OffersTest : testing::Test, LinkedClient {
    OffersTest() {
        data.createProfile(Data::ONLINE_PLAYER_ID, "Ada", 20);
        data.setGameTypeAndPlayers(Data::GAME_TYPE_DEFAULT);
        data.itemsDB = data.itemCatalogues->itemsDB_local;
        data.playerMechs->createPlayerData(Data::ONLINE_PLAYER_ID);
        KrLoginManager::gi()->endLoginFlow();
        data.setCurrentTime(NOW);
        data.myProfile()->starterPacks->starterPackData = pack;
        pack->packID = 12;
        // Drops what the setup sent, so that the tests see their own requests alone.
        requests();
    }

    static constexpr double NOW = 1'800'000'000;
    const OpenStore store;
    Data& data = *Data::gi();
    const Ref<KrStarterPackData> pack = make<KrStarterPackData>();
};

TEST_F(OffersTest, theClockOfAStarterPackRunsOnce) {
    constexpr const char *START = "KRV_LOBBY_SET_STARTER_PACK_START_DATE", *END = "KRV_LOBBY_SET_STARTER_PACK_TIME_OUT";
    // No start date yet means that the clock is started now; a pack without duration ends in the
    // same call. One started 100 seconds ago with a duration of 100 has just ended; with 101 it
    // has a second left and nothing is sent.
    const struct {
        double startDate;
        uint32_t duration;
        std::vector<std::string> requests;
    } cases[]{{0, 0, {START, END}}, {0, 100, {START}}, {NOW - 100, 100, {END}}, {NOW - 100, 101, {}}};
    for (const auto& [startDate, duration, expected] : cases) {
        // Set again because the case before may have timed the pack out.
        pack->starterPackStatus = KrStarterPackData::STATUS_OFFERED;
        pack->starterPackStartDate = startDate;
        pack->offerDuration = duration;
        data.offers->updateStarterPackActive();
        EXPECT_EQ(requests(), expected) << startDate << " " << duration;
        // The second call finds the start or the end already noted and sends nothing.
        data.offers->updateStarterPackActive();
        EXPECT_THAT(requests(), ElementsAre());
        EXPECT_EQ(data.offers->isStarterPackActive(), std::ranges::count(expected, END) == 0);
    }
    data.createProfile(Data::LOCAL_PLAYER_ID, "", 1);
    data.setGameTypeAndPlayers(Data::GAME_TYPE_TUTORIAL);
    data.myProfile()->starterPacks->starterPackData = pack;
    // The last case left the pack a second to run, so the tutorial alone makes it inactive.
    pack->starterPackStatus = KrStarterPackData::STATUS_OFFERED;
    EXPECT_FALSE(data.offers->isStarterPackActive()) << "nothing is sold in the tutorial";
}

TEST_F(OffersTest, aStarterPackIsShownAgainAfterThreeBattles) {
    const ScreenClass<NotingScreen> offer{"KrScreenBuyStarterPackBoxesAndCurrency"};
    // Started now with 100 seconds to go, so that the time can't be what keeps the screen shut.
    pack->offerDuration = 100;
    pack->starterPackStartDate = NOW;
    for (const int missions : {0, 2, 3}) {
        data.screenNotes->starterPack_displayAfterSinglePlayerMissionCounter = missions;
        EXPECT_EQ(data.offers->tryToShowStarterPackAfterMissions(), missions == 3) << missions;
        EXPECT_EQ(client.screens().isBuyStarterPackOpened(), missions == 3) << missions;
    }
    EXPECT_TRUE(data.offers->tryToShowStarterPackAfterOnlineBattles());
    client.screens().addScreen(SCR_BOOST_ITEM_RECOMMENDATION);
    EXPECT_FALSE(data.offers->tryToShowStarterPackAfterMissions()) << "the player is asked something else";
}

TEST_F(OffersTest, aStarterPackThatRanOutWhileThePlayerWasAwayDoesNotOpen) {
    pack->offerDuration = 100;
    // The border is exact: begun 99 seconds ago, the pack has one second left; begun 100 ago, it
    // is over.
    for (const double startDate : {0.0, NOW - 99, NOW - 100}) { // 0 before it has been seen
        pack->starterPackStartDate = startDate;
        EXPECT_EQ(data.offers->mayStarterPackOpen(), startDate != NOW - 100) << startDate;
    }
}

TEST_F(OffersTest, nobodyIsOfferedWhatCannotBePaid) {
    KrSpecialOffersManager& banners = *KrSpecialOffersManager::gi();
    const auto isOffered = [&](uint32_t priceType) {
        pack->priceType = priceType;
        // Gathers the banners anew, so that the answer below reflects the price type just set and
        // the present store.
        banners.refreshSpecialOffersBoostIDs();
        return banners.hasSpecialOffers();
    };
    EXPECT_TRUE(isOffered(KrStarterPackData::PRICE_TYPE_MONEY));
    MoneyStore::use(nullptr);
    EXPECT_FALSE(isOffered(KrStarterPackData::PRICE_TYPE_MONEY));
    EXPECT_TRUE(isOffered(KrStarterPackData::PRICE_TYPE_TOKENS));
}

TEST_F(OffersTest, aSaleOffersItsMechUnlessAnotherPackIsOnOffer) {
    constexpr uint32_t IN_SALE = 14;
    KrSalesManager& sales = *KrSalesManager::gi();
    // Began 1000 seconds before NOW; its saleEffect of 14 is the ID of the pack that the sale
    // offers.
    sales.setSale(readJson(R"({"id": 1, "startDate": 1799999000, "duration": 24, "saleType": 6, "saleEffect": 14})"), {});
    const auto offered = make<KrStarterPackData>();
    offered->packID = IN_SALE;
    data.shopSettings->starterPackData.set(int32_t(IN_SALE), offered);
    const auto isSaleSeen = [&] {
        // The sale's pack replaces this one in the profile, so it has to be put back before each
        // try.
        data.myProfile()->starterPacks->starterPackData = pack;
        sales.generateSaleStarterPackData();
        return data.myProfile()->starterPacks->starterPackData->packID == IN_SALE;
    };
    EXPECT_FALSE(isSaleSeen());
    pack->starterPackStatus = KrStarterPackData::STATUS_BOUGHT;
    EXPECT_TRUE(isSaleSeen());
    pack->starterPackStatus = KrStarterPackData::STATUS_OFFERED;
    // Without a duration set, the pack has run out by now; the 200 seconds given below leave it
    // 100, and the sale has to wait again.
    pack->starterPackStartDate = NOW - 100;
    EXPECT_TRUE(isSaleSeen()) << "the time of the other one is up";
    pack->offerDuration = 200;
    EXPECT_FALSE(isSaleSeen());
    MoneyStore::use(nullptr);
    EXPECT_TRUE(isSaleSeen()) << "nobody can pay the other one";
}

TEST_F(OffersTest, theStoreSaysWhatAStarterPackCosts) {
    // Packages 2 and 3 both belong to starter pack 12; the first in the list gives the price.
    for (const uint32_t id : {1, 2, 3}) {
        const auto package = make<KrTokenPackage>();
        package->packageID = id;
        package->starterPackID = id > 1 ? 12 : 0;
        package->price = std::to_string(id) + ".99 EUR";
        data.shopTables->allTokenPackages.push_back(package);
    }
    data.offers->updateProfileStarterPackData();
    EXPECT_EQ(pack->price, "2.99 EUR");
    // Package 1 has a starterPackID of 0 too, yet it must not match: 0 means no starter pack, and
    // the package found before stays.
    pack->packID = 0;
    data.offers->updateProfileStarterPackData();
    EXPECT_EQ(pack->tokenPackageID, 2u);
}

TEST_F(OffersTest, aBoughtMechGoesIntoTheFirstEmptySlot) {
    EXPECT_FALSE(data.offers->tryToUnpackMechAutomatically());
    data.myProfile()->starterPacks->pendingStarterPackMech = 1;
    const auto& mechs = data.myPlayerData()->mechStructures;
    for (const uint32_t mechID : {1, 2}) {
        EXPECT_TRUE(data.offers->tryToUnpackMechAutomatically());
        EXPECT_EQ(data.offers->unpackingMechManually_mechID, mechID);
        EXPECT_THAT(requests(), ElementsAre("KRV_LOBBY_REDEEM_STARTER_PACK_MECH"));
        // Fills the slot, since the search takes the first empty mech and would otherwise come
        // back to 1 instead of 2.
        data.addPlayerItemDataToInventory(Data::ONLINE_PLAYER_ID, 22535, mechID, 0, mechID);
        data.playerMechs->updateMechStructure(Data::ONLINE_PLAYER_ID, mechID);
        ASSERT_FALSE(mechs[mechID]->isEmpty());
    }
    data.offers->unpackingMechRefused();
    EXPECT_FALSE(data.offers->unpackingMechManually);

    const ScreenClass<NotingScreen> baseMap{"KrScreenMissionBaseMap"};
    client.screens().addScreen(SCR_MISSION_BASE_MAP);
    // On the base map the player gets a notification instead of a task for the screens director.
    data.offers->finishUnpackingMechManually();
    EXPECT_FALSE(client.screens().screensDirector->hasTasks()) << "no way leads to the workshop from there";
    EXPECT_EQ(client.screens().screenConfirmation()->getQuestionOrNotificationType(), "starterPackBought");
}
}
