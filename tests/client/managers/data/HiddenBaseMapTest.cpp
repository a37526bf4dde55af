/*
 * Checks when the base map is hidden and which of its objects are mandatory.
 */
#include "client/managers/tutorial/KrTutorialManager.h"
#include "tests/client/TestGame.h"

TEST(HiddenBaseMap, comesAfterTheFirstMission) {
    TestGame game;
    KrDataManager& data = game.data;
    data.initialize();
    EXPECT_FALSE(data.useHiddenBaseMap());
    // While the map isn't hidden, even an unknown name counts as mandatory.
    EXPECT_TRUE(data.isMandatoryMissionMapObject("unheard of"));
    data.generalSettings.set("hideBaseMaps", "1");
    EXPECT_TRUE(data.useHiddenBaseMap());
    EXPECT_TRUE(data.isMandatoryMissionMapObject("X2"));
    EXPECT_FALSE(data.isMandatoryMissionMapObject("X3"));

    // In the tutorial the level decides: one below the first mission the map shows, though the
    // setting is still "1".
    data.gameType = KrDataManager::GAME_TYPE_TUTORIAL;
    game.profile().tutorialLevel = KrTutorialManager::TUTORIAL_LEVEL_MISSION1 - 1;
    EXPECT_FALSE(data.useHiddenBaseMap());
    game.profile().tutorialLevel = KrTutorialManager::TUTORIAL_LEVEL_MISSION1;
    EXPECT_TRUE(data.useHiddenBaseMap());
}
