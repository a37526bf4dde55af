/*
 * Checks how a reward is divided between the reward display, the item cards, the no-space notice
 * and the player's data. Currencies are left for the display to credit, whereas items and boxes go
 * to the inventory and the free packages straight away. When the server's sums include a reward
 * already, currencies are taken back until they are collected, and items and boxes are not given
 * again. The real screens are replaced by ones that only record, so the profile shows what the
 * rewards code did by itself.
 */
#include "client/rewards/Rewards.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/KrPlayerItemData.h"
#include "client/rewards/KrDisplayRewardData.h"
#include "client/rewards/KrRewardData.h"
#include "client/shop/PlayerShop.h"
#include "client/upgrade/levels/KrLevelUpData.h"
#include "client/upgrade/levels/PlayerLevels.h"
#include "localserver/JsonFile.h"
#include "tests/client/NotingScreen.h"
#include "tests/client/TestClient.h"

#include <gmock/gmock.h>

namespace {
using Data = KrDataManager;
using testing::ElementsAre;

// Takes the place of the reward display and only keeps the entries it was opened with. No currency
// is credited here, and the display must never be asked to add items, since they have been given
// by then.
struct RewardDisplay final : KrBaseScreen {
    RewardDisplay() { handler("refreshScreen", &RewardDisplay::show); }
    void show(const Rewards::Entries& entries, std::string_view, bool addItemsToInventory) {
        shown = entries;
        EXPECT_FALSE(addItemsToInventory);
    }
    // Static, so that tests can read it without holding the screen. The fixture clears it after
    // each test.
    static inline Rewards::Entries shown;
};

struct RewardsTest : testing::Test {
    static constexpr int32_t TORSO = 22535;

    RewardsTest() {
        data.initializeLocalMode();
        // Inventory sizes in the tests count from zero.
        data.myPlayerData()->items.clear();
        NotingScreen::takeNotes();
    }
    ~RewardsTest() override { RewardDisplay::shown.clear(); }

    // The items share one item ID but have player item IDs of their own, from 101 upwards.
    static Ref<KrRewardData> reward(int items = 0) {
        const auto reward = make<KrRewardData>();
        for (int i = 1; i <= items; ++i)
            reward->items.push_back(make<KrPlayerItemData>(KrPlayerItemDataTemplate{.itemID = TORSO}, 100 + i));
        return reward;
    }
    // Writes each entry as its type and one number. The sum works because an entry in these tests
    // fills just one of the three: "freeBox 8" is box 8, while "freeBox 15" holds 15 items.
    static std::vector<std::string> shown() {
        std::vector<std::string> entries;
        for (const auto& entry : RewardDisplay::shown)
            entries.push_back(entry->type + " " + std::to_string(entry->amount + entry->boostID + entry->items.size()));
        return entries;
    }

    // The screen classes are declared before the client, so they are registered by the time it
    // starts.
    const ScreenClass<RewardDisplay> display{"KrScreenDisplayReward"};
    const ScreenClass<NotingScreen> cards{"KrScreenItemCards"}, noSpace{"KrScreenGetItemsNoSpace"};
    TestClient client;
    Data& data = *Data::gi();
};

TEST_F(RewardsTest, theDisplayCreditsCurrenciesAndNothingElse) {
    const auto reward = RewardsTest::reward(16);
    reward->items.push_back(make<KrPlayerItemData>(KrPlayerItemDataTemplate{.itemID = 999999}, 7)); // this version lacks it
    reward->gold = 100;
    reward->boxes = {8, 9};
    const int32_t gold = data.myProfile()->gold;
    const size_t packages = data.myProfile()->shop->freePackages.size();
    data.rewards->giveRewardPopup(reward, "", false, 7, 21);
    // At most 15 items go into one box, so 16 make 15 and 1. The unknown item is dropped, or the
    // last box would hold 2.
    EXPECT_THAT(shown(), ElementsAre("gold 100", "freeBox 8", "freeBox 9", "freeBox 15", "freeBox 1"));
    EXPECT_EQ(RewardDisplay::shown.back()->gachaMachineID, 21);
    EXPECT_EQ(RewardDisplay::shown.front()->id, 7u);
    // The gold is still missing because crediting it is the display's work, and this display does
    // none.
    EXPECT_EQ(data.myProfile()->gold, gold);
    EXPECT_EQ(data.myProfile()->shop->freePackages.size(), packages + 2);
    EXPECT_EQ(data.myPlayerData()->items.size(), 16u);
}

TEST_F(RewardsTest, whatIsCountedAlreadyIsTakenBackUntilItIsCollected) {
    KrPlayerProfile& profile = *data.myProfile();
    data.playerLevels->levelUpDB = {0, 0, 100, 200, 400, 800};
    profile.level = 5;
    // Level 5 starts at 800 XP. Taking back 50 leaves 770, which belongs to level 4 again.
    profile.setXP(820);
    profile.tokens = 30;
    profile.tokens_bonus = 20;
    profile.tokens_supporter = 10;
    const auto reward = RewardsTest::reward(1);
    reward->xp = 50;
    reward->tokens = 12;
    reward->boxes = {8};
    // The true says that the player's sums contain this reward already.
    data.rewards->giveRewardPopup(reward, "", true);
    EXPECT_THAT(shown(), ElementsAre("tokens 12", "xp 50", "freeBox 8", "freeBox 1"));
    EXPECT_EQ(profile.level, 4);
    EXPECT_EQ(profile.XP(), 770);
    EXPECT_EQ(profile.tokens, 18);
    // The 12 tokens have to come off the parts as well, or the total of 18 would no longer match
    // them.
    EXPECT_EQ(profile.tokens, profile.tokens_bonus + profile.tokens_supporter);
    EXPECT_TRUE(profile.shop->freePackages.empty());
    EXPECT_TRUE(data.myPlayerData()->items.empty());
}

// The server has paid it by then. What isn't shown would come in silence.
TEST_F(RewardsTest, everyKindOfRewardInTheDailyStreakIsShown) {
    const Value days = readJsonFile("localserver/data/general.json")["general"]["dailyLoginStreakData"];
    EXPECT_GT(days.size(), 0u);
    for (const auto& [day, reward] : days.fields())
        for (const auto& [kind, amount] : reward.fields()) {
            // Each kind goes in as a reward of its own, so a failure names the kind and the day.
            data.rewards->giveRewardPopup(make<KrRewardData>(Value::object({{kind, amount}})), "", true);
            EXPECT_FALSE(RewardDisplay::shown.empty()) << "nobody would see the " << kind << " of day " << day;
        }
}

// A season's prizes are shown again after a restart, and one may have been fed to another by then.
TEST_F(RewardsTest, itemsThatAreCountedAlreadyAreShownAndNotGivenAgain) {
    const auto prizes = reward(2);
    const uint32_t left = prizes->items.back()->playerItemID;
    // Of the prizes 101 and 102 only 102 is still owned. Giving the reward again would bring 101
    // back.
    data.addPlayerItemDataToInventory(data.myPlayerID(), TORSO, left);
    data.rewards->handleGotRewardData(prizes, 21, "", -1, true);
    EXPECT_TRUE(client.screens().isScreenOpened(SCR_ITEM_CARDS));
    EXPECT_EQ(data.myPlayerData()->items.size(), 1u);
    EXPECT_THAT(data.myProfile()->shop->newItemsPurchased, ElementsAre(left)) << "lists mark it as new";
}

TEST_F(RewardsTest, itemBoxesShowCardsOrThatThereIsNoSpace) {
    const auto mixed = reward(3), boxOnly = reward(), coinsOnly = reward();
    mixed->tokens = 10;
    boxOnly->boxes = {8};
    coinsOnly->arenaCoins = 5;
    // Items alone open the cards and are marked as new. With tokens beside them the display takes
    // over and marks none. Without items the no-space notice opens, whether a box or only coins
    // came.
    const struct {
        Ref<KrRewardData> reward;
        std::string_view screen;
        size_t newItems, items, boxes;
    } cases[]{{reward(3), SCR_ITEM_CARDS, 3, 3, 0},
              {mixed, SCR_DISPLAY_REWARD, 0, 3, 0},
              {boxOnly, SCR_GET_ITEMS_NO_SPACE, 0, 0, 1},
              {coinsOnly, SCR_GET_ITEMS_NO_SPACE, 0, 0, 0}};
    for (const auto& [reward, screen, newItems, items, boxes] : cases) {
        KrPlayerProfile& profile = *data.myProfile();
        profile.shop->newItemsPurchased.clear();
        profile.shop->freePackages.clear();
        data.myPlayerData()->items.clear();
        data.rewards->handleGotRewardData(reward, 21);
        for (const auto name : {SCR_ITEM_CARDS, SCR_DISPLAY_REWARD, SCR_GET_ITEMS_NO_SPACE}) {
            // Exactly one of the three screens may be open, and it is closed again for the next
            // case.
            EXPECT_EQ(client.screens().isScreenOpened(name), name == screen) << name;
            client.screens().removeScreen(name);
        }
        EXPECT_EQ(profile.shop->newItemsPurchased.size(), newItems);
        EXPECT_EQ(profile.shop->freePackages.size(), boxes);
        EXPECT_EQ(data.myPlayerData()->items.size(), items);
    }
}

TEST_F(RewardsTest, aBoxThatHadNoRoomIsToldOfBesideTheCardsOfAnother) {
    // The three items fill the inventory exactly, so the four boxes have to stay closed and the
    // player is told of both.
    data.myProfile()->shop->inventorySizeState.maxSize = 3;
    const auto fiveBoxes = reward(3);
    fiveBoxes->boxes = {1, 1, 1, 1};
    data.rewards->handleGotRewardData(fiveBoxes, 1);
    EXPECT_TRUE(client.screens().isScreenOpened(SCR_ITEM_CARDS));
    EXPECT_TRUE(client.screens().isScreenOpened(SCR_GET_ITEMS_NO_SPACE));
}
}
