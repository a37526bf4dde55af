/*
 * Checks how battles against the computer are asked for, begun and refused. start hands a battle
 * to startBattleVSComputer with a callback that notes the outcome in answers; the tests then play
 * the server by calling startedBattleVSComputer or startedBattleVSComputerFailed themselves. In
 * between they look at the shared battle state, the opponent's profile and items, and the messages
 * that reached the server. Bots and tutorial battles take the same entry point but send no
 * request.
 */
#include "client/battle/ComputerBattles.h"
#include "client/account/GuestProgress.h"
#include "client/battle/BattleState.h"
#include "client/battle/PlayerBattles.h"
#include "client/campaign/KrCampaignMechsHelper.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/clans/PlayerClan.h"
#include "client/clans/boss/KrClanBossData.h"
#include "client/clans/raid/KrRaidData.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/KrItemData.h"
#include "client/items/KrPlayerItemData.h"
#include "client/items/catalogue/ItemCatalogues.h"
#include "client/mech/KrMechStructure.h"
#include "client/mech/PlayerMechs.h"
#include "client/missions/KrMissionMechStats.h"
#include "client/upgrade/levels/PlayerLevels.h"
#include "client/utils/SyncRandom.h"
#include "runtime/value/Json.h"
#include "tests/client/LinkedClient.h"

#include <gmock/gmock.h>

namespace {
using testing::Each;
using testing::ElementsAre;
using Battle = ComputerBattles::ComputerBattle;
using Campaign = KrSinglePlayerManager;
using Data = KrDataManager;
using Helper = KrCampaignMechsHelper;

/// A player who is online, at level 10 and with 5 wins.
struct ComputerBattlesTest : testing::Test, LinkedClient {
    ComputerBattlesTest() {
        // The online catalogue takes over the local one, so items have the same data in both
        // modes.
        data.itemCatalogues->itemsDB_online = data.itemCatalogues->itemsDB_local;
        data.createProfile(Data::ONLINE_PLAYER_ID, "Ann", 10);
        data.startInventory(Data::ONLINE_PLAYER_ID);
        data.setGameTypeAndPlayers(Data::GAME_TYPE_DEFAULT);
        data.playerMechs->createPlayerData(Data::ONLINE_PLAYER_ID);
        user().battles->winsVSComputer = 5;
        user().campaign->currentStoryID = Campaign::STORY_ID_CAMPAIGN_1V1;
        user().campaign->setCurrentMissionSlot(20);
        // Takes out what the set-up has sent, so a test finds only its own messages.
        server->received();
    }
    KrPlayerProfile& user() { return *data.myProfile(); }
    // Only to be used once a battle has begun: a refused one leaves no opponent profile to refer
    // to.
    KrPlayerProfile& opponent() { return *data.playersProfile[data.player2PlayerID]; }
    std::vector<int32_t> opponentItemIDs() const {
        std::vector<int32_t> ids;
        for (const auto& item : data.playersData[data.player2PlayerID]->items) ids.push_back(item->itemID);
        return ids;
    }
    void start(const Battle& battle) {
        data.computerBattles->startBattleVSComputer(battle, [this](bool started) { answers.push_back(started); });
    }
    // Makes a mech of nothing but a torso and a leg, which is enough for canBeDisplayed.
    static Ref<KrMechStructure> mech(int32_t torso, int32_t leg) {
        const auto mech = make<KrMechStructure>(KrMechStructure::ITEM_TYPE_ITEM_ID);
        mech->torso = uint32_t(torso);
        mech->leg = uint32_t(leg);
        return mech;
    }
    const Ref<KrMechStructure> typhoon = mech(Helper::getTutorial_opponent3_torso(), Helper::getTutorial_opponent3_leg());

    Data& data = *Data::gi();
    std::vector<bool> answers;
};

TEST_F(ComputerBattlesTest, beginsWhenTheServerAgrees) {
    // Leftovers of an earlier battle, which start has to clear before the server has said
    // anything.
    data.battleState->battle_clientInverted = true;
    data.battleState->battle_floorBuffsData[2] = {2, "damage", 1}; // of a battle that the link was lost before
    start({.type = Campaign::BATTLE_TYPE_MISSION, .subType = Campaign::ENEMY_TYPE_MECH, .position = 6});
    EXPECT_THAT(answers, ElementsAre());
    EXPECT_FALSE(data.battleState->battle_clientInverted);
    EXPECT_TRUE(data.battleState->battle_floorBuffsData.empty());
    // The battle is counted when it is asked for, not when the server agrees.
    EXPECT_EQ(user().battles->battlesVSComputer, 1u);

    data.computerBattles->startedBattleVSComputer(1234, {typhoon, typhoon}, 1.5, 2, 7, {"FR-L"});
    // The first answer used up the waiting callback, so this one changes neither the battle ID nor
    // the list of answers.
    data.computerBattles->startedBattleVSComputer(99, {typhoon}, 1); // nobody waits for it
    EXPECT_THAT(answers, ElementsAre(true));
    EXPECT_EQ(data.computerBattles->computerBattleID, 1234);
    EXPECT_EQ(data.battleState->zelmoraPerPlayer, 2u);
    EXPECT_EQ(data.battleState->battleData.player1.currentStep, 2);
    EXPECT_EQ(data.battleState->battleData.player2.currentStep, 7);
    // The battle's random numbers are seeded with its ID, so whoever knows the ID can draw the
    // same row.
    EXPECT_EQ(data.battleState->battle_syncRandom->next(), SyncRandom(1234).next());
    const auto& opponent = *data.playersData[Data::ONLINE_OPPONENT_ID];
    // The structures are numbered from 1. Two mechs were sent, so the third place stays empty.
    EXPECT_TRUE(opponent.mechStructures[1]->canBeDisplayed());
    EXPECT_TRUE(opponent.mechStructures[2]->canBeDisplayed());
    EXPECT_FALSE(opponent.mechStructures[3]->canBeDisplayed());
    EXPECT_EQ(opponent.battlePlayerID, 2u);
    EXPECT_EQ(data.myPlayerData()->battlePlayerID, 1u);
}

TEST_F(ComputerBattlesTest, doesNotBeginWhenTheServerRefuses) {
    start({.type = Campaign::BATTLE_TYPE_MISSION, .subType = Campaign::ENEMY_TYPE_MECH});
    data.computerBattles->startedBattleVSComputerFailed();
    // The second refusal finds nobody waiting and must not add another answer.
    data.computerBattles->startedBattleVSComputerFailed();
    EXPECT_THAT(answers, ElementsAre(false));
    EXPECT_FALSE(data.playersProfile[Data::ONLINE_OPPONENT_ID]);
}

TEST_F(ComputerBattlesTest, doesNotBeginWithoutALink) {
    remote.socketM->silentDisconnect();
    start({.type = Campaign::BATTLE_TYPE_MISSION, .subType = Campaign::ENEMY_TYPE_MECH});
    EXPECT_THAT(answers, ElementsAre(false)) << "or whoever waits for it waits for ever";
}

TEST_F(ComputerBattlesTest, asksTheServerInTheWayOfItsKind) {
    // The clan boss and the current mech are set for the cases below: one asks for a clan boss
    // battle, and the one on the server sends the mech's number along.
    user().clan->clanBossData = make<KrClanBossData>(Value::object({{"name", "Goliath"}}));
    user().campaign->missionCurrentMechID = 2;
    // expected holds only the end of each message, since the cmd is the same for all. A battle on
    // the server sends four more fields than a plain mission.
    const struct {
        Battle battle;
        uint32_t gameType;
        std::string expected;
    } cases[]{
        {{.type = "mission", .subType = "mech", .position = 6}, Data::GAME_TYPE_PVE, R"("position":6})"},
        {{.type = "clanBoss", .subType = "clanBoss"}, Data::GAME_TYPE_PVE, R"("isClanBoss":true})"},
        {{.type = "mission", .subType = "mech", .position = 6, .onServer = true},
         Data::GAME_TYPE_PVE_ON_SERVER,
         R"("position":6,"isOnlineBattle":true,"missionCurrentMechID":2,"isClanBoss":false,"clanWarOpponentID":0})"},
    };
    for (const auto& [battle, gameType, expected] : cases) {
        // start changes the game type, so it is put back before each case.
        data.setGameTypeAndPlayers(Data::GAME_TYPE_DEFAULT);
        start(battle);
        client.loop.settle();
        const auto received = server->received();
        ASSERT_EQ(received.size(), 1u);
        EXPECT_EQ(writeJson(received[0]), R"({"cmd":"KRV_LOBBY_STARTED_BATTLE_VS_COMPUTER",)" + expected);
        EXPECT_EQ(data.gameType, gameType);
    }
    // Called without a callback, unlike in start: a battle that needs the server's answer is
    // refused with an exception.
    EXPECT_THROW(data.computerBattles->startBattleVSComputer({.type = "mission"}), std::logic_error) << "nobody would hear of the answer";
}

TEST_F(ComputerBattlesTest, fieldsGrowWithExperience) {
    const struct {
        uint32_t wins;
        int32_t level, stepsTotal;
        std::vector<int32_t> playerSteps; // one of them
    } cases[]{{0, 50, 5, {1}}, {1, 50, 6, {2}}, {2, 50, 6, {1}}, {4, 50, 7, {1}}, {5, 7, 8, {1, 2, 3}}, {5, 8, 10, {1, 2, 3, 4}}};
    // Up to five wins the field grows with the wins, from 5 steps to 7; at five the level decides
    // between 8 and 10. From then on the two stand symmetrically: with 8 steps, a player at 1
    // faces an opponent at 6, as 1 + 6 = 8 - 1.
    for (const auto& [wins, level, stepsTotal, playerSteps] : cases) {
        user().battles->winsVSComputer = wins;
        user().level = level;
        std::set<int32_t> seen;
        // The player's step is drawn at random. Sixty rounds are there so that each possible step
        // turns up in seen.
        for (int times = 0; times < 60; ++times) {
            start({.type = Campaign::BATTLE_TYPE_CHALLENGE});
            const auto& battle = data.battleState->battleData;
            EXPECT_EQ(battle.map.stepsTotal, stepsTotal);
            EXPECT_TRUE(wins < 5 || battle.player1.currentStep + battle.player2.currentStep == stepsTotal - 1) << "symmetric";
            seen.insert(battle.player1.currentStep);
        }
        EXPECT_THAT(seen, testing::ElementsAreArray(playerSteps)) << wins << " wins, level " << level;
    }
    // Given steps go before drawn ones. 0 is a real position here and does not mean that none was
    // given.
    start({.type = Campaign::BATTLE_TYPE_CHALLENGE, .playerStep = 0, .opponentStep = 9});
    EXPECT_EQ(data.battleState->battleData.player1.currentStep, 0);
    EXPECT_EQ(data.battleState->battleData.player2.currentStep, 9);
}

TEST_F(ComputerBattlesTest, missionsSetTheOpponentsLevel) {
    // The cases lie on a line from level 2 at slot 0 to the highest level at slot 70, with the
    // fraction dropped. Slot 20 of 150 gives 2 + 20 * 148 / 70 = 44.3, so 44, and with a highest
    // level of 4, slot 40 gives 3.1, so 3. Slots beyond 70 stay at the highest level.
    const std::tuple<uint32_t, int32_t, int32_t> cases[]{{150, 0, 2},   {150, 1, 4},    {150, 10, 23},  {150, 20, 44},
                                                         {150, 35, 76}, {150, 70, 150}, {150, 90, 150}, {4, 40, 3}};
    for (const auto& [highest, slot, expected] : cases) {
        data.playerLevels->LEVEL_MAX = highest;
        user().campaign->setCurrentMissionSlot(slot);
        start({.type = Campaign::BATTLE_TYPE_MISSION, .subType = Campaign::ENEMY_TYPE_MECH});
        data.computerBattles->startedBattleVSComputer(1, {typhoon}, 1);
        EXPECT_EQ(opponent().level, expected) << slot;
        EXPECT_EQ(opponent().levelByItems, expected);
    }
}

TEST_F(ComputerBattlesTest, aKnownEnemyHasTheSameMechAgain) {
    const auto torso = make<KrPlayerItemData>(KrPlayerItemDataTemplate{.itemID = Helper::getTutorial_opponent1_torso(), .equipped = 1}, 30);
    torso->equipmentType = "torso";
    // The enemy at position 6 is remembered with a torso alone. There the stored item is used,
    // while position 7 has nothing stored and gets the torso and leg of the mech that was sent.
    user().campaign->mission_computerItems[6] = {torso};
    for (const int32_t position : {6, 7}) {
        start({.type = Campaign::BATTLE_TYPE_MISSION, .subType = Campaign::ENEMY_TYPE_MECH, .position = position});
        data.computerBattles->startedBattleVSComputer(1, {typhoon}, 1);
        EXPECT_EQ(opponentItemIDs().size(), position == 6 ? 1u : 2u);
    }
}

TEST_F(ComputerBattlesTest, botsPassForPlayers) {
    // The game type is PvP before the start, and that is what turns a regular battle against a
    // mech into a bot battle.
    data.setGameTypeAndPlayers(Data::GAME_TYPE_PVP, Data::GAME_SUB_TYPE_PVP_DEFAULT);
    user().battles->winsVSComputer = 0;
    data.computerBattles->startBattleVSComputer({.type = Campaign::BATTLE_TYPE_REGULAR, .subType = Campaign::ENEMY_TYPE_MECH});
    EXPECT_THAT(requests(), ElementsAre());
    EXPECT_EQ(data.gameSubType, Data::GAME_SUB_TYPE_PVP_BOT);
    EXPECT_EQ(data.battleState->battleData.general.secondsInTurn, 30u);
    // No request went out, yet the battle still waits for this call to bring the opponent's mechs.
    data.computerBattles->startedBattleVSComputer(1, {typhoon, typhoon}, 1);
    EXPECT_FALSE(opponent().playerName.empty());
    EXPECT_TRUE(data.playersData[Data::ONLINE_OPPONENT_ID]->mechStructures[2]->canBeDisplayed()) << "also against beginners";
}

TEST_F(ComputerBattlesTest, aMissionSaysHowManyMechsFight) {
    // Only the raid takes its number from here; the campaign stories carry their own.
    data.raidData->mechsPerPlayer = 3;
    for (const auto& [storyID, mechs] : {std::pair(Campaign::STORY_ID_CAMPAIGN_1V1, 1U),
                                         {Campaign::STORY_ID_CAMPAIGN_2V2, 2U},
                                         {Campaign::STORY_ID_CAMPAIGN_3V3, 3U},
                                         {Campaign::STORY_ID_RAID, 3U}}) {
        user().campaign->currentStoryID = int32_t(storyID);
        EXPECT_EQ(data.computerBattles->getCurrentMissionMechsPerPlayer(), mechs) << storyID;
    }
}

TEST_F(ComputerBattlesTest, theTutorialNeedsNoServer) {
    data.initializeLocalMode();
    // A 3V3 story is set on purpose: in local mode the answer is 1 all the same.
    user().campaign->currentStoryID = Campaign::STORY_ID_CAMPAIGN_3V3;
    EXPECT_EQ(data.computerBattles->getCurrentMissionMechsPerPlayer(), 1u);
    for (const uint32_t wins : {0u, 1u}) {
        user().battles->winsVSComputer = wins;
        // Begins and answers within the call, so the opponent's items can be read right after it:
        // three without a win, four after one.
        start({.type = Campaign::BATTLE_TYPE_REGULAR});
        EXPECT_EQ(opponentItemIDs().size(), 3 + wins);
        EXPECT_EQ(data.playersData[Data::LOCAL_OPPONENT_ID]->items[2]->colorID, Campaign::MISSION_COLOR_NORMAL);
    }
    EXPECT_THAT(answers, ElementsAre(true, true));
    EXPECT_THAT(requests(), ElementsAre());
}

TEST_F(ComputerBattlesTest, missionsOfTheTutorialAreMadeHere) {
    data.initializeLocalMode();
    uint32_t slot = 0;
    // Puts on everything the new player owns, before the mission is made from it. Side weapons get
    // the places 1, 2 and so on, and the rest get 0.
    for (const auto& item : data.myPlayerData()->items) {
        item->equipped = 1;
        item->equipmentID = item->equipmentType == "sideWeapon" ? ++slot : 0;
    }
    data.computerBattles->createMissionLocally(1, 1);
    EXPECT_EQ(user().campaign->missionID, 2);
    EXPECT_EQ(user().campaign->mission_playerPosition, 11);
    EXPECT_EQ(user().campaign->mission_columns, 3u);
    // The first mech's health is the sum of its torso's and leg's HPBase, and the same number has
    // to be in the stored guest profile straight away.
    const auto stats = user().campaign->mission_mechStats.at(0);
    EXPECT_EQ(stats->hp,
              data.itemsDB[Helper::getTutorial_hanger1_torso()]->HPBase + data.itemsDB[Helper::getTutorial_hanger1_leg()]->HPBase);
    EXPECT_GT(stats->energy, 0);
    EXPECT_EQ(storedGuestProfile(user())["mission_hp"].toInt(), stats->hp) << "whoever closes the game now finds his mech alive";
}
}
