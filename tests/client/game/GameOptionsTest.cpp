/*
 * Checks the rules for battle speed, autopilot and the hidden base map, which depend on the game
 * type, the player's progress and the general settings. The tests change one of these at a time
 * and ask the options again, so the answers must follow the present state. Speed also has a
 * remembered value for the campaign, which the doubling for ranked battles must leave alone.
 */
#include "client/game/GameOptions.h"
#include "client/arena/LadderRanks.h"
#include "client/tutorial/KrTutorialManager.h"
#include "tests/client/TestGame.h"

#include <gtest/gtest.h>

namespace {
using Data = KrDataManager;

struct GameOptionsTest : testing::Test {
    GameOptionsTest() {
        data.initialize();
        data.createProfile(Data::ONLINE_PLAYER_ID, "Ada", 30);
        data.setGameTypeAndPlayers(Data::GAME_TYPE_DEFAULT);
    }

    TestGame game;
    Data& data = game.data;
};

TEST_F(GameOptionsTest, goodPlayersFightFaster) {
    data.generalSettings.set("pvpDoubleSpeedRequiredRank", 3);
    // Turns progress into a rank, where a smaller number is better. With a required rank of 3,
    // progress 1 is rank 4 and stays at speed 1, while progress 2 and 3 are ranks 3 and 2 and get
    // speed 2. A battle against the computer stays at 1 even with rank 2.
    data.ladderRanks->rankPerLadderProgressList = {0, 4, 3, 2};
    const struct {
        uint32_t gameType;
        int32_t ladderProgress;
        uint32_t speed;
    } cases[]{{Data::GAME_TYPE_PVP, 1, 1}, {Data::GAME_TYPE_PVP, 2, 2}, {Data::GAME_TYPE_PVP, 3, 2}, {Data::GAME_TYPE_PVE, 3, 1}};
    for (const auto& [gameType, ladderProgress, speed] : cases) {
        data.gameType = gameType;
        data.myProfile()->ladderProgress = ladderProgress;
        data.gameOptions->setPVPAndReplaysDoubleSpeed();
        EXPECT_EQ(data.gameOptions->generalSpeedRatio(), speed) << gameType << " " << ladderProgress;
        data.gameOptions->removePVPAndReplaysDoubleSpeed();
        EXPECT_EQ(data.gameOptions->generalSpeedRatio(), 1u);
    }
    // Still 1 after two doublings in the loop, so the speed of ranked battles does not leak into
    // the campaign.
    EXPECT_EQ(data.gameOptions->lastGeneralSpeedRatioInCampaign, 1u);
    data.gameOptions->setGeneralSpeedRatioAsDouble();
    // Passing false leaves the remembered speed at the 2 set just before.
    data.gameOptions->setGeneralSpeedRatioAsNormal(false);
    EXPECT_EQ(data.gameOptions->lastGeneralSpeedRatioInCampaign, 2u);
    // The setting wins over the speed chosen above. It is given as text here, while other settings
    // in this file are numbers.
    data.generalSettings.set("forceDoubleSpeed", "1");
    EXPECT_EQ(data.gameOptions->generalSpeedRatio(), 2u);
}

TEST_F(GameOptionsTest, theAutopilotIsForBattlesAgainstTheComputer) {
    EXPECT_FALSE(data.gameOptions->isAutopilotAllowed());
    data.generalSettings.set("enableAutopilot", 1);
    EXPECT_TRUE(data.gameOptions->isAutopilotAllowed());
    data.gameType = Data::GAME_TYPE_REPLAY;
    EXPECT_FALSE(data.gameOptions->isAutopilotAllowed());

    // In the tutorial the autopilot setting alone is not enough: hideBaseMaps has to be on as
    // well. The argument true turns the answer to no again.
    data.gameType = Data::GAME_TYPE_TUTORIAL;
    data.myProfile()->tutorialLevel = 9;
    EXPECT_FALSE(data.gameOptions->isAutopilotAllowed());
    data.generalSettings.set("hideBaseMaps", 1);
    EXPECT_TRUE(data.gameOptions->isAutopilotAllowed());
    EXPECT_FALSE(data.gameOptions->isAutopilotAllowed(true));
}
}

TEST(HiddenBaseMap, comesAfterTheFirstMission) {
    TestGame game;
    KrDataManager& data = game.data;
    data.initialize();
    EXPECT_FALSE(data.gameOptions->useHiddenBaseMap());
    // Without the setting each object counts as mandatory, even an unknown one. With it X2 remains
    // so, but X3 does not.
    EXPECT_TRUE(data.gameOptions->isMandatoryMissionMapObject("unheard of"));
    data.generalSettings.set("hideBaseMaps", "1");
    EXPECT_TRUE(data.gameOptions->useHiddenBaseMap());
    EXPECT_TRUE(data.gameOptions->isMandatoryMissionMapObject("X2"));
    EXPECT_FALSE(data.gameOptions->isMandatoryMissionMapObject("X3"));

    data.gameType = KrDataManager::GAME_TYPE_TUTORIAL;
    // One level below the first mission the map is not yet used in hidden form, and from exactly
    // that level on it is. Outside the tutorial the level was not asked for above.
    game.profile().tutorialLevel = KrTutorialManager::TUTORIAL_LEVEL_MISSION1 - 1;
    EXPECT_FALSE(data.gameOptions->useHiddenBaseMap());
    game.profile().tutorialLevel = KrTutorialManager::TUTORIAL_LEVEL_MISSION1;
    EXPECT_TRUE(data.gameOptions->useHiddenBaseMap());
}
