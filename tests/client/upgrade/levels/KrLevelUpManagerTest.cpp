/*
 * Checks how level-ups wait until they can be shown, and when their rewards reach the player. A
 * level-up goes in through keep, is shown by displayLevelUpPopUp and pays its gold when the screen
 * is closed; one that is displaced by a higher level is paid as well. The stored guest profile
 * counts the waiting gold already. Manager and data are singletons that work with the client's
 * screens, so the tests drive them through screen calls and ticks.
 */
#include "client/upgrade/levels/KrLevelUpManager.h"

#include "client/account/GuestProgress.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/KrPlayerItemData.h"
#include "client/rewards/KrRewardData.h"
#include "client/shop/PlayerShop.h"
#include "client/upgrade/levels/KrLevelUpData.h"
#include "tests/client/TestClient.h"

namespace {
struct LevelUps : testing::Test {
    LevelUps() {
        data.initializeLocalMode();
        user().gold = 100;
        user().shop->inventorySizeState.maxSize = 50;
    }
    KrPlayerProfile& user() { return *data.myProfile(); }
    // Each level-up made here is worth 1500 gold, so the expected sums count the payments: 100 + 2
    // * 1500 = 3100.
    static Ref<KrLevelUpData> reach(uint32_t level) {
        const auto reward = make<KrRewardData>();
        reward->gold = 1500;
        return make<KrLevelUpData>(reward, 12, 0, level);
    }
    KrBaseScreen& show() {
        manager.displayLevelUpPopUp();
        client.tick(120);
        return client.screen(SCR_LEVEL_UP_NEW);
    }

    // Declared first, so the client exists before the two singletons are fetched.
    TestClient client;
    KrDataManager& data = *KrDataManager::gi();
    KrLevelUpManager& manager = *KrLevelUpManager::gi();
};
}

TEST_F(LevelUps, waitUntilAHigherOneComes) {
    const auto fifth = reach(5), sixth = reach(6);
    // An item left with its default values doesn't count, so hasItems is false below.
    fifth->reward->items.push_back(make<KrPlayerItemData>()); // of a later version
    manager.keep(fifth);
    manager.keep(KrLevelUpData::create({})); // a battle without one
    manager.keep(nullptr);
    EXPECT_EQ(user().levelUpData, fifth);
    EXPECT_FALSE(fifth->hasItems());
    manager.keep(sixth);
    EXPECT_EQ(user().levelUpData, sixth);
    manager.keep(sixth); // told twice
    EXPECT_EQ(storedGuestProfile(user())["gold"], 3100) << "nothing is lost with a restart";
    EXPECT_TRUE(show().isOnDisplay());
    // Arrives while level 6 is on the screen: the first click brings the gold for 5 and 6 only,
    // the second click that for 7.
    manager.keep(reach(7));
    client.screen(SCR_LEVEL_UP_NEW).call("backClicked");
    EXPECT_EQ(user().gold, 3100);
    client.tick(120);
    client.screen(SCR_LEVEL_UP_NEW).call("backClicked"); // the next one follows
    EXPECT_EQ(user().gold, 4600) << "each has been paid once";

    manager.keep(reach(8));
    // With level 8 marked as paid, displacing it by 9 adds nothing: 4600 + 1500 = 6100.
    user().levelUpData->isPaid = true; // by a new login
    manager.keep(reach(9));
    show().call("backClicked");
    EXPECT_EQ(user().gold, 6100) << "only the last is new";
}

TEST_F(LevelUps, areThePlayersWhenTheyHaveBeenSeen) {
    manager.keep(reach(5));
    KrBaseScreen& screen = show();
    EXPECT_EQ(user().gold, 100);
    screen.call("backClicked");
    EXPECT_EQ(user().gold, 1600);
    EXPECT_EQ(user().level, 5);
    EXPECT_EQ(user().shop->inventorySizeState.maxSize, 50) << "the server said nothing of it";
    EXPECT_FALSE(user().hasPandingLevelUp());
    EXPECT_FALSE(client.screens().isScreenOpened(SCR_LEVEL_UP_NEW));

    user().battleCredits = 3;
    manager.keep(reach(6));
    // Has to come before the screen is built, because it takes the refill out of the waiting
    // level-up.
    manager.fuelTold();
    EXPECT_EQ(show().find<Container>("mcPrizesHolder1")->childCount(), 1) << "gold, and no refill";
    client.screen(SCR_LEVEL_UP_NEW).call("backClicked");
    EXPECT_EQ(user().battleCredits, 3u) << "a mission that began meanwhile has cost some";

    // Plays the part of gold that came with new player data; newPlayerData then closes the screen
    // without adding the 1500.
    user().gold = 1600;
    manager.keep(reach(7));
    show().call("newPlayerData");
    EXPECT_EQ(user().gold, 1600) << "new data have it already";
    EXPECT_FALSE(client.screens().isScreenOpened(SCR_LEVEL_UP_NEW));
}

TEST_F(LevelUps, goWithTheCardsOfTheirItems) {
    const auto level = reach(5);
    const auto item = make<KrPlayerItemData>();
    item->itemID = 15245;
    item->playerItemID = 7;
    level->reward->items.push_back(item);
    manager.keep(level);
    client.screens().addScreen(SCR_ITEM_CARDS); // of a box that the player has just opened
    show().call("backClicked");
    EXPECT_TRUE(client.screens().isScreenOpened(SCR_LEVEL_UP_NEW));
    const Ref<KrBaseScreen> cards = &client.screen(SCR_ITEM_CARDS);
    // The last child is drawn on top, so the cards cover the level screen, which stays open until
    // they are removed.
    EXPECT_EQ(cards->parent()->children().back(), cards) << "nobody could reach them beneath the level";
    manager.keep(reach(6));
    client.screens().addScreen(SCR_BATTLE);
    cards->call("removeScreenInstantly"); // on the way there, or to the workshop
    client.tick(2);
    EXPECT_FALSE(client.screens().isScreenOpened(SCR_LEVEL_UP_NEW)) << "the next one waits for the end of the battle";
}
