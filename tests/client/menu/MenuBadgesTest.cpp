/*
 * Opens the main menu for a player just below the level at which the raid badge appears, raises
 * the level and checks that the badge follows.
 */
#include "client/clans/raid/KrRaidData.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/menu/KrScreenMainMenu.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/upgrade/levels/PlayerLevels.h"
#include "tests/client/LinkedClient.h"

#include <gtest/gtest.h>

TEST(MenuBadges, showWhatANewLevelOpensAsSoonAsItHasBeenRead) {
    LinkedClient linked;
    linked.client.waitForBlackScreen();
    KrDataManager& data = *KrDataManager::gi();
    data.createProfile(KrDataManager::ONLINE_PLAYER_ID, "Ann", 4);
    data.setGameTypeAndPlayers(KrDataManager::GAME_TYPE_DEFAULT);
    data.myProfile()->tutorialLevel = KrTutorialManager::TUTORIAL_LEVEL_COMPLETED;
    data.playerLevels->createBuiltInLevels();
    data.playersData.set(KrDataManager::ONLINE_PLAYER_ID, make<KrPlayerData>());
    data.generalSettings.set("raidEnabled", 1);
    // The player starts at level 4, one short of this, so the badge must be hidden at first
    // although raids are enabled.
    data.generalSettings.set("raidMinLevelForCallToActionBadge", 5);
    data.raidData->currentLevel = 1;
    auto& menu = dynamic_cast<KrScreenMainMenu&>(linked.client.open(SCR_MAIN_MENU));
    menu.refreshScreen();
    EXPECT_FALSE(menu.find("mcRaidBadge")->isVisible());
    data.myProfile()->level = 5;
    // Closing the level-up message is all that the menu is told. There is no refresh by the test
    // after the level has changed, so this call must bring the badge up to date.
    menu.levelUpClosed();
    EXPECT_TRUE(menu.find("mcRaidBadge")->isVisible());
}
