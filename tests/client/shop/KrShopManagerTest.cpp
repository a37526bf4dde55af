/*
 * Drives the shop manager through screens that merely record or buy. The manager gives Shelf its
 * cards and a callback, pick calls that callback for one card, ItemInfo buys at once, and requests
 * returns the commands sent since it was last asked. The test then plays the server with answer
 * and checks the profile, the cards or the next commands. A test therefore has to show a tab
 * before it picks, and has to take the list of commands before it looks for new ones.
 */
#include "client/shop/KrShopManager.h"
#include "client/account/LoginData.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/KrItemData.h"
#include "client/items/KrPlayerItemData.h"
#include "client/items/catalogue/ItemCatalogues.h"
#include "client/mech/PlayerMechs.h"
#include "client/quests/KrQuestsManager.h"
#include "client/shop/KrBoxFragmentsManager.h"
#include "client/shop/KrChainDiscountsResolver.h"
#include "client/shop/KrClanShopData.h"
#include "client/shop/KrGachaMachineData.h"
#include "client/shop/KrGoldPackageData.h"
#include "client/shop/KrMechShopData.h"
#include "client/shop/KrTokenPackage.h"
#include "client/shop/PlayerShop.h"
#include "client/shop/ShopSettings.h"
#include "client/shop/offers/KrSalesManager.h"
#include "client/upgrade/levels/KrLevelUpData.h"
#include "client/upgrade/levels/KrLevelUpManager.h"
#include "runtime/device/MoneyStore.h"
#include "runtime/value/Json.h"
#include "tests/client/LinkedClient.h"
#include "tests/client/NotingScreen.h"

#include <gmock/gmock.h>

namespace {
using Data = KrDataManager;
using testing::ElementsAre;

/// What the manager gives the shop's screen.
struct Shelf final : KrBaseScreen {
    // What was given is kept in static fields, because the screen is made by its class name and
    // the tests hold no instance to ask. The cards also remain readable after closeClicked has
    // removed the screen.
    Argument call(std::string_view operation, Operations::Arguments arguments) override {
        if (operation == "setItems") cards = arguments[0].as<ShopCards>();
        if (operation == "setError") cards.clear();
        if (operation == "setItems") isScrolledBack = arguments[1].as<bool>();
        if (operation == "onSelect") pick = arguments[0].as<PickShopCard>();
        if (operation == "refreshGoldTokensTexts") gold = Data::gi()->myProfile()->gold;
        if (operation == "closeClicked") removeMe();
        return {};
    }
    static std::vector<double> ids() {
        std::vector<double> ids;
        for (const auto& card : cards) ids.push_back(card->id);
        return ids;
    }
    static inline ShopCards cards;
    static inline PickShopCard pick;
    static inline bool isScrolledBack = false;
    static inline int32_t gold = 0;
};
/// The panel that asks how a picked card is bought.
struct ItemInfo final : KrBaseScreen {
    Argument call(std::string_view operation, Operations::Arguments arguments) override {
        // Takes the place of the player's second tap: the buy callback in the second argument is
        // called at once, with the card and an amount of 1.
        if (operation == "refreshScreen") arguments[1].as<BuyShopCard>()(arguments[0].as<Ref<KrShopItemViewData>>(), 1);
        return {};
    }
};

struct KrShopManagerTest : testing::Test, LinkedClient {
    KrShopManagerTest() {
        data.createProfile(Data::ONLINE_PLAYER_ID, "Ada", 20);
        data.setGameTypeAndPlayers(Data::GAME_TYPE_DEFAULT);
        data.itemsDB = data.itemCatalogues->itemsDB_local;
        data.playerMechs->createPlayerData(Data::ONLINE_PLAYER_ID);
        data.myProfile()->tutorialLevel = KrTutorialManager::TUTORIAL_LEVEL_COMPLETED;
        data.setCurrentTime(NOW);
        KrLoginManager::gi()->endLoginFlow();
        // Drops what the login has sent, so that the exact lists in the tests hold the shop's
        // commands alone.
        requests();
    }
    ~KrShopManagerTest() override {
        // Statics outlast the fixture; without this the next test would start with old cards and
        // with a callback made during this one.
        Shelf::cards.clear();
        Shelf::pick = {};
    }
    void addBox(int32_t id, uint32_t gold, uint32_t tokens) {
        const auto box = make<KrGachaMachineData>();
        box->gachaMachineID = id;
        box->costGold = gold;
        box->costTokens = box->costTokensDefault = tokens;
        box->isInShop = true;
        data.shopTables->gachaMachinesArray.push_back(box);
        data.shopTables->_createGacheMachineDBfromArray();
    }
    void pick(double id) {
        const auto card = std::ranges::find_if(Shelf::cards, [=](const auto& card) { return card->id == id; });
        // A missing card ends just this helper, not the test, so the checks after the call still
        // run.
        ASSERT_NE(card, Shelf::cards.end());
        Turn turn;
        Shelf::pick(*card);
    }
    void answer(std::string_view name, Value message) {
        // The name travels inside the message as cmd. The loop is settled before returning, so the
        // next line of a test already sees the effect.
        message.set("cmd", name);
        server->send(Value::object({{"data", message}}));
        client.loop.settle();
    }

    static constexpr double NOW = 1'800'000'000;
    const ScreenClass<Shelf> shelf{"KrScreenGlobalShop"};
    const ScreenClass<ItemInfo> info{"KrScreenShopItemInfo"};
    const ScreenClass<NotingScreen> cards{"KrScreenItemCards"};
    Data& data = *Data::gi();
    KrShopManager& shop = *KrShopManager::gi();
};

TEST_F(KrShopManagerTest, cheapBoxesStandFirstAndUselessOnesLast) {
    data.shopTables->gachaMachinesArray.clear();
    addBox(4, 0, 100);
    addBox(7, 0, 450);
    addBox(2, 0, 150);
    addBox(1, 3400, 0);
    addBox(6, 500, 0);
    shop.showItemBoxes("MainMenu");
    // Gold boxes come first by price (500, 3400), then those for tokens (150, 450), then the free
    // box 999. Box 4 is the cheapest for tokens but stands last until the player owns something
    // legendary; then its 100 tokens put it before box 2.
    EXPECT_THAT(Shelf::ids(), ElementsAre(6, 1, 2, 7, 999, 4));
    constexpr int32_t TORSO = 22535;
    data.itemsDB[TORSO]->specialStatus = 3; // legendary
    data.addPlayerItemDataToInventory(Data::ONLINE_PLAYER_ID, TORSO, 1);
    shop.showItemBoxes("MainMenu");
    EXPECT_THAT(Shelf::ids(), ElementsAre(6, 1, 4, 2, 7, 999));
}

TEST_F(KrShopManagerTest, aBoxIsBoughtAtThePriceThatTheServerTells) {
    KrPlayerProfile& player = *data.myProfile();
    player.gold = 10'000;
    shop.showItemBoxes("MainMenu");
    EXPECT_TRUE(Shelf::isScrolledBack);
    pick(1);
    client.loop.settle();
    const Value request = server->received().at(0);
    EXPECT_EQ(request["cmd"], "KRV_BUY_GACHA_MACHINE");
    EXPECT_EQ(request["amount"], 1);
    EXPECT_EQ(request["clientCostTokens"], 0);
    EXPECT_EQ(player.gold, 10'000) << "before the server has agreed";
    // Something else may close the waiting message while the purchase is unanswered. The refresh
    // that follows has to put it back.
    client.screens().screenConfirmation()->endWaiting(); // for something else, such as news of the clan
    answer("KRV_BOOSTS_HAVE_BEEN_RESET", Value::object());
    EXPECT_TRUE(client.screens().screenConfirmation()->isShowing("pleaseWait"));

    NotingScreen::takeNotes();
    const Value item = Value::object({{"itemID", 22535}, {"playerItemID", 77}});
    answer("KRV_BUY_GACHA_MACHINE", Value::object({{"gachaMachineID", 1},
                                                   {"costGold", 3400},
                                                   {"regularGachaMachineCostGold", 3600},
                                                   {"reward", Value::object({{"items", Value::list({item})}})}}));
    // The player pays the costGold of the answer, 10,000 - 3400 = 6600, while the card moves on to
    // the regular price of 3600.
    EXPECT_EQ(player.gold, 6600);
    EXPECT_EQ(Shelf::cards.front()->price, "3,600");
    EXPECT_FALSE(Shelf::isScrolledBack) << "the player keeps the place";
    EXPECT_TRUE(data.getPlayerItemData(Data::ONLINE_PLAYER_ID, 77));
    EXPECT_THAT(NotingScreen::takeNotes(), testing::Contains(testing::StartsWith("ItemCards.refreshScreen")));
}

TEST_F(KrShopManagerTest, aFreeBoxIsCountedAtEveryLookUpToTwo) {
    data.shopSettings->secondsForFreeItemBox = 3600;
    PlayerShop& owned = *data.myProfile()->shop;
    owned.gotFreeItemBox = NOW - 10'000;
    // 10,000 seconds hold more than two spans of 3600, yet one look adds one box: 1, then 2, and
    // there it stays. The image is chosen by the same count.
    for (const int expected : {1, 2, 2}) {
        shop.showItemBoxes("");
        const auto& card = *std::ranges::find_if(Shelf::cards, [](const auto& card) { return card->id == 999; });
        EXPECT_EQ(card->counter, expected);
        EXPECT_EQ(card->imageName, "globalShop_itemBoxTimed" + std::to_string(expected));
    }
    owned.freeItemBoxes = 0;
    owned.gotFreeItemBox = NOW - 600;
    shop.showItemBoxes("");
    EXPECT_EQ(Shelf::cards.back()->timerEnd, NOW + 3000);
    pick(999);
    EXPECT_THAT(requests(), ElementsAre()) << "too early";
    data.generalSettings.set("showUnclaimedTimedItemBoxes", 1);
    EXPECT_EQ(shop.getFreePackagesAmount(true), 0u);
    // One second past the end of the timer, the due box counts without a look at the shop. It is
    // added to those waiting, but never beyond two: 0, 1 and 2 give 1, 2 and 2.
    data.setCurrentTime(NOW + 3001);
    for (const uint32_t waiting : {0, 1, 2}) {
        owned.freeItemBoxes = waiting;
        EXPECT_EQ(shop.getFreePackagesAmount(true), std::min(waiting + 1, 2u)) << "before anybody looks at it";
    }
}

TEST_F(KrShopManagerTest, waitingBoxesAreClaimedOneByOne) {
    PlayerShop& owned = *data.myProfile()->shop;
    owned.freePackages = {2, 2, 1000, 850, 77};
    data.boxFragmentsManager->updateDB(Value::object({{"1", 10}, {"2", 10}}));
    data.boxFragmentsManager->updateState(Value::object({{"1", 9}, {"2", 25}}));
    owned.inventorySizeState.maxSize = 100;
    EXPECT_EQ(shop.getFreePackagesAmount(), 6u);
    EXPECT_EQ(shop.getFreePackagesAmount(false, true), 1u);
    EXPECT_EQ(shop.getNextClanRewardPackageID(), 850);
    shop.showUnclaimedBoxes("");
    // The two packages 2 share one card with a counter of 2. The second card with id 2 stands for
    // fragments: 25 are enough where 10 make a box, whereas 9 of 10 leave card 1 disabled.
    EXPECT_THAT(Shelf::ids(), ElementsAre(2, 1000, 2, 1)) << "no clan reward, nothing unknown, and fragments that make a box first";
    EXPECT_EQ(Shelf::cards[0]->counter, 2);
    EXPECT_EQ(Shelf::cards[2]->price, "25 / 10");
    EXPECT_TRUE(Shelf::cards[3]->isDisabled);
    pick(1000);
    EXPECT_THAT(requests(), ElementsAre("KRV_CLAIM_FREE_BOOST"));
    answer("KRV_CLAIM_FREE_BOOST", Value::object({{"reward", Value::object({{"boxes", Value::list({5})}})}}));
    // The claimed 1000 leaves the list and the box from the reward joins its end; 77 stays, though
    // no card shows it.
    EXPECT_THAT(owned.freePackages, ElementsAre(2, 2, 850, 77, 5));
    owned.inventorySizeState.maxSize = 0;
    pick(2);
    EXPECT_THAT(requests(), ElementsAre()) << "there is no room";
}

TEST_F(KrShopManagerTest, mechsPushTheOtherTabsOn) {
    EXPECT_EQ(shop.categoryNames().size(), 6u);
    EXPECT_EQ(shop.category_customization(), 3);
    data.generalSettings.set("useShopIconTabs", 1);
    data.generalSettings.set("useMechsShop", 1);
    // Both settings are on, but the tab needs an active offer as well. With it there are seven
    // tabs and the later ones move on, so a number kept from before may name another tab.
    EXPECT_EQ(shop.category_customization(), 3) << "nobody sells one";
    const auto offer = make<KrMechShopData>();
    offer->isActive = true;
    data.shopTables->mechShopData.set(1, offer);
    EXPECT_EQ(shop.categoryNames().size(), 7u);
    EXPECT_EQ(shop.category_unclaimed(), 5);
    EXPECT_EQ(shop.categoryTrackEventNames().at(size_t(shop.category_kinShop())), "KinShop");

    shop.showPremium("");
    data.generalSettings.set("useMechsShop", 0); // by a login while the shop is open
    // The open tab has to be kept by its meaning, not by its number: the mech tab goes and comes
    // back, and premium stays chosen each time.
    shop.newPlayerData();
    EXPECT_EQ(shop.currentCategory(), shop.category_premium());
    data.generalSettings.set("useMechsShop", 1);
    shop.newPlayerData();
    EXPECT_EQ(shop.currentCategory(), shop.category_premium());
}

TEST_F(KrShopManagerTest, tokensThatWereAPresentAreSpentFirst) {
    KrPlayerProfile& player = *data.myProfile();
    player.tokens = 130;
    player.tokens_bonus = 30;
    player.tokens_supporter = 100;
    player.gold = 1000;
    const auto package = make<KrGoldPackageData>();
    package->goldPackageID = 3;
    package->costTokens = 50;
    data.shopTables->goldPackagesDB.set(3, package);
    shop.showGoldPackages();
    pick(3);
    EXPECT_THAT(requests(), ElementsAre("KRV_BUY_GOLD"));
    // The gold in the answer is the new total, while the tokens are a price: of the 50, the bonus
    // covers 30 and the other 20 come from the 100 supporter tokens.
    answer("KRV_BUY_GOLD", Value::object({{"gold", 6000}, {"costTokens", 50}}));
    EXPECT_EQ(player.gold, 6000);
    EXPECT_EQ(player.tokens, 80);
    EXPECT_EQ(player.tokens_bonus, 0);
    EXPECT_EQ(player.tokens_supporter, 80);
}

TEST_F(KrShopManagerTest, whatANewLevelBringsCountsWhenItIsTaken) {
    KrPlayerProfile& player = *data.myProfile();
    player.gold = 1000;
    player.tokens = player.tokens_bonus = 30;
    KrLevelUpManager& levels = *KrLevelUpManager::gi();
    // The level's reward is kept but not yet taken, while the server's totals already contain it.
    // So 50 + 100 tokens less 20 give 130, and 7500 gold less 1500 gives 6000. The purchase leaves
    // 130 - 50 = 80 tokens, and taking the reward then adds 20 tokens and 1500 gold.
    levels.keep(KrLevelUpData::create(readJson(R"({"newLevel": 21, "reward": {"gold": 1500, "tokens": 20}})")));
    answer("KRV_PLAYER_UPDATE_TOKENS", Value::object({{"bonusTokens", 50}, {"supporterTokens", 100}}));
    EXPECT_EQ(player.tokens, 130) << "100 were bought";
    answer("KRV_BUY_GOLD", Value::object({{"gold", 7500}, {"costTokens", 50}}));
    EXPECT_EQ(player.gold, 6000) << "and 5,000 for them";
    levels.applyLevelUpData(player.levelUpData);
    EXPECT_EQ(player.tokens, 100);
    EXPECT_EQ(player.gold, 7500);
}

TEST_F(KrShopManagerTest, showsWhatIsLeftAfterAWholeMech) {
    data.myProfile()->gold = 1000;
    shop.showGoldPackages();
    answer("KRV_LOBBY_GOT_STARTER_PACK_GOLD_TOKENS", Value::object({{"gold", 400}, {"pendingStarterPackMech", 12}}));
    EXPECT_EQ(Shelf::gold, 400);
}

TEST_F(KrShopManagerTest, theClanShopFindsItsPurchaseAlsoWhenThePlayerHasLeft) {
    for (const uint32_t price : {300, 100, 200}) {
        const auto entry = make<KrClanShopData>();
        // The ids follow from the prices and enter the table as 3, 1, 2, so finding them in order
        // proves the sorting by price.
        entry->clanShopID = price / 100;
        entry->itemID = 50;
        entry->price = price;
        data.shopTables->clanShopItems.push_back(entry);
    }
    data.myProfile()->clanCoins = 250;
    shop.showClanShop();
    EXPECT_THAT(Shelf::ids(), ElementsAre(1, 2, 3));
    pick(2);
    EXPECT_THAT(requests(), ElementsAre()) << "nobody can have seen the price yet";
    client.loop.advance(1000);
    client.screens().addScreen(SCR_DISPLAY_REWARD);
    client.screens().removeScreen(SCR_DISPLAY_REWARD);
    // A reward screen starts the wait again: 500 after it has closed a tap is ignored, 1000 after
    // it the tap is taken.
    client.loop.advance(500);
    pick(2);
    EXPECT_THAT(requests(), ElementsAre()) << "the last prize was to be tapped away";
    client.loop.advance(500);
    pick(2);
    EXPECT_THAT(requests(), ElementsAre("KRV_CLAN_BUY_CLAN_SHOP_PACKAGE"));
    shop.close();
    shop.resetLastCateogry();
    // The answer names neither item nor price, and the shop has been closed and its last tab
    // reset. The 200 coins have to be remembered from the request: 250 - 200 = 50.
    answer("KRV_CLAN_BUY_CLAN_SHOP_PACKAGE", Value::object({{"status", true}}));
    EXPECT_EQ(data.myProfile()->clanCoins, 50u);
}

/// A store that answers when the test says so.
struct SlowStore final : MoneyStore {
    bool isSupported() const override { return true; }
    void buy(const std::string& product, uint32_t buyer, Answer<Outcome> outcome) override {
        asked = product + " for " + std::to_string(buyer);
        answer = std::move(outcome);
    }
    std::string asked;
    Answer<Outcome> answer;
};

TEST_F(KrShopManagerTest, moneyIsTakenByThePlatformsStore) {
    const auto package = make<KrTokenPackage>();
    package->packageID = 70;
    package->tokenSystemPackageID = "tokens_600";
    package->price = "$9.99";
    data.shopTables->allTokenPackages = {package};
    data.loginData->userID = 1001;
    shop.showTokens();
    EXPECT_THAT(Shelf::ids(), ElementsAre()) << "there is no store";
    const auto store = make<SlowStore>();
    MoneyStore::use(store);
    shop.showTokens();
    pick(0);
    EXPECT_EQ(std::exchange(store->asked, ""), "tokens_600 for 1001");
    client.screens().removeScreen(SCR_CONFIRMATION); // by a lost link
    // The confirmation screen is gone but the payment is still open, so the manager itself has to
    // refuse a second one.
    pick(0);
    EXPECT_EQ(store->asked, "") << "it would be paid twice";
    EXPECT_THAT(requests(), ElementsAre());
    store->answer(MoneyStore::Outcome::Canceled);
    EXPECT_THAT(requests(), ElementsAre());
    const auto other = make<KrTokenPackage>(); // after a lost link, the server has others
    other->packageID = 71;
    data.shopTables->allTokenPackages.insert(data.shopTables->allTokenPackages.begin(), other);
    // Card 0 still means package 70, although 71 has taken the first place in the table. Looking
    // up the position again would charge for the wrong package.
    pick(0);
    EXPECT_EQ(store->asked, "tokens_600 for 1001") << "as the card said";
    store->answer(MoneyStore::Outcome::Bought);
    EXPECT_THAT(requests(), ElementsAre("KRV_TOKENS_REFRESH")) << "the server has heard of it from the store";
    MoneyStore::use(nullptr);
}

TEST_F(KrShopManagerTest, pricesOfASaleEndWithIt) {
    const auto package = make<KrGoldPackageData>();
    package->goldPackageID = 3;
    data.shopTables->goldPackagesDB.set(3, package);
    // The sale began 7100 seconds ago and lasts two hours, so it still runs at NOW and has ended
    // at NOW + 100.
    KrSalesManager::gi()->setSale(
        Value::object(
            {{"id", 1}, {"saleType", 1}, {"saleStoreSection", 2}, {"saleEffect", 30}, {"startDate", NOW - 7100}, {"duration", 2}}),
        {});
    const struct {
        uint32_t price, formerPrice;
        // After the sale the price is worked back from 30 percent off: 70 / 0.7 = 100 and 175 /
        // 0.7 = 250, even where the former price is 280. With a former price of 0 there is no
        // reduction to take back, so 70 stays.
        const char *now, *then;
    } cases[]{{70, 100, "70", "100"}, {175, 280, "175", "250"}, {70, 0, "70", "70"}}; // some cost less than before without a sale, too
    for (const auto& [price, formerPrice, now, then] : cases) {
        package->costTokens = price;
        package->costTokensDefault = formerPrice;
        data.setCurrentTime(NOW);
        shop.showGoldPackages();
        EXPECT_EQ(Shelf::cards[0]->price, now);
        data.setCurrentTime(NOW + 100);
        shop.showGoldPackages();
        EXPECT_EQ(Shelf::cards[0]->price, then);
        EXPECT_EQ(Shelf::cards[0]->discount, 0u);
    }
}

TEST_F(KrShopManagerTest, asksForPricesWhenADiscountHasEndedBeforeAVisit) {
    const auto box = data.shopTables->getGacheMachine(2);
    box->isInChainDiscount = true;
    box->costTokensDefault = 150;
    // 120 is 150 less the 20 percent of the chain, which runs for 7200 seconds from the purchase.
    box->costTokens = 120;
    data.chainDiscountsResolver->setChainDiscountsDataString(R"([{"gachaMachineID": 2, "discounts": [20], "durationInSeconds": 7200}])");
    data.chainDiscountsResolver->gachaMachineBought(2);
    const auto visit = [&] {
        shop.showItemBoxes("MainMenu");
        client.loop.settle();
        shop.close();
        return requests();
    };
    EXPECT_THAT(visit(), testing::IsEmpty());
    // The end itself counts as over: at exactly 7200 seconds the reduced price no longer holds,
    // and the visit asks for the boxes again.
    data.setCurrentTime(NOW + 7200);
    EXPECT_THAT(visit(), ElementsAre("KRV_GET_GACHA_MACHINES"));
}

TEST_F(KrShopManagerTest, theClansShopKnowsNoChainOfDiscounts) {
    data.shopTables->getGacheMachine(2)->isInChainDiscount = true;
    data.chainDiscountsResolver->setChainDiscountsDataString(R"([{"gachaMachineID": 2, "discounts": [20], "durationInSeconds": 7200}])");
    data.chainDiscountsResolver->gachaMachineBought(2);
    const auto entry = make<KrClanShopData>();
    entry->clanShopID = 7;
    entry->itemType = KrClanShopData::TYPE_ITEM_BOX;
    entry->itemID = 2;
    data.shopTables->clanShopItems = {entry};
    shop.showClanShop();
    EXPECT_EQ(Shelf::cards.at(0)->timerEnd, 0);
    // Unlike the entries of the other clan test, this item box is bought without first advancing
    // the loop by 1000.
    pick(7);
    EXPECT_THAT(requests(), ElementsAre("KRV_CLAN_BUY_CLAN_SHOP_PACKAGE")) << "by the plain page";
}
}
