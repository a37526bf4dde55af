/*
 * Checks how the texts of a replay record are parsed and how the result is set up as a battle. The
 * fixture holds one record with ID 5; a test changes its fields, adds it to the online list
 * through read(), and looks at the parsed data or goes on to unpackReplay, which fills the battle
 * state and the replay players and drives the versus screen. A changed field takes effect with the
 * next read(). One test plays whole battles with the server's code and feeds what that writes to
 * the same reader, so a change to the format on one side shows up here.
 */
#include "client/battle/replays/Replays.h"
#include "client/account/LoginData.h"
#include "client/battle/BattleState.h"
#include "client/battle/replays/KrReplayAction.h"
#include "client/battle/replays/KrReplayData.h"
#include "client/battle/replays/ReplayReader.h"
#include "client/clans/PlayerClan.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/KrPlayerItemData.h"
#include "client/items/catalogue/ItemCatalogues.h"
#include "client/mech/KrMechStructure.h"
#include "localserver/battle/ArenaReplay.h"
#include "localserver/battle/BattleTactics.h"
#include "localserver/players/WorldPlayer.h"
#include "runtime/base/Chance.h"
#include "tests/client/NotingScreen.h"
#include "tests/client/TestClient.h"

#include <gmock/gmock.h>

#include <ranges>

namespace {
using Data = KrDataManager;
using testing::ElementsAre;

struct ReplaysTest : testing::Test {
    static constexpr uint32_t USER = 7, OTHER = 9;
    static constexpr int32_t TORSO = 22535, LEG = 9355, WEAPON = 15245;

    ReplaysTest() {
        data.loginData->userID = USER;
        data.setGameTypeAndPlayers(Data::GAME_TYPE_DEFAULT);
        // Assigned from right to left: the online table and the current one both become the local
        // one, so the part IDs above can be looked up without a table from a server.
        data.itemCatalogues->itemsDB_online = data.itemsDB = data.itemCatalogues->itemsDB_local;
        replay = Value::object({
            {"replayID", 5},
            {"playerID1", USER},
            {"playerID2", OTHER},
            {"name1", "Ada"},
            {"name2", "Rok"},
            {"level1", 30},
            {"level2", 40},
            {"flag2", "1_2_3_4_5"},
            {"structure1", "TO-22535-5_LE-9355-0_SW-1-15245-501_SW-9-15245-3_ZZ-1_"},
            {"structure2", "TO-22535-0_LE-9355-0_SW-2-15245-12_SK_4_0_2"},
            {"status1", "3_600_10_20_5_6_2_0_1_7_8_-9_X3_500_0_0_0_0_3_0_0_0_0_0_X"},
            {"status2", "3_700_0_0_0_0_8_0_0_0_0_0_X3_0_0_0_0_0_8_0_0_0_0_0_X"},
            {"actions", "1-FW-S-1"},
            {"mapStepsTotal", 10},
        });
    }
    // Goes through the whole parser again and gives back entry 5 as the fields of replay now
    // stand. The ID stays the same, so the record from an earlier call is superseded.
    const KrReplayData& read() {
        data.replays->addOnlineReplayData(replay, "online");
        return *data.replays->replaysDB_online[5];
    }
    // Writes each parsed action as one line so that a whole list can be compared at once. Empty
    // words and zero numbers are left out: "2-FW-S-2+1" becomes "2 fire sideWeapon 2 +1". An
    // action without a name still leaves the space after the player number, as in "1 ".
    std::vector<std::string> actions(const char* text) {
        replay.set("actions", text);
        std::vector<std::string> actions;
        for (const auto& action : read().actions) {
            std::string line = std::to_string(action->playerNumber) + " " + action->actionName;
            for (const std::string& word : {action->equipmentType, action->motionType}) line += word.empty() ? "" : " " + word;
            for (const uint32_t number : {action->equipmentID, action->mechID}) line += number ? " " + std::to_string(number) : "";
            for (const std::string& ability : action->specialAbilities) line += " +" + ability;
            actions.push_back(line);
        }
        return actions;
    }

    // Members are built in this order: the noting class is in place for the versus screen before
    // the client exists, and Data::gi() is asked after the client has been made.
    const ScreenClass<NotingScreen> vs{"KrScreenVS"};
    TestClient client;
    Data& data = *Data::gi();
    Value replay;
};

TEST_F(ReplaysTest, mechsAreReadPartByPart) {
    const KrReplayData& record = read();
    const KrMechStructure& mech = *record.player1MechStructures[1];
    EXPECT_EQ(mech.torso, uint32_t(TORSO));
    EXPECT_EQ(mech.torso_colorID, 5u);
    // The record has colour 0 for the leg, which stands for the item's own power colour. The
    // torso's 5 and the side weapon's 501 are taken as written.
    EXPECT_EQ(mech.leg_colorID, data.getItemIDPowerColorID(LEG));
    EXPECT_EQ(mech.sideWeapon1_colorID, 501u);
    EXPECT_EQ(record.player2MechStructures[1]->sideWeapon2, uint32_t(WEAPON));
    // The K of the "SK" mark stays as element 0, so the skill numbers begin at index 1.
    EXPECT_THAT(record.player2Skills, ElementsAre("K", "4", "0", "2"));
    EXPECT_EQ(record.wonPlayerID, USER) << "the other one was down more often";

    // A second M3 doesn't replace the third mech or make a fourth. A torso at the very end counts
    // only with an underscore after it, so "M2_TO-2-0" leaves mech 2 without one. Broken parts
    // must give nothing rather than fail.
    const struct {
        const char* structure;
        std::vector<uint32_t> torsos; // of mechs 1 to 4
    } cases[]{{"TO-1-0_M2_TO-2-0_M3_TO-3-0_", {1, 2, 3, 0}},
              {"TO-1-0_M2_TO-2-0_M3_TO-3-0_M3_TO-4-0_SK_", {1, 2, 3, 0}},
              {"TO-1-0_M2_TO-2-0", {1, 0, 0, 0}},
              {"SK_1", {0, 0, 0, 0}},
              {"_T_TO_TO-_SW-_SW", {0, 0, 0, 0}},
              {"", {0, 0, 0, 0}}};
    for (const auto& [structure, torsos] : cases) {
        replay.set("structure1", structure);
        const auto mechs = read().player1MechStructures;
        // Mechs are numbered from 1, hence i + 1. A mech that the text doesn't have may be null
        // and counts as torso 0.
        for (size_t i = 0; i < torsos.size(); ++i) EXPECT_EQ(mechs[i + 1] ? mechs[i + 1]->torso : 0, torsos[i]) << structure;
    }
}

TEST_F(ReplaysTest, actionsAreReadInBothWritings) {
    // The "_X" at the end adds no action of its own.
    EXPECT_THAT(actions("1-MV-W_2-FW-S-2+1_1-KI-1_2-FW-D_X"),
                ElementsAre("1 moveMechToStep walk", "2 fire sideWeapon 2 +1", "1 useKit 1", "2 fire drone"));
    EXPECT_THAT(actions("2-KI-1+1+10_1-SH+2_1-SW-3_2-QU"), ElementsAre("2 useKit 1 +1 +10", "1 shutDown +2", "1 switchMech 3", "2 quit"));
    EXPECT_EQ(read().quitPlayerID, OTHER);
    // Quitting names the quitter and leaves the winner at 0, although the same statuses made USER
    // the winner in the test above.
    EXPECT_EQ(read().wonPlayerID, 0u);
    // An unknown code still yields an action with its player number, so the list keeps its length.
    // Slot 9 of a top weapon and mech 8 are out of range and come out as 0, which the line leaves
    // out.
    EXPECT_THAT(actions("1-ZZ-4_2-ZZ_2-FW-T-9_2-SW-8_1-FW-"), ElementsAre("1 ", "2 ", "2 fire topWeapon", "2 switchMech", "1 fire"));
    // Texts that break off at any point may yield one action or none, but must not lead the parser
    // past their end.
    for (const char* cut : {"1", "1-", "1-F", "1-FW", "1-FW-S", "1-SH+", "+", "X+", "--"}) EXPECT_LE(actions(cut).size(), 1u) << cut;
}

/// With all that happens in a battle of strong mechs.
TEST_F(ReplaysTest, whatTheServerWritesIsRead) {
    // A fixed seed makes the battles the same on each run, so a failure can be repeated.
    seedChance(7);
    size_t abilities = 0, floors = 0;
    for (const WorldPlayer& player : madeUpPlayers() | std::views::drop(30)) {
        const std::vector<BattleMech> mechs{player.fighter(1), player.fighter(2)};
        Battle battle = Battle::somewhere(mechs, mechs);
        ArenaReplay written;
        written.begin(battle);
        while (!battle.isOver()) {
            battle.act(battle.current(), chooseAction(battle));
            // The calls are taken after each act and handed on in that order, as the replay is a
            // running record of them.
            for (const auto& call : battle.takeCalls()) written.add(call);
        }
        // Overwrites the fixture's texts but keeps its player IDs. USER is still the first player,
        // so side 0 of the battle is compared with status1 and nothing is mirrored.
        for (const auto& [name, text] : written.texts().fields()) replay.set(name, text);
        replay.set("mapStepsTotal", battle.steps());
        const KrReplayData& record = read();
        // There is one status for the start and one after each action, so three actions need four.
        EXPECT_EQ(record.status1.size(), record.actions.size() + 1);
        EXPECT_EQ(record.status2.size(), record.actions.size() + 1);
        EXPECT_EQ(record.status1.back().HP, battle.side(0).mech().hitPoints);
        EXPECT_EQ(record.status2.back().HP, battle.side(1).mech().hitPoints);
        EXPECT_EQ(readFloorBuffs(record).size(), battle.field().floorBuffs().size());
        floors += battle.field().floorBuffs().size();
        for (const auto& action : record.actions) abilities += action->specialAbilities.size();
    }
    // Without these two sums the test could pass on battles in which no ability was used and
    // nothing lay on the floor.
    EXPECT_GT(abilities, 0u);
    EXPECT_GT(floors, 0u);
    // Undoes the seeding, so that the tests after this one don't depend on it. It is reached after
    // failed expectations too, since EXPECT doesn't leave the test.
    setChance({});
}

TEST_F(ReplaysTest, theUserIsAlwaysSideOne) {
    // The user is now the second player, so the parser has to swap all that belongs to a side:
    // names, levels, statuses and the player number of each action. "1-MV-J" becomes a move of
    // player 2.
    replay.set("playerID1", OTHER);
    replay.set("playerID2", USER);
    EXPECT_THAT(actions("1-MV-J_2-FW-T-1+1+10_X1-OS-3_2-QU"),
                ElementsAre("2 moveMechToStep jump", "1 fire topWeapon 1 +1 +10", "2 opponentSwitchMechAfterLosingMech 3", "1 quit"));
    const KrReplayData& record = read();
    EXPECT_EQ(record.playerName1, "Rok");
    EXPECT_EQ(record.level1, 40);
    EXPECT_EQ(record.quitPlayerID, USER);
    EXPECT_EQ(record.status2[0].heat, 10);
    EXPECT_EQ(record.status2[0].energy, 20);
    // Positions are mirrored along with the sides. On a map of 10 steps the recorded step 2
    // becomes 10 - 1 - 2 = 7.
    EXPECT_EQ(record.status2[0].step, 7);
    EXPECT_TRUE(record.status2[0].drone);
    EXPECT_EQ(record.status2[0].resist3, -9);
    EXPECT_EQ(record.status2.size(), 2u);

    // Mirrored in the same way: step 2 becomes 7 and step 5 becomes 4. The two entries for step 5
    // leave one buff, while step 99, the unknown ZZ and the empty entry are dropped, which makes
    // two in all.
    replay.set("floorBuffs", "2-D1_5-RH_5-HC_99-D2_6-ZZ_-_");
    read();
    data.setGameTypeAndPlayers(Data::GAME_TYPE_REPLAY, Data::GAME_SUB_TYPE_REPLAY_REGULAR);
    data.replays->unpackReplay(5);
    // A reference to the live map, so the check after the second unpackReplay sees whether the old
    // buffs were cleared.
    const auto& buffs = data.battleState->battle_floorBuffsData;
    ASSERT_EQ(buffs.size(), 2u);
    EXPECT_EQ(buffs.at(7).type, "damage");
    EXPECT_EQ(buffs.at(7).subType, 1u);
    EXPECT_EQ(buffs.at(4).type, "heatCooling");
    replay.set("floorBuffs", "");
    read();
    data.replays->unpackReplay(5);
    EXPECT_TRUE(buffs.empty()) << "the next one has none";

    // Mirroring a step on such a map would go below the smallest int32_t, so the answer has to be
    // 0 instead of a computed number.
    replay.set("mapStepsTotal", INT32_MIN);
    EXPECT_EQ(read().status2[0].step, 0) << "there is no such field";
}

TEST_F(ReplaysTest, aReplayIsSetUpAsABattle) {
    replay.set("mechsPerPlayer", 2);
    replay.set("structure1", "TO-22535-5_LE-9355-0_M2_TO-22535-6_");
    replay.set("structure2", "TO-22535-5_LE-9355-0_M2_TO-22535-6_SK_4_0_2");
    read();
    data.setGameTypeAndPlayers(Data::GAME_TYPE_REPLAY, Data::GAME_SUB_TYPE_REPLAY_REGULAR);
    // No record has this ID, so no versus screen may open.
    data.replays->unpackReplay(6);
    EXPECT_FALSE(client.screens().isScreenOpened(SCR_VS));
    client.screens().addScreen(SCR_VS); // the lobby's, for the next search
    // Drops what adding the screen has noted; the list below then holds the calls of unpackReplay
    // alone, in their order.
    NotingScreen::takeNotes();
    data.replays->unpackReplay(5);
    EXPECT_THAT(NotingScreen::takeNotes(), ElementsAre("VS.initialize false", "VS.addStartPVEBattleFunction ", "VS.activateScreen",
                                                       "VS.battleStarted ", "VS.addInstantMultipleMechs"));
    EXPECT_EQ(data.battleState->battleData.map.stepsTotal, 10);
    // The user is the first player here, so the opponent's step stays at 8 as recorded.
    EXPECT_EQ(data.battleState->battleData.player2.currentStep, 8);
    const auto& items = data.playersData[Data::REPLAY_PLAYER1_ID]->items;
    // Two parts of mech 1 and one of mech 2. Item IDs count from 1 across both mechs, and equipped
    // holds the mech's number, so the last torso has ID 3 and is equipped on 2.
    ASSERT_EQ(items.size(), 3u);
    EXPECT_EQ(items[2]->playerItemID, 3u);
    EXPECT_EQ(items[2]->equipped, 2u);
    EXPECT_EQ(items[2]->colorID, 6u);
    const auto opponent = data.playersProfile[Data::REPLAY_PLAYER2_ID];
    EXPECT_EQ(opponent->ladderProgress, 40);
    // The K that the parser keeps in front is gone here: skills 4, 0 and 2 are at 0, 1 and 2.
    EXPECT_EQ(opponent->skills[0], 4u);
    EXPECT_EQ(opponent->skills[2], 2u);
    EXPECT_EQ(opponent->clan->clanFlag(), "1_2_3_4_5");
    // The record has a flag2 but no flag1, and a side without a flag counts as being in no clan.
    EXPECT_FALSE(data.playersProfile[Data::REPLAY_PLAYER1_ID]->clan->isInClan());
    EXPECT_TRUE(read().watched) << "also when it is read again";
    data.replays->addOnlineReplayData(replay, "inspect");
    data.replays->forgetPlayer();
    EXPECT_FALSE(data.replays->replaysDB_inspect[5]) << "the next player hasn't seen it";
}

/// Keeps what begins the battle, until the test lets it.
struct Versus final : KrBaseScreen {
    Versus() { handler("addStartPVEBattleFunction", &Versus::keep); }
    void keep(Answer<> start) { startBattle = std::move(start); }
    // unpackReplay also calls operations that this class has no handler for. They get an empty
    // answer here instead of reaching the base class.
    Argument call(std::string_view operation, Operations::Arguments arguments) override {
        return has(operation) ? KrBaseScreen::call(operation, arguments) : Argument();
    }
    Answer<> startBattle;
};

TEST_F(ReplaysTest, theBattleTakesThePlaceOfTheList) {
    const ScreenClass<Versus> versus{"KrScreenVS"};
    const ScreenClass<NotingScreen> battle{"KrScreenBattle"}, top{"KrScreenBattleInterfaceTop"}, bar{"KrScreenTopBar"};
    client.screens().addScreen(SCR_TOP_BAR);
    read();
    data.setGameTypeAndPlayers(Data::GAME_TYPE_REPLAY, Data::GAME_SUB_TYPE_REPLAY_REGULAR);
    data.replays->unpackReplay(5);
    // Two copies of the same function, since the test starts the battle twice: once after the
    // player has left the replay, once while the replay is on.
    auto startBattle = client.screens().getScreen<Versus>(SCR_VS)->startBattle, startAnother = startBattle;
    data.setGameTypeAndPlayersToDefault(); // the player has gone back meanwhile
    startBattle();
    EXPECT_FALSE(client.screens().isScreenOpened(SCR_BATTLE));
    EXPECT_FALSE(client.screens().isScreenOpened(SCR_VS));

    data.setGameTypeAndPlayers(Data::GAME_TYPE_REPLAY, Data::GAME_SUB_TYPE_REPLAY_REGULAR);
    startAnother();
    EXPECT_TRUE(client.screens().isScreenOpened(SCR_BATTLE));
    EXPECT_FALSE(client.screens().isScreenOpened(SCR_TOP_BAR));

    // A login that began before it ends now.
    data.createProfile(Data::ONLINE_PLAYER_ID, "Ada", 30);
    data.myProfile()->tutorialLevel = KrTutorialManager::TUTORIAL_LEVEL_COMPLETED;
    // The replay keeps its game type as long as its battle screen is open. Once that screen is
    // gone, the same call goes back to the default type.
    data.initializeOnlineMode();
    EXPECT_EQ(data.gameType, Data::GAME_TYPE_REPLAY);
    EXPECT_EQ(data.player1PlayerID, Data::REPLAY_PLAYER1_ID);
    client.screens().removeScreen(SCR_BATTLE); // by a logout, which leaves the game type
    data.initializeOnlineMode();
    EXPECT_EQ(data.gameType, Data::GAME_TYPE_DEFAULT);
}
}
