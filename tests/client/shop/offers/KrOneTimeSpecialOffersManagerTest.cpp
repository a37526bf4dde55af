/*
 * Follows the one-time special offers through their cycle, with screens that merely note what they
 * are given. A test calls the manager as the map or the workshop would, advances the loop's clock
 * and reads from Offer::shown what was opened. takeShown() also closes the screens, so that the
 * next offer starts without one open. The constructor sets up a player to whom an offer can be
 * made, and the tests vary the time, the obstacles or the pack from there.
 */
#include "client/shop/offers/KrOneTimeSpecialOffersManager.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/game/KrPlayerProfile.h"
#include "client/rewards/KrRewardData.h"
#include "client/shop/KrBoostData.h"
#include "client/shop/ShopSettings.h"
#include "client/shop/ShopTables.h"
#include "client/shop/offers/KrStarterPackData.h"
#include "client/upgrade/levels/KrLevelUpData.h"
#include "runtime/value/Json.h"
#include "tests/client/NotingScreen.h"
#include "tests/client/TestClient.h"
#include "tests/client/shop/OpenStore.h"

#include <gmock/gmock.h>

namespace {
using Data = KrDataManager;
using testing::ElementsAre;

/// Notes which offer it is given.
struct Offer final : KrBaseScreen {
    Argument call(std::string_view, Operations::Arguments arguments) override {
        // The argument's type depends on the screen: the item screen gets the starter pack, the
        // other one the offer's data. So the name has to be looked at before the argument is read.
        if (name() == SCR_ITEM_SPECIAL_OFFERS)
            shown.push_back("item " + std::to_string(arguments[0].as<Ref<KrStarterPackData>>()->packID));
        else
            shown.push_back(arguments[0].as<OneTimeSpecialOffersData>().id);
        return {};
    }
    // Shared by all Offer screens, so the notes outlast a closed screen, and also a test; hence
    // takeShown() at the end of the fixture's constructor.
    static inline std::vector<std::string> shown;
};

struct KrOneTimeSpecialOffersManagerTest : testing::Test {
    KrOneTimeSpecialOffersManagerTest() {
        data.createProfile(Data::ONLINE_PLAYER_ID, "Ada", 20);
        data.setGameTypeAndPlayers(Data::GAME_TYPE_DEFAULT);
        data.myProfile()->tutorialLevel = KrTutorialManager::TUTORIAL_LEVEL_COMPLETED;
        data.myProfile()->campaign->setMapProgress(0, "vvvvvv");
        // Short waits are 30 seconds, the long one 60, and two visits to the workshop pass before
        // the third may show an offer.
        offers.parseData(readJson(R"({"shortWaitSec": 30, "longWaitSec": 60, "userEnterWorkshopTimesBeforeShow": 2, "offers": [
            {"id": "1-1", "starterPackId": 1}, {"id": "1-2", "starterPackId": 2}, {"id": "5-1", "starterPackId": 1}, {"id": "5-2", "starterPackId": 1}]})"));
        takeShown();
    }
    /// What was opened since the last time; the player closes it.
    std::vector<std::string> takeShown() {
        client.screens().removeScreen(SCR_ONE_TIME_SPECIAL_OFFERS);
        client.screens().removeScreen(SCR_ITEM_SPECIAL_OFFERS);
        return std::exchange(Offer::shown, {});
    }
    std::vector<std::string> enterWorkshop(int times = 1) {
        for (int i = 0; i < times; ++i) offers.tryShowOfferInWorkshop();
        return takeShown();
    }

    TestClient client;
    const OpenStore store;
    const ScreenClass<Offer> boxOffer{"KrScreenOneTimeSpecialOffers"}, itemOffer{"KrScreenItemSpecialOffers"};
    Data& data = *Data::gi();
    KrOneTimeSpecialOffersManager& offers = *KrOneTimeSpecialOffersManager::gi();
};

TEST_F(KrOneTimeSpecialOffersManagerTest, leadsThroughACycle) {
    EXPECT_THAT(enterWorkshop(5), ElementsAre()) << "the first one waits on the map";
    EXPECT_TRUE(offers.tryShowOfferInCampaign());
    EXPECT_THAT(takeShown(), ElementsAre("1-1"));
    EXPECT_FALSE(offers.tryShowOfferInCampaign());
    // The visits made too soon still count, which is why a single one is enough after the 30
    // seconds.
    EXPECT_THAT(enterWorkshop(3), ElementsAre()) << "too soon";
    client.loop.advance(30'001);
    EXPECT_THAT(enterWorkshop(), ElementsAre("1-2"));
    client.loop.advance(30'001);
    EXPECT_THAT(enterWorkshop(2), ElementsAre());
    // Either of the two offers beginning with 5 may come here, so just the start of the ID is
    // checked.
    EXPECT_THAT(enterWorkshop(), ElementsAre(testing::StartsWith("5-")));
    client.loop.advance(60'001);
    EXPECT_THAT(enterWorkshop(), ElementsAre("1-1")) << "after a long wait, at once";
}

TEST_F(KrOneTimeSpecialOffersManagerTest, neverStandInTheWay) {
    const auto tries = [&](const char* why) {
        EXPECT_FALSE(offers.tryShowOfferInCampaign()) << why;
        EXPECT_THAT(takeShown(), ElementsAre()) << why;
    };
    // Each obstacle is removed before the next is set up, so that a refusal has one cause.
    client.screens().addScreen(SCR_BOOST_ITEM_RECOMMENDATION);
    tries("the player is asked something");
    client.screens().removeScreen(SCR_BOOST_ITEM_RECOMMENDATION);
    data.myProfile()->levelUpData = make<KrLevelUpData>(nullptr, 0, 0, 21);
    tries("a new level is announced next");
    data.myProfile()->levelUpData = nullptr;
    data.createProfile(Data::LOCAL_PLAYER_ID, "", 1);
    data.setGameTypeAndPlayers(Data::GAME_TYPE_TUTORIAL);
    // The new profile gets the same map progress, which leaves the tutorial as the reason for the
    // refusal.
    data.myProfile()->campaign->setMapProgress(0, "vvvvvv");
    tries("the tutorial leads");
    data.setGameTypeAndPlayers(Data::GAME_TYPE_DEFAULT);
    MoneyStore::use(nullptr);
    tries("nobody takes money");
    const OpenStore another;
    EXPECT_TRUE(offers.tryShowOfferInCampaign());
}

TEST_F(KrOneTimeSpecialOffersManagerTest, itemsHaveAScreenOfTheirOwn) {
    const auto pack = make<KrStarterPackData>();
    pack->packID = 1;
    pack->boostID = 26;
    // Offer 1-1 names starter pack 1; this one holds boost 26, whose type specificItem leads to
    // the item screen.
    data.shopSettings->starterPackData.set(1, pack);
    const auto box = make<KrBoostData>();
    box->type = "specificItem";
    data.shopTables->boostsDB.set(26, box);
    offers.tryShowOfferInCampaign();
    EXPECT_THAT(takeShown(), ElementsAre("item 1"));
    EXPECT_EQ(pack->starterPackStartDate, data.currentTime()) << "its time begins when it is seen";
}
}
