/*
 * Checks how a recorded battle is played back action by action, and how playback ends. The fixture
 * builds a record by hand: a list of actions and, for both sides, a list of states. Playback is
 * started once with playReplayAction and then runs on ticks, and a progress note to the top bar
 * marks the moment when an action is shown.
 */
#include "client/battle/flow/BattleReplay.h"
#include "client/battle/replays/KrReplayAction.h"
#include "client/battle/replays/KrReplayData.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "tests/client/battle/TestBattle.h"

#include <gmock/gmock.h>

namespace {
using testing::Contains;
using testing::HasSubstr;
using testing::Not;

struct BattleReplayTest : TestBattle {
    BattleReplayTest() {
        data.gameType = KrDataManager::GAME_TYPE_REPLAY;
        // Each list begins with the state before the first action, and record adds one more per
        // action. The state after action 0 is therefore at index 1, and the lists are one longer
        // than the actions.
        replay->status1 = {status(100, 2)};
        replay->status2 = {status(100, 5)};
        data.battleState->battle_replayData = replay;
        battle.replay->reset();
    }
    static KrReplayStatus status(int32_t HP, int32_t step) {
        KrReplayStatus status;
        status.AP = 1;
        status.HP = HP;
        status.step = step;
        status.energy = 40;
        return status;
    }
    KrReplayAction& record(uint32_t side, std::string_view action, const KrReplayStatus& left, const KrReplayStatus& right) {
        const auto recorded = make<KrReplayAction>();
        recorded->playerNumber = side;
        recorded->actionName = action;
        replay->actions.push_back(recorded);
        replay->status1.push_back(left);
        replay->status2.push_back(right);
        return *recorded;
    }
    // Notes are taken on every tick, so a progress note counts once and for its own tick. The
    // result 0 means that no action came within 99 ticks.
    int ticksUntilAnAction() {
        const auto played = [] { return NotingScreen::takeNotes(); };
        for (int ticks = 1; ticks < 100; ++ticks) {
            tick();
            for (const std::string& note : played())
                if (note.starts_with("BattleInterfaceTop.setReplayProgress")) return ticks;
        }
        return 0;
    }
    const Ref<KrReplayData> replay = make<KrReplayData>();
};

TEST_F(BattleReplayTest, showsWhatWasRecorded) {
    record(1, "activateShield", status(100, 2), status(100, 5));
    record(2, "shutDown", status(70, 2), status(100, 5));
    record(1, "shutDown", status(70, 2), status(0, 5));
    battle.replay->playReplayAction();
    EXPECT_EQ(ticksUntilAnAction(), 11);
    EXPECT_EQ(battle.fight.mech(USER).energy, 40) << "also the maxima are the record's";
    EXPECT_EQ(battle.fight.mech(USER).energyMax, 40);
    EXPECT_GT(ticksUntilAnAction(), 0);
    EXPECT_EQ(battle.fight.currentPlayerID, COMPUTER) << "the sides change with who acts";
    EXPECT_GT(ticksUntilAnAction(), 0);
    EXPECT_EQ(battle.fight.currentPlayerID, USER);
    EXPECT_EQ(battle.fight.mech(USER).HP, 70);
}

TEST_F(BattleReplayTest, stopsWhereItsRecordEnds) {
    record(2, "quit", status(100, 2), status(100, 5));
    // The action is still there, but the state of side 1 after it is gone. Playback has to end
    // with the dialog instead of reading past the list.
    replay->status1.resize(1); // cut short
    battle.replay->playReplayAction();
    tick(20);
    EXPECT_TRUE(client.screens().isScreenOpened(SCR_CONFIRMATION));
    // The dialog must go first, or the last check would find the old one.
    client.screens().removeScreen(SCR_CONFIRMATION);
    battle.replay->reset();
    replay->actions.clear();
    battle.replay->playReplayAction();
    tick(20);
    EXPECT_TRUE(client.screens().isScreenOpened(SCR_CONFIRMATION)) << "nothing is left";
}
}
