/*
 * Checks what the client does with the outcome of a battle: what it credits to the profile, what
 * it tells the open screens, and which screen it leads back to. The fixture puts the user on a
 * campaign mission with the battle screen open; noting screens record the calls they get, and
 * takeNotes() hands these over and clears them. Tests therefore set the game type and the profile
 * first, then pass in a result, then compare notes and profile. The last test waits for the black
 * screen before it looks at which screen is open.
 */
#include "client/battle/results/BattleResults.h"

#include "client/battle/BattleState.h"
#include "client/battle/PlayerBattles.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/KrPlayerItemData.h"
#include "client/shop/ShopTables.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/upgrade/levels/KrLevelUpData.h"
#include "runtime/value/Json.h"
#include "tests/client/NotingScreen.h"
#include "tests/client/TestClient.h"

#include <gmock/gmock.h>

namespace {
using testing::ElementsAre;
using Campaign = KrSinglePlayerManager;
using Data = KrDataManager;
using Tutorial = KrTutorialManager;

struct BattleResultsTest : testing::Test {
    BattleResultsTest() {
        // Lets a transition begun by the client's start finish before the battle screen is added.
        client.waitForBlackScreen();
        data.createProfile(Data::ONLINE_PLAYER_ID, "Ann", 5);
        data.createProfile(Data::ONLINE_OPPONENT_ID, "Bob", 5);
        data.playersData.set(Data::ONLINE_PLAYER_ID, make<KrPlayerData>());
        data.setGameTypeAndPlayers(Data::GAME_TYPE_DEFAULT);
        user = data.myProfile();
        user->ladderProgress = 40;
        user->campaign->currentStoryID = Campaign::STORY_ID_CAMPAIGN_1V1;
        user->campaign->setCurrentMissionSlot(3);
        // The mission in slot 3 needs an entry in the story's table, since the slot chosen above
        // refers to it.
        data.singlePlayerM->missionsDB.at(Campaign::STORY_ID_CAMPAIGN_1V1).set(3, make<KrWorldMapLocationData>());
        client.screens().addScreen(SCR_BATTLE);
        // The notes from opening the battle screen are dropped, so each test starts with none.
        NotingScreen::takeNotes();
    }

    const ScreenClass<NotingScreen> battle{"KrScreenBattle"}, prizes{"KrScreenBattleResult"},
        prizesWithWayOn{"KrScreenBattleResultNextMission"}, topBar{"KrScreenTopBar"}, baseMap{"KrScreenMissionBaseMap"},
        worldMap{"KrScreenMissionWorldMap"}, menu{"KrScreenMainMenu"}, lobby{"KrScreenMultiPlayerLadder"}, chat{"KrScreenMultiPlayerChat"},
        warBase{"KrScreenClanWarBase"};
    TestClient client;
    Data& data = *Data::gi();
    // Filled in the constructor's body, because the profile is created there. It stays with the
    // online profile even if a test switches to local mode.
    Ref<KrPlayerProfile> user;
};

TEST_F(BattleResultsTest, theBattleScreenShowsThem) {
    data.shopTables->premiumAccountTime = 500;
    data.battleResults->handleResultForFinishBattleVSComputer(
        {.isBattleLegal = true, .gold = 7, .xp = 8, .arenaCoins = 9, .premiumAccountEnd = 400});
    // Without a ladder progress in the result, the screen is told the profile's own 40. The second
    // result brings 43 and replaces it.
    EXPECT_THAT(NotingScreen::takeNotes(), ElementsAre("Battle.finishBattleVSComputerSuccess 7 8 0 9  40 "));
    EXPECT_EQ(user->lastLadderProgress, 40);
    EXPECT_EQ(data.shopTables->premiumAccountTime, 500) << "never moves back";
    // The end of the premium account takes the later of the two times: 400 leaves 500 as it is,
    // 600 replaces it.
    data.battleResults->handleResultForFinishBattleVSComputer({.premiumAccountEnd = 600, .ladderProgress = 43});
    EXPECT_THAT(NotingScreen::takeNotes(), ElementsAre("Battle.finishBattleVSComputerSuccess 0 0 0 0  43 "));
    EXPECT_EQ(data.shopTables->premiumAccountTime, 600);
}

TEST_F(BattleResultsTest, theSeasonsPrizesGoByTheBestRankAlsoAgainstBots) {
    user->battles->currentSeasonHighestLadderProgress = 40;
    // The fixture's game type is no ladder battle, so 41 doesn't raise the season's best rank of
    // 40.
    data.battleResults->handleResultForFinishBattleVSComputer({.ladderProgress = 41});
    EXPECT_EQ(user->battles->currentSeasonHighestLadderProgress, 40u) << "it was a mission";
    data.setGameTypeAndPlayers(Data::GAME_TYPE_PVP, Data::GAME_SUB_TYPE_PVP_BOT);
    // The first round raises the best rank from 40 to 41. The second falls back to 40 and must
    // leave 41 standing.
    for (const uint32_t ladderProgress : {41u, 40u}) {
        data.battleResults->handleResultForFinishBattleVSComputer({.ladderProgress = ladderProgress});
        EXPECT_EQ(user->battles->currentSeasonHighestLadderProgress, 41u);
    }
}

TEST_F(BattleResultsTest, aSurrenderToABotOnlyCostsRank) {
    data.setGameTypeAndPlayers(Data::GAME_TYPE_PVP, Data::GAME_SUB_TYPE_PVP_BOT);
    // The premium time of 600 is there to be ignored: after a surrender neither it nor any prize
    // is taken over, and the screen gets a single call without amounts.
    data.battleResults->handleResultForFinishBattleVSComputer(
        {.premiumAccountEnd = 600, .playerQuit = true, .ladderProgress = 38, .rankingListPosition = 12});
    EXPECT_THAT(NotingScreen::takeNotes(), ElementsAre("Battle.surrenderSuccess"));
    EXPECT_EQ(user->battles->pvpFinalRankingListPosition, 12u);
    EXPECT_EQ(user->battles->rankingListPosition, 12u);
    EXPECT_EQ(user->battles->lastBattleResult, BattleState::BATTLE_RESULT_LOSS) << "the arrow beside the place points down";
    EXPECT_EQ(user->ladderProgress, 38);
    // The rank from before the battle is kept beside the new one, so the loss of 40 - 38 = 2 can
    // still be shown.
    EXPECT_EQ(user->lastLadderProgress, 40);
    EXPECT_EQ(data.shopTables->premiumAccountTime, 0);
}

TEST_F(BattleResultsTest, aWinThatTheServerDoubtsEndsTheMission) {
    // The first row meets all four conditions: the result isn't legal, the battle was won, the
    // level is at least 5 and there is a mission. Each other row breaks exactly one of them, so a
    // failure points to the condition at fault.
    const struct {
        bool isLegal, won;
        int32_t level, missionID;
        bool expected;
    } cases[]{{false, true, 5, 4, true},
              {true, true, 5, 4, false},
              {false, false, 5, 4, false},
              {false, true, 4, 4, false},
              {false, true, 5, 0, false}};
    for (const auto& [isLegal, won, level, missionID, expected] : cases) {
        // Cleared for each row, or the true from the first one would carry over into the next.
        user->campaign->abortCurrentMission = false;
        user->campaign->wonLastBattleVSComputer = won;
        user->level = level;
        user->campaign->missionID = missionID;
        data.battleResults->handleResultForFinishBattleVSComputer({.isBattleLegal = isLegal});
        EXPECT_EQ(user->campaign->abortCurrentMission, expected);
    }
}

TEST_F(BattleResultsTest, missionsAreCreditedAndShown) {
    client.screens().addScreen(SCR_TOP_BAR);
    // The mission has to be open and not yet complete, since the first completion is told from
    // later ones by this progress.
    user->campaign->updateCurrentMissionProgress(0, Campaign::MAP_PROGRESS_IN_PROGRESS);
    // Entries of the same type add up, so gold is 50 + 5 = 55. The unknown type must be passed
    // over without stopping the list or changing the amounts checked below.
    const Value loot = readJson(R"([{"type": "gold", "amount": 50}, {"type": "gold", "amount": 5}, {"type": "xp", "amount": 20},
        {"type": "tokens", "amount": 3}, {"type": "unheard of", "amount": 9}, {"type": "freeBox", "boostID": 9}])");
    data.battleResults->missionCompletedSuccess(0, loot, {}, {}, [] { return true; });
    EXPECT_TRUE(data.singlePlayerM->finishMissionForFirstTime);
    EXPECT_EQ(user->campaign->getCurrentMissionProgress(0), Campaign::MAP_PROGRESS_COMPLETE);
    EXPECT_EQ(user->gold, 55);
    EXPECT_EQ(user->XP(), 20);
    EXPECT_EQ(user->tokens, 3);
    EXPECT_EQ(user->tokens_bonus, 3);
    EXPECT_THAT(NotingScreen::takeNotes(),
                ElementsAre("BattleResult.setPrizes 55 20 0 0 ", "BattleResult.refreshScreen", "TopBar.refreshScreen true"));

    // Slot 0 is complete by now, so this isn't a first time, but the gold from the third argument
    // is still credited: 55 + 10 = 65.
    data.battleResults->missionCompletedSuccess(0, {}, readJson(R"({"gold": 10})"));
    EXPECT_FALSE(data.singlePlayerM->finishMissionForFirstTime);
    EXPECT_EQ(user->gold, 65);
    EXPECT_EQ(user->battles->lastGoldGained, 10);
}

TEST_F(BattleResultsTest, missionsLeadTheTutorialOn) {
    // Local mode has a profile of its own, so the test asks for myProfile() again instead of using
    // the fixture's user.
    data.initializeLocalMode();
    data.myProfile()->campaign->currentStoryID = 0;
    // The first two missions move the tutorial to its next step. The third leaves the level as it
    // is.
    const std::pair<int32_t, int32_t> cases[]{{Tutorial::TUTORIAL_LEVEL_MISSION1, Tutorial::TUTORIAL_LEVEL_SHOP1},
                                              {Tutorial::TUTORIAL_LEVEL_MISSION2, Tutorial::TUTORIAL_LEVEL_MECH5},
                                              {Tutorial::TUTORIAL_LEVEL_MISSION3, Tutorial::TUTORIAL_LEVEL_MISSION3}};
    for (const auto& [before, after] : cases) {
        data.myProfile()->tutorialLevel = before;
        data.battleResults->missionCompletedSuccess(0, Value::list(), {});
        EXPECT_EQ(data.myProfile()->tutorialLevel, after);
    }
}

TEST_F(BattleResultsTest, battlesLeadBackToWhereTheyBegan) {
    // The last two rows differ only in the invitation: a ladder battle leads back to the ladder,
    // one that began with an invitation leads to the chat.
    const struct {
        std::string_view battleType;
        uint32_t gameType;
        bool isInvitation;
        std::string_view expected;
    } cases[]{{Campaign::BATTLE_TYPE_MISSION, Data::GAME_TYPE_PVE, false, SCR_MISSION_BASE_MAP},
              {Campaign::BATTLE_TYPE_CLAN_BOSS, Data::GAME_TYPE_PVE, false, SCR_MISSION_WORLD_MAP},
              {Campaign::BATTLE_TYPE_CLAN_WAR, Data::GAME_TYPE_CLAN_WAR, false, SCR_CLAN_WAR_BASE},
              {Campaign::BATTLE_TYPE_REGULAR, Data::GAME_TYPE_PVP, false, SCR_MULTIPLAYER_LADDER},
              {Campaign::BATTLE_TYPE_REGULAR, Data::GAME_TYPE_PVP, true, SCR_MULTIPLAYER_CHAT}};
    KrScreensManager& screens = client.screens();
    for (const auto& [battleType, gameType, isInvitation, expected] : cases) {
        data.battleState->battleType = battleType;
        data.battleState->battle_inBattleInvitation = isInvitation;
        data.battleResults->battle_afterBattleFunctions(gameType);
        // The way back runs through a black screen, so the expected screen isn't there until this
        // has passed.
        client.waitForBlackScreen();
        EXPECT_TRUE(screens.isScreenOpened(expected)) << expected;
        // Otherwise a screen left open by one row could satisfy a later one.
        screens.removeScreen(expected);
    }
    data.initializeLocalMode();
    // A tutorial battle in local mode ends in the main menu, whatever battle type the last row has
    // left behind.
    data.battleResults->battle_afterBattleFunctions(Data::GAME_TYPE_TUTORIAL_PVE);
    client.waitForBlackScreen();
    EXPECT_TRUE(screens.isScreenOpened(SCR_MAIN_MENU));
}
}
