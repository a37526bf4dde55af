/*
 * Watches the top bar move its numbers towards what the profile holds. The fixture creates the
 * online player and the level table before any test opens the bar, since the bar reads both. Tests
 * then change the profile and either tick the client or tell the bar to refresh. Gold runs by
 * itself, while experience is counted from what the last battle brought.
 */
#include "client/menu/KrScreenTopBar.h"
#include "client/arena/LadderRanks.h"
#include "client/battle/PlayerBattles.h"
#include "client/game/KrPlayerProfile.h"
#include "client/menu/KrLadderRankDisplay.h"
#include "client/rewards/KrRewardData.h"
#include "client/upgrade/levels/KrLevelUpData.h"
#include "client/upgrade/levels/PlayerLevels.h"
#include "runtime/text/TextField.h"
#include "tests/client/NotingScreen.h"
#include "tests/client/TestClient.h"

namespace {
struct TopBar : testing::Test {
    TopBar() {
        client.waitForBlackScreen();
        data.createProfile(KrDataManager::ONLINE_PLAYER_ID, "Ann", 1);
        data.setGameTypeAndPlayers(KrDataManager::GAME_TYPE_DEFAULT);
        // The entry at a level's index is the experience at which it begins: level 2 at 100, level
        // 3 at 300 and level 4 at 900.
        data.playerLevels->levelUpDB = {0, 0, 100, 300, 900};
        data.playerLevels->LEVEL_MAX = 4;
        user = data.myProfile();
        user->tutorialLevel = KrTutorialManager::TUTORIAL_LEVEL_COMPLETED;
        user->gold = 5000;
        user->tokens = -3;
        user->level = user->lastLevel = 1;
    }
    std::string text(std::string_view name) {
        const KrBaseScreen& bar = client.screen(SCR_TOP_BAR);
        const auto* text = bar.find<TextField>(name);
        return (text ? text : bar.find<Container>("mcLevelAndXp")->find<TextField>(name))->text();
    }

    // Declared before the client, so it exists when the client is made and is destroyed after it.
    const ScreenClass<NotingScreen> level{"KrScreenLevelUpNew"};
    TestClient client;
    KrDataManager& data = *KrDataManager::gi();
    Ref<KrPlayerProfile> user;
};

TEST_F(TopBar, runs_to_what_the_player_has) {
    client.open(SCR_TOP_BAR);
    EXPECT_EQ(text("txtGold"), "5,000");
    // The profile holds -3 tokens, but less than none is not shown.
    EXPECT_EQ(text("txtTokens"), "0");
    user->gold = 2500;
    // Each tick covers 30% of what is left: 750 of 2500, then 525 of 1750, then 367.5 of 1225,
    // shown without the fraction.
    for (const char* shown : {"4,250", "3,725", "3,357"}) {
        client.tick();
        EXPECT_EQ(text("txtGold"), shown);
    }
    client.tick(16);
    EXPECT_NE(text("txtGold"), "2,500");
    // This is the twentieth tick since the change, and the exact amount is reached on it.
    client.tick();
    EXPECT_EQ(text("txtGold"), "2,500");
    user->gold = 9000;
    client.screens().tell(SCR_TOP_BAR, "refreshScreen", false, true);
    EXPECT_EQ(text("txtGold"), "9,000");
}

TEST_F(TopBar, counts_experience_through_the_levels_that_it_brings) {
    user->setXP(400);
    // The count starts at 400 - 350 = 50, half of level 1, and ends 100 into the 600 of level 3,
    // which is 16.7%.
    user->battles->lastXPGained = 350;
    user->level = 3;
    user->levelUpData = make<KrLevelUpData>(nullptr, 0, 0, 3);
    client.open(SCR_TOP_BAR, true);
    EXPECT_EQ(text("txtLevel"), "1");
    EXPECT_EQ(text("txtXP"), "50%");
    EXPECT_TRUE(client.screens().ask<bool>(SCR_TOP_BAR, "isLevelUpDisplayInProgress"));
    client.tick(2);
    EXPECT_TRUE(client.screens().isScreenOpened(SCR_LEVEL_UP_NEW)) << "before the end";
    client.tick(70);
    EXPECT_EQ(text("txtLevel"), "3");
    EXPECT_EQ(text("txtXP"), "16.7%");
    // The gain is used up, so it can't be counted a second time.
    EXPECT_EQ(user->battles->lastXPGained, 0);
    EXPECT_EQ(user->lastLevel, 3);
}

TEST_F(TopBar, keeps_a_level_that_has_been_counted_and_waits_to_be_celebrated) {
    user->setXP(150);
    user->battles->lastXPGained = 100;
    // The test leaves the profile's own level at 1. The refresh must nevertheless keep the counted
    // level 2, with 50 of its 200 done.
    user->levelUpData = make<KrLevelUpData>(nullptr, 0, 0, 2);
    client.open(SCR_TOP_BAR, true);
    client.tick(70);
    EXPECT_EQ(text("txtLevel"), "2");
    client.screens().tell(SCR_TOP_BAR, "refreshScreen", false); // in the next mission
    EXPECT_EQ(text("txtLevel"), "2");
    EXPECT_EQ(text("txtXP"), "25%");
}

TEST_F(TopBar, drops_a_star_for_each_step_of_the_rank) {
    // The list is filled before the progress data is created. Progress 3 lies among the entries of
    // rank 25.
    data.ladderRanks->rankPerLadderProgressList = {0, 25, 25, 25, 25, 25, 25, 25, 25, 24};
    data.ladderRanks->createLadderProgressData();
    user->ladderProgress = 3;
    KrLadderRankDisplay& rank = client.open(SCR_TOP_BAR).child("mcLadderRankDisplay");
    const auto& stripe = *rank.find<Container>("mcStarsWindow")->find<Container>("mcStarsStripe");
    rank.showRankInfo();
    EXPECT_EQ(stripe.childCount(), 7);
    client.tick(16);
    EXPECT_LT(stripe.y(), 326);
    client.tick();
    EXPECT_EQ(stripe.y(), 326);
    rank.hideRankInfo();
    client.tick(20);
    EXPECT_EQ(stripe.childCount(), 0);
}
}
