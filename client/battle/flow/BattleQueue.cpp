/*
 * Takes the waiting work of a battle one piece a tick: either a call from the server, or the next
 * entry of a list that the client fills itself. Local entries carry the turn they were chosen in
 * and are dropped once that turn, the fight or the action points are gone; the others become
 * calculation phases. Both sources stand behind the same gate, `_socketActionAllowed`, which is
 * set from outside. The server's figures come in by another way: they are checked, written into
 * the turn record, and may leave a note that the bottom bar has to come back after the call.
 */
#include "client/battle/flow/BattleQueue.h"

#include "client/battle/BattleCalls.h"
#include "client/battle/BattleState.h"
#include "client/battle/BattleTypeResolver.h"
#include "client/battle/KrScreenBattle.h"
#include "client/battle/flow/BattleLeaving.h"
#include "client/battle/flow/BattleMechSwitch.h"
#include "client/battle/flow/BattleTurns.h"
#include "client/battle/rules/MechFigures.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/mech/KrMechStructure.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/TouchDispatch.h"
#include "client/utils/OvLogger.h"

namespace {
/// The phases that calculate actions; each reads of the parameters what it needs.
const std::map<std::string_view, std::string_view> CALCULATIONS{{"shutDown", "action_shutDownLocallySub"},
                                                                {"energyRegeneration", "action_energyRegenerationLocallySub"},
                                                                {"deactivateShield", "action_deactivateShieldLocallySub"},
                                                                {"activateShield", "action_activateShieldLocallySub"},
                                                                {"deactivateDrone", "action_deactivateDroneLocallySub"},
                                                                {"activateDrone", "action_activateDroneLocallySub"},
                                                                {"useKit", "action_useKitLocallySub"},
                                                                {"fireSuccess", "action_fireLocallySub"},
                                                                {"moveMechToStep", "action_moveMechToStepLocallySub"},
                                                                {"teleport", "action_teleportLocallySub"},
                                                                {"charge", "action_chargeLocallySub"},
                                                                {"crash", "action_crashLocallySub"},
                                                                {"harpoon", "action_harpoonLocallySub"}};
}

// The gate is not touched here, so whoever starts a battle has to set it.
void BattleQueue::reset() {
    _singlePlayerActions.clear();
    _singlePlayerActionSlot = 0;
    waitingForMechToBeDestroyed = skipNextSocketCallsHandlerEnbaleInterface = _clientDisconnected = _reEnableBottomInterface = false;
}

// Entries stay in the vector after they have run; the slot marks how far the list has been worked
// off, and reset() empties both. The turn number lets isStillPossible() drop an entry that has
// outlived its turn.
void BattleQueue::addSinglePlayerAction(std::string_view action, int32_t value, std::string_view text) {
    _singlePlayerActions.push_back({std::string(action), value, std::string(text), fight.turn});
}

/// Something else may have ended the turn meanwhile, or spent its last point: whoever comes next would do what was meant for this one.
bool BattleQueue::isStillPossible(const Action& action) const {
    // These two need no point: with AP at 0 in the right turn, a drone's shot still passes while a
    // move is dropped.
    const bool isFree = action.action == "energyRegeneration" || (action.action == "fireSuccess" && action.text == KrMechStructure::DRONE);
    // A next mech ID of 0 on either side counts as the end of the fight, and then even the free
    // actions are dropped.
    const bool isOver = fight.getNextMechID(fight.currentPlayerID) == 0 || fight.getNextMechID(fight.opponentPlayerID) == 0;
    return action.turn == fight.turn && !isOver && (isFree || fight.player(fight.currentPlayerID).AP > 0);
}

bool BattleQueue::doesPendingSinglePlayerSocketCallExist() const {
    return !_clientDisconnected && _socketActionAllowed && _singlePlayerActionSlot < _singlePlayerActions.size();
}

// In a battle on the server the local list is normally passed by. While
// `waitingForMechToBeDestroyed` is set, the server's branch is skipped instead: its calls stay
// where they are, and local entries can run meanwhile.
void BattleQueue::socketCallsHandler() {
    if (_clientDisconnected) return;
    if (BattleTypeResolver::isBattleOnServer() && !waitingForMechToBeDestroyed) {
        if (_socketActionAllowed) remoteM->socketM->battleCalls->excecuteBattleCall();
        return;
    }
    if (!doesPendingSinglePlayerSocketCallExist() || battle.leaving->hasLeft()) return;
    // The slot moves on before the check, so an entry that is no longer possible is used up, not
    // tried again. It is copied because the phase below may append to the vector, which can move
    // its elements.
    const Action next = _singlePlayerActions[_singlePlayerActionSlot++];
    if (!isStillPossible(next)) return;
    // Value and text are handed over under several names, as the phases read different ones:
    // "moveMechToStep" with value 7 sets targetStep to 7, but equipmentID and multiplier as well.
    // A name found in neither branch starts nothing and is still used up.
    if (next.action == "switchMech")
        battle.mechSwitch->switchMechLocallySub(uint32_t(next.value));
    else if (const auto phase = CALCULATIONS.find(next.action); phase != CALCULATIONS.end())
        battle.activateNextBattlePhase(phase->second, {.equipmentType = next.text,
                                                       .equipmentID = uint32_t(next.value),
                                                       .motionType = next.text,
                                                       .targetStep = next.value,
                                                       .multiplier = next.value});
    // Asked after the action has run, because a phase may have changed whose turn it is.
    if (fight.currentPlayerID == dataM->player1PlayerID) offerNextAction();
}

/// While this one is still shown, the player may already choose the next.
void BattleQueue::offerNextAction() {
    // The flag holds back a single offer and is cleared by it. If the player can't go on, it stays
    // set for a later one.
    if (canPlayerGoOn()) {
        if (!std::exchange(skipNextSocketCallsHandlerEnbaleInterface, false)) battle.turns->enableInterface();
    } else {
        battle.turns->disableInterface("socketCallsHandler VS computer");
        battle.turns->hideInterface();
    }
}

// Asks the turn record, which is ahead of what the field still shows: side 1 needs a point left,
// and side 2 some HP.
bool BattleQueue::canPlayerGoOn() const { return fight.turnData.get_AP(1) > 0 && fight.turnData.get_HP(2) > 0; }

void BattleQueue::clientDisconnected() { _clientDisconnected = true; }

// The server's state.

void BattleQueue::syncClientWithServer(const Value& syncData) {
    // Both states are checked before either is written, so a message with one bad half changes
    // nothing.
    const uint32_t sides[]{dataM->player1PlayerID, dataM->player2PlayerID};
    for (const uint32_t playerID : sides) {
        if (!isStateOfSide(stateOf(playerID, syncData))) return OvLogger::log("The server's battle call has no state that can be taken");
    }
    // The record is refilled first, so that what syncSide() doesn't write has a value too.
    fight.resetBattleTurnDataLocally();
    for (const uint32_t playerID : sides) syncSide(playerID, stateOf(playerID, syncData));
    _reEnableBottomInterface = fight.currentPlayerID == dataM->player1PlayerID && canPlayerGoOn();
}

/// The server counts the sides in its own way.
const Value& BattleQueue::stateOf(uint32_t playerID, const Value& syncData) const {
    // If the user is number 2 on the server, the user's state is under "player2" and the
    // opponent's under "player1"; if number 1, the other way round.
    const uint32_t own = fight.player(dataM->player1PlayerID).battlePlayerID;
    const bool isFirst = (playerID == dataM->player1PlayerID) == (own == 1);
    return syncData[isFirst ? "player1" : "player2"];
}

/// Everything else depends on these numbers.
bool BattleQueue::isStateOfSide(const Value& state) const {
    // Mechs count from 1 and steps from 0: with 3 mechs a side and 10 steps, mechID may be 1 to 3
    // and the step 0 to 9.
    const int32_t step = state["currentStep"].toInt();
    const uint32_t mechID = state["mechID"].toUint();
    return (state["mechs"].isObject() || state["mechs"].isList()) && mechID >= 1 && mechID <= dataM->battleState->zelmoraPerPlayer &&
           step >= 0 && step < dataM->battleState->battleData.map.stepsTotal;
}

void BattleQueue::syncSide(uint32_t playerID, const Value& state) {
    KrBattleTurnData& turnData = fight.turnData;
    const uint32_t side = Fight::sideOf(playerID);
    for (uint32_t mechID = 1; mechID <= dataM->battleState->zelmoraPerPlayer; ++mechID) {
        // The server keys the mechs by their number as text, beginning with "1". Those in reserve
        // are written too, not just the one on the field.
        const Value& mech = state["mechs"][std::to_string(mechID)];
        turnData.set_HP(side, mech["HP"].toReal(0), mechID);
        turnData.set_energy(side, mech["energy"].toReal(0), mechID);
        turnData.set_heat(side, mech["heat"].toReal(0), mechID);
        turnData.set_bullets(side, mech["bullets"].toReal(0), mechID);
        turnData.set_rockets(side, mech["rockets"].toReal(0), mechID);
        turnData.set_shieldActive(side, mech["shieldActive"].toInt() == 1, mechID);
        turnData.set_droneActive(side, mech["droneActive"].toInt() == 1, mechID);
        turnData.set_droneFired(side, mech["droneFired"].toInt() == 1, mechID);
        turnData.set_resist1(side, mech["resist1"].toReal(0), mechID);
        turnData.set_resist2(side, mech["resist2"].toReal(0), mechID);
        turnData.set_resist3(side, mech["resist3"].toReal(0), mechID);
    }
    // The step was range-checked as the server counts it and is converted here, once. Record and
    // mech both get the result, so they agree on where it stands.
    const int32_t step = dataM->battleState->getClientInvertedStep(state["currentStep"].toInt());
    turnData.set_step(side, step);
    fight.mech(playerID).currentStepCode = step;
    turnData.set_AP(side, state["AP"].toReal(0));
    turnData.set_selectedMechID(side, state["mechID"].toUint());
    // Only the record's selection was changed above, so the player still has the old one. If that
    // is mech 1 and the server names mech 2, the server's next call is held until the flag is
    // cleared.
    if (playerID != fight.currentPlayerID && state["mechID"].toUint() != fight.player(playerID).selectedMechID)
        waitingForMechToBeDestroyed = true; // the next one is known before the last one has fallen
}

// The note is taken down even if the battle is decided, so it can't open the bar at a later call.
void BattleQueue::checkForReEnablingBottomInterface() {
    if (!std::exchange(_reEnableBottomInterface, false) || battle.leaving->isDecided()) return;
    battle.turns->interfaceEnabled = true;
    screensM->tell(SCR_BATTLE_INTERFACE_BOTTOM, "showInterface");
    screensM->tell(SCR_BATTLE_INTERFACE_BOTTOM, "enableInterface");
    screensM->touchDispatch->ignoreSecondTap(TouchDispatch::FRAMES_TO_NEXT_ACTION); // it was meant for the action that has been on its way
    battle.turns->skipStartNewActionEnbaleInterface = true;
}
