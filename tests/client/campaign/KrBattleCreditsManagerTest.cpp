/*
 * Checks how battle credits grow with the time since the last one was added, and that credits the
 * server has already counted are not added twice. Each case sets that time back, runs the loop and
 * compares the credits.
 */
#include "client/campaign/KrBattleCreditsManager.h"

#include "client/campaign/CampaignSettings.h"
#include "client/shop/PlayerShop.h"
#include "client/tutorial/KrTutorialManager.h"
#include "tests/client/TestGame.h"

namespace {
TEST(BattleCredits, come_back_with_time) {
    // The cases follow from one credit per 1200 s and a limit of 8. After 6300 s five are due, but
    // 7 grows only to 8; the clock still moves on by five intervals and keeps the rest of 300 s. A
    // stock above the limit, such as 10, is left as it is.
    constexpr struct {
        uint32_t credits;
        double secondsAgo;
        uint32_t then;
        double countedSince; // seconds ago
    } CASES[]{{3, 3000, 5, 600}, {7, 6300, 8, 300}, {8, 1500, 8, 300}, {10, 5000, 10, 200}, {3, 1199, 3, 1199}};
    for (const auto& [credits, secondsAgo, then, countedSince] : CASES) {
        TestGame game;
        game.data.initialize();
        game.data.gameType = KrDataManager::GAME_TYPE_DEFAULT;
        game.profile().battleCredits = credits;
        KrBattleCreditsManager& fuel = *game.data.battleCreditsManager;
        fuel.activateMe();
        double& lastAddition = game.data.campaignSettings->lastBattleCreditAddon;
        lastAddition = game.data.currentTime() - secondsAgo;
        game.loop.advance(1000);
        EXPECT_EQ(game.profile().battleCredits, then) << credits;
        EXPECT_NEAR(game.data.currentTime() - lastAddition, countedSince, 1) << credits;
        fuel.deactivateMe();
    }
}

/// The device slept for hours, or the next one shows in a moment: the server has counted it before the mission was paid.
TEST(BattleCredits, that_came_until_the_server_told_of_them_arent_added_again) {
    // Nine hours are 27 intervals; after 1197 s the next credit would fall due 3 s into the 10 s
    // run. The catching up has to come before the server's 5 is set.
    for (const double secondsAgo : {9 * 3600.0, 1197.0}) {
        TestGame game;
        game.data.initialize();
        game.data.gameType = KrDataManager::GAME_TYPE_DEFAULT;
        game.profile().battleCredits = 6;
        KrBattleCreditsManager& fuel = *game.data.battleCreditsManager;
        fuel.activateMe();
        game.data.campaignSettings->lastBattleCreditAddon = game.data.currentTime() - secondsAgo;
        fuel.catchUpWithServer();
        fuel.setBattleCredits(5);
        game.loop.advance(10'000);
        EXPECT_EQ(game.profile().battleCredits, 5) << secondsAgo;
        fuel.deactivateMe();
    }
}
}
