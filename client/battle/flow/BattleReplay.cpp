/*
 * Steps through the recorded actions of a battle and shows each with the phase that a live battle
 * uses after its calculation. Between two actions a countdown runs, which the tick handler works
 * off before it asks for the next one. For each action the recorded figures go into the turn
 * record first, then the phase is started, which takes its outcome from there. The slot points at
 * the next action, and that same number is the index of the record made after the current one, so
 * the moment it is raised matters.
 */
#include "client/battle/flow/BattleReplay.h"

#include "client/battle/BattleState.h"
#include "client/battle/KrMechBattleData.h"
#include "client/battle/KrScreenBattle.h"
#include "client/battle/WeaponAnimations.h"
#include "client/battle/actions/BattleUpkeep.h"
#include "client/battle/field/BattleScenery.h"
#include "client/battle/flow/BattleLeaving.h"
#include "client/battle/flow/BattlePhases.h"
#include "client/battle/flow/BattleQueue.h"
#include "client/battle/flow/BattleTurns.h"
#include "client/battle/replays/KrReplayAction.h"
#include "client/battle/replays/KrReplayData.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/GameOptions.h"
#include "client/game/KrDataManager.h"
#include "client/items/KrItemData.h"
#include "client/mech/view/KrMechView.h"
#include "client/mech/view/MechShutdown.h"
#include "client/screens/KrScreenBlack.h"
#include "client/screens/KrScreensManager.h"

namespace {
constexpr int32_t COOLDOWN_AFTER_BLOW = 7; // more ticks
constexpr std::string_view QUIT = "quit", SHUT_DOWN = "shutDown", SWITCH_MECH = "switchMech",
                           NEXT_MECH = "opponentSwitchMechAfterLosingMech";

/// The phases that show actions; each reads of the parameters what it needs.
const std::map<std::string_view, std::string_view> PHASES{{"fire", "action_fireSuccess"},
                                                          {"moveMechToStep", "action_moveMechToStepSuccess"},
                                                          {"teleport", "action_teleportSuccess"},
                                                          {"charge", "action_chargeSuccess"},
                                                          {"harpoon", "action_harpoonSuccess"},
                                                          {SHUT_DOWN, "action_shutDownSuccess"},
                                                          {"useKit", "action_useKitSuccess"},
                                                          {"activateDrone", "action_activateDroneSuccess"},
                                                          {"deactivateDrone", "action_deactivateDroneSuccess"},
                                                          {"activateShield", "action_activateShieldSuccess"},
                                                          {"deactivateShield", "action_deactivateShieldSuccess"},
                                                          {SWITCH_MECH, "action_switchMechSuccess"}};

const WeaponAnimation* animationOf(const Ref<KrItemData>& item) { return item ? animationDB(item->animation) : nullptr; }
}

// The countdown starts full, so the first playReplayAction() merely arms the handler: ten ticks
// count 10 down to 0, and the eleventh plays the action.
void BattleReplay::reset() {
    _replayActionSlot = 0;
    _replayActionCooldown = REPLAY_COOLDOWN;
    _replayActionCooldownHandler = false;
}

/// The record after the last action that has one.
const KrReplayStatus& BattleReplay::statusOf(uint32_t side) const {
    // Record 0 is the state before the first action. While action 0 is carried out the slot is
    // already 1, which gives the record after it. Past the end the last record is repeated. Each
    // side needs at least one record, as at() throws on an empty list.
    const KrReplayData& replay = *dataM->battleState->battle_replayData;
    const auto& statuses = side == 1 ? replay.status1 : replay.status2;
    return statuses.at(std::min(_replayActionSlot, statuses.size() - 1));
}

// Runs only when playReplayAction() has armed it, so the countdown stands still while an action is
// being shown.
void BattleReplay::replayActionCooldownHandler() {
    if (!_replayActionCooldownHandler) return;
    if (_replayActionCooldown > 0) return void(--_replayActionCooldown);
    _replayActionCooldownHandler = false;
    playReplayAction();
}

void BattleReplay::playReplayAction() {
    if (battle.queue->isClientDisconnected()) return;
    if (_replayActionCooldown > 0) return void(_replayActionCooldownHandler = true);
    const auto& actions = dataM->battleState->battle_replayData->actions;
    // The number passed on is the winning side: 2 if side 1 has no HP left in its last record,
    // else 1.
    if (_replayActionSlot >= actions.size())
        return screensM->screenConfirmation()->displayQuestionOrNotification("replayEnded_battleOver", statusOf(1).HP <= 0 ? 2 : 1);
    // Raised before anything is read, since statusOf() has to give the record after this action.
    const Ref<KrReplayAction> action = actions[_replayActionSlot++];
    // With 5 actions the bar shows 1/4 after the first and is full at the fourth; the fifth would
    // give 5/4 and is capped. The lower bound of 1 avoids a division by zero for a single action.
    const double played = double(_replayActionSlot) / double(std::max<size_t>(1, actions.size() - 1));
    screensM->tell(SCR_BATTLE_INTERFACE_TOP, "setReplayProgress", std::min(1.0, played));
    if (action->actionName == QUIT)
        return screensM->screenConfirmation()->displayQuestionOrNotification("replayEnded_playerQuit", int32_t(action->playerNumber));

    readStatuses(*action);
    for (const uint32_t side : {1, 2}) battle.scenery->refreshMechCodeStepMarker(side);
    // Looked up after the records are read, because that may have ended the turn: the mech meant
    // is the one that acts now.
    const auto view = fight.getMechBattleData(fight.currentPlayerID)->mechView;
    if (view && view->shutDownActive && action->actionName != SHUT_DOWN) {
        // The countdown is still 0 here, so the call after the rising goes straight through and
        // takes the same action again.
        --_replayActionSlot; // it comes again when the mech has risen
        return view->shutdown->deactivateShutdown(onEnd([this] { playReplayAction(); }));
    }
    battle.turns->refreshMechsDepth();
    // Set before the action is carried out: carryOut() may call playReplayAction() directly, which
    // then has to find a countdown and wait.
    _replayActionCooldown = cooldownAfter(*action);
    // The step holds `action` by reference, so it has to run before announceAfter() returns.
    battle.phases->announceAfter([&] { carryOut(*action); }, action->specialAbilities);
}

// A shot with an item whose animation begins with "stomp" or "sword" is followed by 10 + 7 = 17
// ticks, anything else by 10.
int32_t BattleReplay::cooldownAfter(const KrReplayAction& action) const {
    if (action.actionName != "fire") return REPLAY_COOLDOWN;
    const std::string slot = KrMechStructure::getEquipmentSlotByTypeAndID(action.equipmentType, action.equipmentID);
    const auto item = fight.itemOf(fight.attacker(), slot);
    const bool isBlow = item && (item->animation.starts_with("stomp") || item->animation.starts_with("sword"));
    return REPLAY_COOLDOWN + (isBlow ? COOLDOWN_AFTER_BLOW : 0);
}

/// The turn record takes what was recorded, as if it had been calculated.
void BattleReplay::readStatuses(const KrReplayAction& action) {
    // The end of a turn is recognised by the action belonging to the other side. The side is kept
    // from before the swap, as readStatus() needs the one whose turn it was.
    const uint32_t sideOfTurn = fight.currentSide();
    const bool hasTurnEnded = action.playerNumber != sideOfTurn;
    // Comes before the swap, while the side whose turn ends is still the current one.
    if (hasTurnEnded) battle.upkeep->energyRegenerationLocallySub();
    fight.resetBattleTurnDataLocally();
    for (const uint32_t side : {1, 2}) readStatus(side, action, side == sideOfTurn);
    if (hasTurnEnded) battle.activateNextBattlePhase("turn_endTurnSuccess", {.delayEndTurn = false, .swapPlayersOnly = true});
}

void BattleReplay::readStatus(uint32_t side, const KrReplayAction& action, bool isSideOfTurn) {
    const KrReplayStatus& status = statusOf(side);
    const uint32_t playerID = side == 1 ? dataM->player1PlayerID : dataM->player2PlayerID;
    const auto shown = fight.getMechBattleData(playerID);
    KrBattleTurnData& turn = fight.turnData;
    const bool isSwitched = action.actionName == SWITCH_MECH && action.playerNumber == side;
    // Selected before the figures are looked up below, so that they are those of the mech coming
    // in. An ID without a mech leaves the selection as it was.
    if (isSwitched && fight.getMechBattleData(playerID, action.mechID)) turn.set_selectedMechID(side, action.mechID);
    MechFigures& mech = fight.mech(playerID, turn.get_selectedMechID(side));
    // On a mech's first appearance its recorded energy, bullets and rockets also serve as its
    // maximum. HP begins at the mech's own maximum instead, as the record may already contain a
    // hit: with 70 recorded of 100, the mech has 100 and the turn record 70.
    if (!std::exchange(mech.dataSetByReplay, true)) {
        mech.HP = mech.HPMax;
        mech.energy = mech.energyMax = status.energy;
        mech.bullets = mech.bulletsMax = status.bullets;
        mech.rockets = mech.rocketsMax = status.rockets;
        mech.resist1 = status.resist1;
        mech.resist2 = status.resist2;
        mech.resist3 = status.resist3;
    }
    turn.set_AP(side, status.AP);
    turn.set_step(side, status.step);
    turn.set_HP(side, status.HP);
    turn.set_heat(side, status.heat);
    turn.set_energy(side, status.energy);
    turn.set_bullets(side, status.bullets);
    turn.set_rockets(side, status.rockets);
    turn.set_shieldActive(side, status.shield);
    turn.set_resist1(side, status.resist1);
    turn.set_resist2(side, status.resist2);
    turn.set_resist3(side, status.resist3);

    // A drone that has fired for the last time comes back after its shot.
    if (isSideOfTurn && action.actionName != "deactivateDrone" && !status.drone && turn.get_droneActive(side)) {
        constexpr uint32_t TICKS = 25, CHARGING_TICKS = 53;
        const auto* animation = animationOf(fight.itemOf(*shown, KrMechStructure::DRONE));
        // At double speed the ticks are halved and rounded up: 25 become 13, and 53 become 27.
        const uint32_t ticks = animation && animation->effectType == "chargeProjectile" ? CHARGING_TICKS : TICKS;
        const bool isFast = dataM->gameOptions->generalSpeedRatio() == GameOptions::GENERAL_SPEED_RATIO_DOUBLE;
        shown->autoDeactivateDroneInXFrames(isFast ? (ticks + 1) / 2 : ticks);
    }
    // Written after the check above, which compares the record with the drone's state until now.
    turn.set_droneActive(side, status.drone);
    shown->currentStepCode = status.step;
}

// Both early returns lead to the next action without a phase. The countdown has just been filled,
// so they wait for it instead of calling each other on the spot.
void BattleReplay::carryOut(const KrReplayAction& action) {
    if (action.actionName == NEXT_MECH) return playReplayAction(); // the battle itself has brought it
    const auto phase = PHASES.find(action.actionName);
    if (phase == PHASES.end()) return playReplayAction(); // a newer server's
    // The target is the step recorded after the action, for the side that is on turn after a
    // possible swap.
    battle.activateNextBattlePhase(phase->second, {.equipmentType = action.equipmentType,
                                                   .equipmentID = action.equipmentID,
                                                   .motionType = action.motionType,
                                                   .targetStep = statusOf(fight.currentSide()).step,
                                                   .mechID = action.mechID});
}

// The battle is taken down in the callback of the black screen, not at once.
void BattleReplay::endReplay() {
    screensM->screenBlack()->activateBlackScreen({}, false, onEnd([this] { battle.leaving->cleanBattle(false); }));
}
