/*
 * Tests the manager that links the game with an offers service, using a fake service that notes
 * every report as a line of text. In one direction, purchases, gains and logins must arrive there
 * in the right words, and not at all while the link is switched off. In the other, an offer from
 * the service becomes the player's starter pack, and the open page and dialog must follow it. The
 * fixture puts the service in place and switches the settings on before init, then clears the
 * record so that tests start with an empty one.
 */
#include "client/services/KrGameOfWhalesManager.h"
#include "client/account/LoginData.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrPlayerProfile.h"
#include "client/kit/buttons/KrBasicButton.h"
#include "client/shop/KrClanShopData.h"
#include "client/shop/KrGachaMachineData.h"
#include "client/shop/ShopTables.h"
#include "client/shop/offers/KrBuyStarterPackScreenChooser.h"
#include "client/shop/offers/KrStarterPackData.h"
#include "client/shop/offers/PlayerStarterPacks.h"
#include "runtime/device/OffersService.h"
#include "runtime/value/Json.h"
#include "tests/client/TestClient.h"

#include <gmock/gmock.h>

namespace {
using testing::ElementsAre;
using testing::IsEmpty;
using Data = KrDataManager;
using Teller = KrGameOfWhalesManager;

/// Notes what it hears, and offers what a test gives it.
struct Service final : OffersService {
    bool isSupported() const override { return true; }
    void connect(const Settings& settings) override { heard.push_back("connect " + settings.country + " " + settings.locale); }
    void reportLogin() override { heard.push_back("login"); }
    void reportProfile(const Value& profile) override { heard.push_back("profile " + profile["playerName"].toText()); }
    void reportConversion(const Value& amounts, const std::string& place) override { heard.push_back(writeJson(amounts) + " " + place); }
    // A minus marks an expense and a plus a gain, followed by amount, resource, purpose and place,
    // as in "-10 tokens revive campaign".
    void reportExpense(uint32_t amount, const std::string& resource, const std::string& sink, const std::string& place) override {
        heard.push_back("-" + std::to_string(amount) + " " + resource + " " + sink + " " + place);
    }
    void reportGain(uint32_t amount, const std::string& resource, const std::string& source, const std::string& place) override {
        heard.push_back("+" + std::to_string(amount) + " " + resource + " " + source + " " + place);
    }
    // OFFERS_RECEIVED is dispatched without any content, so the manager has to fetch the offers
    // here. Tests therefore fill offered before they dispatch.
    Value offers() const override { return offered; }
    std::vector<std::string> heard;
    Value offered = Value::list();
};

struct OffersServiceTest : testing::Test {
    OffersServiceTest() {
        OffersService::use(service);
        data.createProfile(Data::ONLINE_PLAYER_ID, "Ada", 12);
        data.setGameTypeAndPlayers(Data::GAME_TYPE_DEFAULT);
        switchOn(1, 1);
        offers.init("us");
        service->heard.clear();
    }
    ~OffersServiceTest() override { OffersService::use(nullptr); }
    // Replaces the settings as a whole, so a setting made earlier is gone afterwards. The general
    // switch and the one for Android are separate, as the second can turn the link off alone.
    void switchOn(int all, int android) {
        data.generalSettings =
            (Value::object({{"gameOfWhalesEnabled", all}, {"gameOfWhalesAndroidEnabled", android}, {"gameOfWhalesOffersEnabled", 1}}));
    }
    // Clears the record first, so the result holds only what this deed has caused.
    std::vector<std::string> heardOf(const std::function<void(Teller&)>& deed) {
        service->heard.clear();
        deed(offers);
        return service->heard;
    }

    const Ref<Service> service = make<Service>();
    TestClient client;
    Data& data = *Data::gi();
    Teller& offers = *data.gameOfWhalesM;
};
}

TEST_F(OffersServiceTest, hearsOfEveryMoment) {
    // Makes an entry of the clan shop. Its type decides what the ID means: 31 as TYPE_ITEM is
    // reported as "buyItem31", 2 as TYPE_ITEM_BOX as "buyGacha2". For a premium account the ID is
    // left out and the last argument of the purchase, 24, is reported.
    const auto entry = [](int32_t type, uint32_t id) {
        const auto made = make<KrClanShopData>();
        made->itemType = type;
        made->itemID = id;
        return made;
    };
    // The rows also fix the edge cases. An empty language connects with zeros. A gain of 0 is not
    // reported, but an expense of 0 battle credits is. A conversion is one report with the spent
    // side negative, while a boost makes two, for gold and for power. boughtGacha(5, 10, 0, 3)
    // reports just the 5 gold although a second price is set, and with all prices at 0 it reports
    // nothing; boughtMech with zeros still reports 0 clan coins.
    const struct {
        std::function<void(Teller&)> deed;
        std::vector<std::string> heard;
    } moments[]{
        {[](Teller& o) { o.init(""); }, {"connect 00 00_00"}},
        {[](Teller& o) { o.init("en"); }, {"connect EN en_EN"}},
        {[](Teller& o) { o.alertLogin(); }, {"login"}},
        {[](Teller& o) { o.updateUserProfile(); }, {"profile Ada"}},
        {[](Teller& o) { o.resourceAcquired("xp", 7, "ladderWin", "ladder"); }, {"+7 xp ladderWin ladder"}},
        {[](Teller& o) { o.resourceAcquired("xp", 0, "ladderWin", "ladder"); }, {}},
        {[](Teller& o) { o.tokensConvertedToGold(5, 900); }, {R"({"tokens":-5,"gold":900} shop)"}},
        {[](Teller& o) { o.tokensConvertedToBattleCredits(9, 60); }, {R"({"tokens":-9,"battleCredits":60} campaign)"}},
        {[](Teller& o) { o.usedRevive(); }, {"-10 tokens revive campaign"}},
        {[](Teller& o) { o.usedBattleCredits(0); }, {"-0 battleCredits enterMission campaign"}},
        {[](Teller& o) { o.usedBoost(40, 3); }, {"-40 gold upgradeBoost upgrade", "-3 power upgradeBoost upgrade"}},
        {[](Teller& o) { o.usedTransform(40, 2); }, {"-40 gold upgradeTransform2 upgrade"}},
        {[](Teller& o) { o.boughtGacha(5, 10, 0, 3); }, {"-5 gold buyGacha3 shop"}},
        {[](Teller& o) { o.boughtGacha(0, 0, 0, 3); }, {}},
        {[](Teller& o) { o.boughtItem(0, 10, 4, 8); }, {"-10 tokens buyItem8 shop"}},
        {[](Teller& o) { o.boughtMech(0, 0, 4); }, {"-0 clanCoins buyMech4 clanShop"}},
        {[](Teller& o) { o.boughtPremiumAccount(30, 0, 72); }, {"-30 tokens premiumAccount72 shop"}},
        {[&](Teller& o) { o.boughtClanShopItem(6, entry(KrClanShopData::TYPE_ITEM_BOX, 2)); }, {"-6 clanCoins buyGacha2 clanShop"}},
        {[&](Teller& o) { o.boughtClanShopItem(6, entry(KrClanShopData::TYPE_ITEM, 31)); }, {"-6 clanCoins buyItem31 clanShop"}},
        {[&](Teller& o) { o.boughtClanShopItem(6, entry(KrClanShopData::TYPE_MECH, 4)); }, {"-6 clanCoins buyMech4 clanShop"}},
        {[&](Teller& o) { o.boughtClanShopItem(6, entry(KrClanShopData::TYPE_PREMIUM_ACCOUNT, 1), 24); },
         {"-6 clanCoins premiumAccount24 clanShop"}},
        {[&](Teller& o) { o.boughtClanShopItem(6, entry(KrClanShopData::TYPE_TOKENS, 5)); }, {}},
        {[&](Teller& o) { o.boughtClanShopItem(6, entry(KrClanShopData::TYPE_GOLD, 12345)); }, {}}, // a package that nobody knows
    };
    // Rows have no names, so a failure is told by its index, counted from 0.
    for (size_t i = 0; i < std::size(moments); ++i) EXPECT_EQ(heardOf(moments[i].deed), moments[i].heard) << "moment " << i;
}

TEST_F(OffersServiceTest, hearsNothingWhileItIsOff) {
    const auto login = [](Teller& o) { o.alertLogin(); };
    // The switches are read at each report: after switchOn(1, 1) the login is heard again without
    // another init.
    switchOn(1, 0);
    EXPECT_THAT(heardOf(login), IsEmpty());
    switchOn(1, 1);
    EXPECT_THAT(heardOf(login), ElementsAre("login"));
    // All switches are still on here; it is the guest in the tutorial who isn't reported.
    data.createProfile(Data::LOCAL_PLAYER_ID, "Guest", 1);
    data.setGameTypeAndPlayers(Data::GAME_TYPE_TUTORIAL);
    EXPECT_THAT(heardOf(login), IsEmpty());
}

TEST_F(OffersServiceTest, makesTheFirstOfferTheStarterPack) {
    // The service gives times in milliseconds, the pack holds seconds, rounded up. The start
    // 1'000'500 becomes 1001, and the 600'200 between start and end become a duration of 601.
    const auto offer = [](std::string_view product) {
        return Value::object(
            {{"product", product}, {"priceFactor", 0.5}, {"countFactor", 1}, {"activatedAt", 1'000'500}, {"finishedAt", 1'600'700}});
    };
    data.shopTables->gachaMachinesDB.set(2, make<KrGachaMachineData>());
    // Half of 151 is 75.5, so with the price factor 0.5 the pack is expected to cost "76", rounded
    // to whole tokens.
    data.shopTables->gachaMachinesDB[2]->costTokens = 151;
    data.shopTables->gachaMachinesDB[2]->imageID = 2;
    const auto pack = [&] { return data.myProfile()->starterPacks->starterPackData; };
    // Lies after the start at 1001 and before the end, so the offer is running.
    data.setCurrentTime(1100);
    // Neither an empty list nor an offer for buyGacha7, a machine that this test hasn't set up,
    // may turn the pack into one of the service's offers.
    service->dispatch(OFFERS_RECEIVED);
    service->offered = Value::list({offer("buyGacha7")});
    service->dispatch(OFFERS_RECEIVED);
    EXPECT_FALSE(pack()->isGameOfWhalesOffer());
    // Of two offers the first becomes the pack.
    service->offered = Value::list({offer("buyGacha2"), offer("buyGacha5")});
    service->dispatch(OFFERS_RECEIVED);
    ASSERT_TRUE(pack()->isGameOfWhalesOffer());
    EXPECT_EQ(pack()->starterPackStartDate, 1001);
    EXPECT_EQ(pack()->offerDuration, 601);
    EXPECT_EQ(pack()->price, "76");

    // After another login the page is there before the offer.
    const std::string_view page = KrBuyStarterPackScreenChooser::getBuyStarterPackScreenName();
    // The new profile has no offer yet, so the page opens with its button disabled. The next
    // report must enable it on the open page, without the page being opened again.
    data.createProfile(Data::ONLINE_PLAYER_ID, "Ada", 12);
    client.open(page, "");
    const KrBasicButton& btnBuy = client.screen(page).child("btnBuy");
    EXPECT_FALSE(btnBuy.isEnabled());
    service->dispatch(OFFERS_RECEIVED);
    EXPECT_TRUE(btnBuy.isEnabled());
    // The dialog asks for 76. When the same offer arrives again at the same price, the question
    // has to stay, or the player would lose it for no reason.
    KrScreenConfirmation& dialog = *client.screens().screenConfirmation();
    dialog.displayQuestionOrNotification("buySpecialOfferForTokens", 76);
    service->dispatch(OFFERS_RECEIVED);
    EXPECT_TRUE(dialog.isShowing("buySpecialOfferForTokens"));
    // Half of 200 is 100, so the page must show the new price, and the question about 76 must
    // close before the player can agree to a price that no longer holds.
    data.shopTables->gachaMachinesDB[2]->costTokens = 200;
    service->dispatch(OFFERS_RECEIVED);
    EXPECT_EQ(btnBuy.child("txtSubTitle").operator TextField&().text(), "100") << "as much as it asks";
    EXPECT_FALSE(dialog.isShowing("buySpecialOfferForTokens")) << "it had asked for less";
}
