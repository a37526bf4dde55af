/*
 * Checks how a battle passes from phase to phase: the rest after an action, the action queue,
 * forced shutdowns, announcements, the next mech, the end, quitting and music. Most tests put the
 * fight into a state by writing HP, AP or heat directly, then start a phase with
 * activateNextBattlePhase or let ticks carry it on. The outcome is read from the phase name, the
 * battle result or the notes that NotingScreen has taken in place of the real interface. Since
 * those notes pile up, a test takes them once beforehand when older ones would disturb it.
 */
#include "client/battle/BattleState.h"
#include "client/battle/flow/BattleEnd.h"
#include "client/battle/flow/BattleLeaving.h"
#include "client/battle/flow/BattleSetup.h"
#include "client/battle/flow/BattleTurns.h"
#include "client/battle/rules/TurnRules.h"
#include "client/game/GameOptions.h"
#include "client/sound/KrSoundManager.h"
#include "tests/client/battle/TestBattle.h"

#include <gmock/gmock.h>

namespace {
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

struct BattlePhasesTest : TestBattle {
    // Starts the rest that follows the given action and counts the ticks until the phase changes.
    // The length depends on lastAction, which therefore has to be set first. A phase that doesn't
    // end gives 100 instead of hanging the test.
    int ticksAfter(std::string_view action) {
        battle.phases->lastAction = action;
        battle.activateNextBattlePhase("turn_actionPerformed", {.delayNewAction = true});
        int ticks = 0;
        while (battle.phases->battlePhase() == "turn_actionPerformed" && ticks < 100) tick(), ++ticks;
        return ticks;
    }
};

TEST_F(BattlePhasesTest, rests) {
    // A braced list is evaluated from left to right, so the three rests are measured one after the
    // other and don't mix.
    const auto all = [this] { return std::vector{ticksAfter("fireWeapon"), ticksAfter("activateDrone"), ticksAfter("moveMechToStep")}; };
    EXPECT_THAT(all(), ElementsAre(36, 41, 11));
    data.gameOptions->setGeneralSpeedRatioAsDouble();
    EXPECT_THAT(all(), ElementsAre(19, 21, 6));
    EXPECT_EQ(battle.phases->battlePhase(), "turn_startNewActionSub") << "the same side goes on";

    battle.activateNextBattlePhase("turn_actionPerformed", {.delayNewAction = true});
    // One flag stops the battle when it is true, the other when it is false, so each is flipped
    // and flipped back. Fifty ticks are more than the longest rest of 41 measured above, so only
    // the flag can be what holds the phase.
    for (bool* stopper : {&data.battleState->battle_gamePaused, &battle.setup->opponentAvailable}) {
        *stopper = !*stopper;
        tick(50);
        EXPECT_EQ(battle.phases->battlePhase(), "turn_actionPerformed");
        *stopper = !*stopper;
    }
}

/// It would choose the same again, for ever.
TEST_F(BattlePhasesTest, letsTheAutopilotRestWhenTheServerRefusesWhatItDoes) {
    data.gameOptions->userAutopilot = true;
    battle.getMechBattleData(USER)->stepsPerWalk = 1;
    battle.fight.resetBattleTurnDataLocally();
    // Stands for the server's refusal. The first thing the autopilot does afterwards is a
    // shutdown, which differs from the walk it takes up again later.
    battle.phases->releaseFromError();
    tick();
    EXPECT_EQ(battle.phases->lastAction, "shutDown");
    tick(20);
    EXPECT_EQ(battle.phases->lastAction, "moveMechToStep") << "and then it goes on";
}

TEST_F(BattlePhasesTest, takesOneActionATickWhileTheGateIsOpen) {
    const auto hasShield = [this] { return battle.fight.attacker().shieldActive; };
    battle.fight.resetBattleTurnDataLocally();
    battle.queue->addSinglePlayerAction("activateShield");
    battle.queue->addSinglePlayerAction("deactivateShield");
    battle.queue->setSocketAllowedStatus(false);
    tick(5);
    EXPECT_FALSE(hasShield());
    battle.queue->setSocketAllowedStatus(true);
    tick();
    EXPECT_TRUE(hasShield());
    // The first action was taken one tick ago. Its rest keeps the second one waiting for ten more
    // ticks, and the eleventh lets it through.
    tick(10);
    EXPECT_TRUE(hasShield()) << "the pause isn't over";
    tick();
    EXPECT_FALSE(hasShield());

    battle.queue->addSinglePlayerAction("activateShield");
    client.screens().tell(SCR_BATTLE, "clientDisconnected");
    tick(50);
    EXPECT_FALSE(hasShield());
}

TEST_F(BattlePhasesTest, coolsWhoIsTooHot) {
    MechFigures& mech = battle.fight.attacker();
    mech.heatMax = 25;
    mech.heatCooling = 10;
    // With a maximum of 25 and 10 cooled per point, heat 25 is still allowed, 30 needs one point
    // (20 remains) and 40 needs two (20 remains). With a single point 40 would only fall to 30,
    // and nothing is forced.
    for (const auto& [heat, AP, forced] : {std::tuple(25, 2, 0), {30, 2, 1}, {40, 2, 2}, {40, 1, 0}}) {
        mech.heat = heat;
        battle.fight.player(USER).AP = AP;
        EXPECT_EQ(getForcedShutDownAP(battle.fight), forced) << heat << " with " << AP;
    }
}

/// "Shutdown!" tells of a whole turn that is lost.
TEST_F(BattlePhasesTest, announcesAnOverheatAsLongAsAnActionIsLeft) {
    MechFigures& mech = battle.fight.attacker();
    mech.heatCooling = 20;
    data.battleState->battle_floorBuffsData[2] = {2, "heatCooling"};
    for (const auto& [cooling, announced] : {std::pair(30, "Overheat"), std::pair(60, "Shutdown!")}) {
        mech.heat = 130;
        battle.fight.resetBattleTurnDataLocally();
        // The mech keeps its old heat while the turn data holds the heat after cooling. The
        // difference tells how much was cooled: 130 falls to 100 in the first case and to 70 in
        // the second.
        battle.fight.turnData.set_heat(1, mech.heat - cooling);
        NotingScreen::takeNotes();
        battle.activateNextBattlePhase("action_shutDownSuccess");
        EXPECT_THAT(NotingScreen::takeNotes(), Contains(HasSubstr("showAnnouncerText " + std::string(announced))));
    }
}

TEST_F(BattlePhasesTest, endsWithTheLastMech) {
    data.battleState->zelmoraPerPlayer = 2;
    addMech(COMPUTER, 2);
    // HP may fall below zero, and such a mech counts as destroyed just like one at exactly 0.
    battle.fight.defender().HP = -20;
    battle.activateNextBattlePhase("turn_actionPerformed");
    EXPECT_EQ(battle.end->battleResult, "") << "another takes its place";
    EXPECT_EQ(battle.fight.turnData.get_selectedMechID(2), 2u);
    EXPECT_THAT(NotingScreen::takeNotes(), testing::Contains("BattleInterfaceTop.showAvatarImage false 2")) << "with a face of its own";
    battle.fight.mech(COMPUTER, 2).HP = 0;
    battle.activateNextBattlePhase("turn_actionPerformed");
    EXPECT_EQ(battle.end->battleResult, "youWon");
    // Now neither side has a mech left. The loss replaces the win that was noted a moment ago.
    battle.fight.attacker().HP = 0;
    battle.activateNextBattlePhase("turn_actionPerformed");
    EXPECT_EQ(battle.end->battleResult, "youLost") << "when nobody is left";
}

/// No server chooses it, though the battle is one of the arena.
TEST_F(BattlePhasesTest, bringsABotsNextMech) {
    data.setGameTypeAndPlayers(KrDataManager::GAME_TYPE_PVP, KrDataManager::GAME_SUB_TYPE_PVP_BOT);
    data.battleState->zelmoraPerPlayer = 3;
    for (const uint32_t playerID : {USER, COMPUTER})
        for (const uint32_t mechID : {2, 3}) addMech(playerID, mechID);
    for (const uint32_t next : {2u, 3u}) {
        battle.fight.defender().HP = -20;
        // The turn data is renewed after the blow, so that it starts from the destroyed mech and
        // not from the figures of the round before.
        battle.fight.resetBattleTurnDataLocally();
        battle.activateNextBattlePhase("turn_actionPerformed");
        EXPECT_EQ(battle.fight.player(COMPUTER).selectedMechID, next);
    }
}

TEST_F(BattlePhasesTest, cannotBeQuitOnceItIsDecided) {
    KrScreensManager& screens = client.screens();
    battle.leaving->tryToQuitBattle();
    EXPECT_TRUE(screens.isScreenOpened(SCR_CONFIRMATION));
    battle.fight.defender().HP = 0;
    // The question is still open when the opponent's HP reaches 0, so it has to be closed here as
    // well as refused later.
    battle.leaving->preventQuitting();
    EXPECT_FALSE(screens.isScreenOpened(SCR_CONFIRMATION)) << "nor by an answer that comes too late";
    battle.leaving->tryToQuitBattle();
    EXPECT_FALSE(screens.isScreenOpened(SCR_CONFIRMATION));
}

TEST_F(BattlePhasesTest, hasOneMusicHoweverOftenItIsAskedFor) {
    KrSoundManager& sounds = *KrSoundManager::gi();
    // Asking three times must give the same track as asking once. Only after the music has been
    // removed for the second time does another track follow.
    const auto play = [&] {
        for (int time = 0; time < 3; time++) battle.playLevelMusic();
        return sounds.lastTrack();
    };
    const std::string track = play();
    sounds.removeAllMusic();
    EXPECT_EQ(play(), track) << "the short one goes on";
    sounds.removeAllMusic();
    EXPECT_NE(play(), track);
}

TEST_F(BattlePhasesTest, hasMusicWithoutVersusScreenToo) {
    KrSoundManager& sounds = *KrSoundManager::gi();
    sounds.removeAllMusic();
    // The first turn needs a turn count of 0 and both setup flags. No versus screen has started
    // any music here, so the turn itself must.
    battle.fight.turn = 0;
    battle.setup->screenInitiated = battle.setup->initialMechsBuilt = true;
    battle.turns->tryToStartFirstTurn();
    EXPECT_TRUE(sounds.isMusicPlaying());
}

TEST_F(BattlePhasesTest, announcesTheFirstSpecialAbility) {
    const auto announced = [this](Value codes) {
        NotingScreen::takeNotes();
        client.screens().tell(SCR_BATTLE, "activateNextBattlePhase", "communication_taunt", Value::object({{"specialAbilities", codes}}));
        return NotingScreen::takeNotes();
    };
    // Two codes give a single announcement, and code 10 alone gives none.
    EXPECT_THAT(announced(Value::list({"8", "1"})), ElementsAre("BattleInterfaceTop.showAnnouncerText Resistance Ignored! 16777215"));
    EXPECT_THAT(announced(Value::list({"10"})), IsEmpty());
}
} // namespace
