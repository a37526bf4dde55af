/*
 * Runs the cycle of turns and decides when the player's buttons can be used. The first turn waits
 * for the setup; after that endTurnSuccess changes sides and begins the next turn, either at once
 * or through endTurnDelayHandler, which counts ticks. The clock methods and the button methods
 * share _timerNotice: while it is set, enableInterface and showInterface do nothing, and it is
 * cleared when a turn ends or begins.
 */
#include "client/battle/flow/BattleTurns.h"

#include "client/battle/BattleState.h"
#include "client/battle/BattleTypeResolver.h"
#include "client/battle/KrMechBattleData.h"
#include "client/battle/KrScreenBattle.h"
#include "client/battle/actions/BattleHits.h"
#include "client/battle/actions/BattleUpkeep.h"
#include "client/battle/field/BattleMechViews.h"
#include "client/battle/flow/BattleFinishMoves.h"
#include "client/battle/flow/BattleLeaving.h"
#include "client/battle/flow/BattleSetup.h"
#include "client/battle/rules/TurnRules.h"
#include "client/game/GameOptions.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/mech/view/KrMechView.h"
#include "client/screens/KrScreensManager.h"
#include "client/tutorial/KrTutorialManager.h"

namespace {
constexpr int32_t DELAY_NEW_ACTION_FRAMES_END_TURN = 40;

// After these the player's buttons slide away: always, or when the action leaves something to wait for.
constexpr std::string_view HIDING[]{"opponentQuitBattle", "hiddenBaseMissionCompleted", "timerNotice", "timerEnded", "shutDownClicked"};
constexpr std::string_view HIDING_WITH_AP[]{"teleportLocationClicked", "charge", "walkJumpClickedSub", "activateDeactivateShield",
                                            "activateDeactivateDrone", "useKit"};

bool contains(std::span<const std::string_view> reasons, std::string_view reason) {
    return std::ranges::find(reasons, reason) != reasons.end();
}
}

void BattleTurns::reset() {
    interfaceEnabled = true;
    // The frame counter needs no reset here, since endTurnSuccess zeroes it whenever it sets the
    // delay.
    skipStartNewActionEnbaleInterface = _timerNotice = _endTurnDelayHandler = false;
}

void BattleTurns::tryToStartFirstTurn() {
    const BattleSetup& setup = *battle.setup;
    const bool isReady =
        setup.screenInitiated && setup.initialMechsBuilt && !setup.activatePlayer2Entry && setup.forcePlayerJumpFramesDelay <= 0;
    // Can be called again by each thing the start waits for: until the last is done it returns,
    // and once the turn number has left 0 it does nothing more.
    if (!isReady || fight.turn != 0) return;
    const auto versus = screensM->getScreen(SCR_VS); // with which the music begins, where there is one
    if (!versus || !versus->isVisible()) battle.playLevelMusic();
    battle.activateNextBattlePhase("turn_start");
}

void BattleTurns::startNewTurn() {
    // Comes first, because everything below reads the current player and the turn number from the
    // fight.
    beginTurn(fight);
    _timerNotice = false; // it may be from a mission's last fight
    const uint32_t playerID = fight.currentPlayerID;
    const bool isOwnTurn = playerID == dataM->player1PlayerID;
    enableTopInterfaceButtons();
    // Left out while the opponent's delayed entry is still to come.
    if (!battle.setup->activatePlayer2DelayedEntry) screensM->tell(SCR_BATTLE_INTERFACE_TOP, "refreshAP", playerID);
    refreshMechsDepth();
    if (isOwnTurn) screensM->tell(SCR_BATTLE_INTERFACE_BOTTOM, "showSpecificInterfaceType", "menu");
    if (dataM->playingVSComputer()) fight.resetBattleTurnDataLocally();
    // In PvP the clock is started on every turn, after its delay timer has been reset on turn 1.
    // In PvE on the server the bar is told to disable its timer on the player's own turn, and to
    // await the next turn on the other side's.
    if (dataM->gameType == KrDataManager::GAME_TYPE_PVP) {
        if (fight.turn == 1) screensM->tell(SCR_BATTLE_INTERFACE_TOP, "stopAndResetDelayTimer");
        screensM->tell(SCR_BATTLE_INTERFACE_TOP, "activateClock", fight.turn);
    } else if (BattleTypeResolver::isPvEOnServer()) {
        screensM->tell(SCR_BATTLE_INTERFACE_TOP, isOwnTurn ? "disableTimer" : "awaitNextTurn");
    }
    battle.activateNextBattlePhase("turn_startNewAction");

    const bool isBeginner =
        dataM->playingVSComputer() && dataM->myProfile()->tutorialLevel <= KrTutorialManager::TUTORIAL_LEVEL_LONE_BATTLE2;
    if (isBeginner)
        screensM->tell(SCR_BATTLE_INTERFACE_TOP, "activateTurnOwnerMessage", isOwnTurn ? "myTurn" : "opponentTurn");
    else
        screensM->tell(SCR_BATTLE_INTERFACE_TOP, "deactivateTurnOwnerMessage");
}

void BattleTurns::endTurnSuccess(bool delayEndTurn, bool swapPlayersOnly) {
    screensM->tell(SCR_BATTLE_INTERFACE_TOP, "deactivateTurnOwnerMessage");
    _timerNotice = false;
    // Has to precede the comparison, which is about the side that plays next, not the one that has
    // just finished.
    changeSides(fight);
    if (fight.currentPlayerID == dataM->player1PlayerID) {
        battle.mechViews->activateMechTeaseAnimation();
    } else {
        hideInterface();
        battle.mechViews->deactivateMechTeaseAnimation();
        skipStartNewActionEnbaleInterface = false;
    }
    // Leaves before the delay is touched, so swapping alone neither begins a turn nor changes a
    // delay already running.
    if (swapPlayersOnly) return;
    _endTurnDelayHandler = delayEndTurn;
    _endTurnFrameCounter = 0;
    if (!delayEndTurn) startNewTurn();
}

void BattleTurns::endTurnDelayHandler() {
    const bool isFast = dataM->gameOptions->generalSpeedRatio() == GameOptions::GENERAL_SPEED_RATIO_DOUBLE;
    // The flag is tested first, so ticks are counted only while a turn is pending. The count must
    // exceed the limit: the turn begins on the 41st call at normal speed, on the 21st at double
    // speed.
    if (!_endTurnDelayHandler || ++_endTurnFrameCounter <= DELAY_NEW_ACTION_FRAMES_END_TURN / (isFast ? 2 : 1)) return;
    // Lowered before the new turn begins, so that one delay starts one turn.
    _endTurnDelayHandler = false;
    startNewTurn();
}

/// The one whose turn it is stands in front.
void BattleTurns::refreshMechsDepth() {
    // Both sides must have mech data by now, as it is read without a check; only the views may be
    // missing.
    const auto attacker = fight.getMechBattleData(fight.currentPlayerID)->mechView;
    const auto defender = fight.getMechBattleData(fight.opponentPlayerID)->mechView;
    if (!attacker || !defender) return;
    const int position = battle.holder_mechs->positionOf(attacker.get());
    // A later child is drawn in front, so they swap only if the attacker comes earlier: 0 against
    // 1 is swapped, 2 against 1 is left. A negative position, for a view not in the holder, never
    // leads to a swap.
    if (position >= 0 && position < battle.holder_mechs->positionOf(defender.get()))
        battle.holder_mechs->swapChildren(attacker.get(), defender.get());
}

void BattleTurns::enableTopInterfaceButtons() {
    const auto top = screensM->getScreen(SCR_BATTLE_INTERFACE_TOP);
    if (Node* quit = top ? top->getMember("btnQuit") : nullptr) quit->setVisible(dataM->gameType != KrDataManager::GAME_TYPE_TUTORIAL_PVE);
    screensM->tell(SCR_BATTLE_INTERFACE_TOP, "enableControls", true);
}

// Clocks.

void BattleTurns::timerNotice() {
    screensM->tell(SCR_BATTLE_INTERFACE_TOP, "clockTimerNotice");
    // Set before the step selection is cancelled, so that an enableInterface call from here on
    // cannot bring the buttons back during this turn.
    _timerNotice = true;
    if (screensM->ask<bool>(SCR_BATTLE_INTERFACE_BOTTOM, "isMoveMechToStepActive"))
        screensM->tell(SCR_BATTLE_INTERFACE_BOTTOM, "cancelMoveToStepSelectionClicked");
    disableInterface("timerNotice");
}

void BattleTurns::timerEnded() {
    disableInterface("timerEnded");
    battle.hits->setNewDataForAttacker();
}

/// Only against bots: the player's own clock runs out here. The last action may still be shown; the record knows what it leaves.
void BattleTurns::clientSideTimerEnded() {
    const bool isAgainstBot = dataM->gameType == KrDataManager::GAME_TYPE_PVP && dataM->playingVSComputer();
    if (!isAgainstBot || fight.currentPlayerID != dataM->player1PlayerID) return;
    const int32_t AP = fight.turnData.get_AP(fight.currentSide());
    // The turn is worth closing by a shutdown only if action points are left and an opposing mech
    // still stands. With 2 AP and such a mech, shutDownLocally gets 2; with 0 AP the buttons are
    // merely disabled.
    const bool goesOn = AP > 0 && isOpponentLeft();
    // Can raise the flag but never lowers it, so an earlier notice stays in force. It must be set
    // before disableInterface, which reads it.
    _timerNotice = _timerNotice || goesOn;
    disableInterface("timerEnded");
    if (goesOn) battle.upkeep->shutDownLocally(AP);
}

bool BattleTurns::isOpponentLeft() const {
    // Mechs are numbered from 1 up to and including the number per player, and their HP comes from
    // the turn record, as the AP does in clientSideTimerEnded.
    for (uint32_t mechID = 1; mechID <= dataM->battleState->zelmoraPerPlayer; ++mechID)
        if (fight.turnData.get_HP(fight.opponentSide(), mechID) > 0) return true;
    return false;
}

void BattleTurns::notMyTurn() { hideInterface(); }

// The buttons.

/// Who has won chooses nothing more but how the last mech falls.
bool BattleTurns::isTooLate() const { return battle.leaving->isDecided() && !battle.finishMoves->waitingForFinishMove; }

void BattleTurns::enableInterface() {
    // Checked here as well as in showInterface, because the bar must not be enabled either, and
    // showInterface is also callable by itself.
    if (_timerNotice || isTooLate()) return;
    screensM->tell(SCR_BATTLE_INTERFACE_BOTTOM, "enableInterface");
    showInterface();
}

void BattleTurns::showInterface() {
    if (!_timerNotice && !isTooLate()) screensM->tell(SCR_BATTLE_INTERFACE_BOTTOM, "showInterface");
}

void BattleTurns::hideInterface(bool moveOut, bool forceHide) {
    screensM->tell(SCR_BATTLE_INTERFACE_BOTTOM, "hideInterface", moveOut, forceHide);
}

void BattleTurns::disableInterface(std::string_view reason) {
    screensM->tell(SCR_BATTLE_INTERFACE_BOTTOM, "disableInterface");
    // The bar is disabled on either side's turn, but sliding away is decided here for the player's
    // own turn only; endTurnSuccess hides it when the opponent's begins.
    if (fight.currentPlayerID != dataM->player1PlayerID) return;
    // A timer notice hides the buttons whatever the reason. Otherwise "charge" hides them with 1
    // AP left but not with 0, while "shutDownClicked" does so in both cases.
    const bool isToHide =
        _timerNotice || contains(HIDING, reason) || (contains(HIDING_WITH_AP, reason) && fight.player(fight.currentPlayerID).AP > 0);
    if (isToHide) hideInterface(false, reason == "hiddenBaseMissionCompleted");
}
