/*
 * Drives a battle as a chain of named phases: a name is looked up in a table and its step called,
 * which often activates the next phase itself. After an action the chain may pause for some ticks,
 * then it decides whether the battle ends, a new mech comes, the turn ends or another action
 * follows. Before an action it deals with replays, overheating and a mech that has to rise, and
 * then gives control to the player, the autopilot or the computer. The queue's socket gate is shut
 * during pauses and opened again by whatever ends them.
 */
#include "client/battle/flow/BattlePhases.h"

#include "client/battle/BattleState.h"
#include "client/battle/BattleTypeResolver.h"
#include "client/battle/KrBattleManager.h"
#include "client/battle/KrComputerManager.h"
#include "client/battle/KrMechBattleData.h"
#include "client/battle/KrMechSpecialAbilitiesResolver.h"
#include "client/battle/KrScreenBattle.h"
#include "client/battle/actions/BattleMovement.h"
#include "client/battle/actions/BattleShots.h"
#include "client/battle/actions/BattleSpecials.h"
#include "client/battle/actions/BattleUpkeep.h"
#include "client/battle/flow/BattleEnd.h"
#include "client/battle/flow/BattleLeaving.h"
#include "client/battle/flow/BattleMechSwitch.h"
#include "client/battle/flow/BattleQueue.h"
#include "client/battle/flow/BattleReplay.h"
#include "client/battle/flow/BattleSetup.h"
#include "client/battle/flow/BattleTurns.h"
#include "client/battle/replays/KrReplayAction.h"
#include "client/battle/rules/TurnRules.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/game/GameOptions.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/mech/view/MechShutdown.h"
#include "client/missions/MissionNotes.h"
#include "client/screens/KrScreensManager.h"
#include "client/upgrade/KrMechBoostRecommender.h"

namespace {
using Battle = KrScreenBattle;
using With = const PhaseParameters&;
using Step = void (*)(Battle& battle, With with);

// Each entry takes from the shared parameters only what its step needs. The names are plain text
// matched letter by letter, so one renamed here has to be renamed wherever it is activated.
const std::map<std::string_view, Step> STEPS{
    {"initiate_screenVSStartedClosing", [](Battle& battle, With) { battle.setup->screenVSStartedClosing(); }},
    {"initiate_startNewBattle", [](Battle& battle, With) { battle.setup->startNewBattleSuccess(); }},
    {"initiate_player2Entry", [](Battle& battle, With) { battle.setup->createPlayer2Entry(); }},
    {"sync_syncClientWithServer", [](Battle& battle, With with) { battle.queue->syncClientWithServer(with.syncData); }},

    {"turn_start", [](Battle& battle, With) { battle.turns->startNewTurn(); }},
    {"turn_startNewAction", [](Battle& battle, With) { battle.phases->startNewAction(); }},
    {"turn_startNewActionSub", [](Battle& battle, With) { battle.phases->startNewActionSub(); }},
    {"turn_actionPerformed", [](Battle& battle, With with) { battle.phases->actionPerformed(with.delayNewAction); }},
    {"turn_actionPerformedSub", [](Battle& battle, With) { battle.phases->actionPerformedSub(); }},
    {"turn_actionPerformedSubEnding", [](Battle& battle, With) { battle.phases->actionPerformedSubEnding(); }},
    {"turn_endTurnSuccess", [](Battle& battle, With with) { battle.turns->endTurnSuccess(with.delayEndTurn, with.swapPlayersOnly); }},

    {"action_moveMechToStepLocallySub",
     [](Battle& battle, With with) { battle.movement->moveMechToStepLocallySub(with.motionType, with.targetStep); }},
    {"action_moveMechToStepSuccess",
     [](Battle& battle, With with) { battle.movement->moveMechToStepSuccess(with.motionType, with.targetStep); }},
    {"action_fireLocallySub", [](Battle& battle, With with) { battle.shots->fireLocallySub(with.equipmentType, with.equipmentID); }},
    {"action_fireSuccess",
     [](Battle& battle, With with) {
         // Only side 2 can be a vehicle. A shot with the leg as its equipment is then shown as a
         // crash, anything else as an ordinary shot.
         const bool isVehicle = battle.fight.currentSide() == 2 && KrDataManager::gi()->battleState->isEnemyVehicle();
         if (isVehicle && with.equipmentType == KrMechStructure::LEG)
             battle.specials->crashSuccess();
         else
             battle.shots->fireSuccess(with.equipmentType, with.equipmentID);
     }},
    {"action_switchMechSuccess", [](Battle& battle, With with) { battle.mechSwitch->switchMechSuccess(with.mechID); }},
    {"action_activateDroneLocallySub", [](Battle& battle, With) { battle.upkeep->activateDroneLocallySub(); }},
    {"action_activateDroneSuccess", [](Battle& battle, With) { battle.upkeep->activateDroneSuccess(); }},
    {"action_deactivateDroneLocallySub", [](Battle& battle, With) { battle.upkeep->deactivateDroneLocallySub(); }},
    {"action_deactivateDroneSuccess", [](Battle& battle, With) { battle.upkeep->deactivateDroneSuccess(); }},
    {"action_activateShieldLocallySub", [](Battle& battle, With) { battle.upkeep->activateShieldLocallySub(); }},
    {"action_activateShieldSuccess", [](Battle& battle, With) { battle.upkeep->activateShieldSuccess(); }},
    {"action_deactivateShieldLocallySub", [](Battle& battle, With) { battle.upkeep->deactivateShieldLocallySub(); }},
    {"action_deactivateShieldSuccess", [](Battle& battle, With) { battle.upkeep->deactivateShieldSuccess(); }},
    {"action_crashLocallySub", [](Battle& battle, With) { battle.specials->crashLocallySub(); }},
    {"action_chargeLocallySub", [](Battle& battle, With) { battle.specials->chargeLocallySub(); }},
    {"action_chargeSuccess", [](Battle& battle, With) { battle.specials->chargeSuccess(); }},
    {"action_harpoonLocallySub", [](Battle& battle, With) { battle.specials->harpoonLocallySub(); }},
    {"action_harpoonSuccess", [](Battle& battle, With) { battle.specials->harpoonSuccess(); }},
    {"action_teleportLocallySub", [](Battle& battle, With with) { battle.specials->teleportLocallySub(with.targetStep); }},
    {"action_teleportSuccess", [](Battle& battle, With with) { battle.specials->teleportSuccess(with.targetStep); }},
    {"action_teleportSuccessSub", [](Battle& battle, With with) { battle.specials->teleportSuccessSub(with.targetStep); }},
    {"action_useKitLocallySub", [](Battle& battle, With with) { battle.upkeep->useKitLocallySub(with.equipmentID); }},
    {"action_useKitSuccess", [](Battle& battle, With with) { battle.upkeep->useKitSuccess(with.equipmentID); }},
    {"action_shutDownLocallySub", [](Battle& battle, With with) { battle.upkeep->shutDownLocallySub(with.multiplier); }},
    {"action_shutDownSuccess", [](Battle& battle, With) { battle.upkeep->shutDownSuccess(); }},
    {"action_energyRegenerationPhase", [](Battle& battle, With) { battle.upkeep->energyRegenerationPhase(); }},
    {"action_energyRegenerationLocallySub", [](Battle& battle, With) { battle.upkeep->energyRegenerationLocallySub(); }},
    {"action_energyRegenerationSuccess", [](Battle& battle, With) { battle.upkeep->energyRegenerationSuccess(); }},

    {"endBattle_quit", [](Battle& battle, With) { battle.leaving->tryToQuitBattle(); }},
    {"endBattle_quitBattleVSComputerConfirmed", [](Battle& battle, With) { battle.leaving->quitBattleVSComputerConfirmed(); }},
    {"endBattle_quitBattleVSPlayerConfirmed", [](Battle& battle, With) { battle.leaving->quitBattleVSPlayerConfirmed(); }},
};

/// Ticks between an action and the next.
constexpr int32_t DELAY_NEW_ACTION_FRAMES_DEFAULT = 10, DELAY_NEW_ACTION_FRAMES_DRONE_ACTIVATED = 40, DELAY_NEW_ACTION_FRAMES_FIRE = 35;

/// In these the battle waits for the player's finger.
constexpr std::string_view WAITING_FOR_PLAYER[]{"initiate_player2Entry", "turn_startNewAction", "turn_startNewActionSub",
                                                "turn_actionPerformed", "endBattle_quit"};
constexpr uint32_t WHITE = 0xFFFFFF;
}

// Lowering _isDelaying keeps a pause left from the last battle from activating a phase in the next
// one.
void BattlePhases::reset() {
    lastAction = "none";
    forceShutDown = _willAnnounce = _isDelaying = _opensGateWhenRisen = false;
}

// The name is stored even when the table has no step for it; then nothing else happens. Steps may
// activate further phases before they return, so afterwards _battlePhase can hold the name of a
// later one.
void BattlePhases::activateNextBattlePhase(std::string_view phase, const PhaseParameters& parameters) {
    _battlePhase = phase;
    const PhaseParameters with = parameters; // the caller's may go meanwhile
    const auto step = STEPS.find(phase);
    announceAfter(
        [&] {
            if (step != STEPS.end()) step->second(battle, with);
        },
        with.specialAbilities);
}

// Runs the step first and shows the text afterwards, for the first ability in the list only.
// _willAnnounce is up for the whole step, including phases nested in it.
void BattlePhases::announceAfter(const std::function<void()>& step, const std::vector<std::string>& specialAbilities) {
    const std::string text = specialAbilities.empty() ? "" : KrMechSpecialAbilitiesResolver::getAnnouncement(specialAbilities.front());
    // Leaves _willAnnounce untouched: a phase without abilities, nested in one that has them,
    // would otherwise lower the flag before the outer step is over.
    if (text.empty()) return step(); // which may be part of another
    _willAnnounce = true;
    step();
    _willAnnounce = false;
    screensM->tell(SCR_BATTLE_INTERFACE_TOP, "showAnnouncerText", text, WHITE);
}

// After an action.

void BattlePhases::actionPerformed(bool delayNewAction) {
    if (fight.player(fight.currentPlayerID).AP == 0) screensM->tell(SCR_BATTLE_INTERFACE_TOP, "disableTimer");
    // Without a delay the chain goes on within this same call; otherwise delayNewActionHandler
    // takes it up again.
    if (!delayNewAction) return battle.activateNextBattlePhase("turn_actionPerformedSub");
    // Shut for the length of the pause; the handler that ends the pause opens it.
    battle.queue->setSocketAllowedStatus(false);
    _delayTicks = 0;
    _isDelaying = true;
}

int32_t BattlePhases::delayAfterAction() const {
    int32_t delay = DELAY_NEW_ACTION_FRAMES_DEFAULT;
    // The long wait is for shots after which the fight goes on. A shot that decides the battle
    // keeps the default of 10.
    if (lastAction == "fireWeapon" && fight.getPlayerLostID() == 0) delay = DELAY_NEW_ACTION_FRAMES_FIRE;
    if (lastAction == "activateDrone") delay = DELAY_NEW_ACTION_FRAMES_DRONE_ACTIVATED;
    // Halves and rounds up at double speed: 35 becomes 18, 10 becomes 5 and 40 becomes 20.
    return dataM->gameOptions->generalSpeedRatio() == GameOptions::GENERAL_SPEED_RATIO_DOUBLE ? (delay + 1) / 2 : delay;
}

void BattlePhases::delayNewActionHandler() {
    // With a delay of 10 the eleventh call goes on. The delay is worked out anew at each call, so
    // a change of speed also counts for a pause that is already running.
    if (!_isDelaying || ++_delayTicks <= delayAfterAction()) return;
    battle.queue->setSocketAllowedStatus(true);
    // Has to be lowered before the phase is activated, since that may lead to another action with
    // a pause of its own.
    _isDelaying = false;
    battle.activateNextBattlePhase("turn_actionPerformedSub");
}

// Three ways lead on. A loser's ID other than 0 ends the battle, won if it is not player 1's. A
// defender with HP left leads to the end of the action. Otherwise the defender's mech is gone but
// its player has not lost, so the next one comes.
void BattlePhases::actionPerformedSub() {
    const uint32_t lostID = fight.getPlayerLostID();
    if (lostID) return endBattle(lostID != dataM->player1PlayerID);
    if (fight.defender().HP > 0) return battle.activateNextBattlePhase("turn_actionPerformedSubEnding");
    bringNextMech();
}

void BattlePhases::endBattle(bool isWon) {
    // The player may have quit while the action was still running; such a battle is not ended a
    // second time.
    if (battle.leaving->hasLeft()) return;
    const bool isMission = dataM->battleState->battleType == KrSinglePlayerManager::BATTLE_TYPE_MISSION;
    // Reset in every case and filled only after a won mission, so that a loss does not carry the
    // figures of an earlier win.
    battle.end->resetBattleEndedPlayerMechStats();
    if (isMission) {
        dataM->missionNotes->mission_battleEnded = true;
        dataM->missionNotes->mission_battleEnded_playerWon = isWon;
        if (isWon) battle.end->updateBattleEndedPlayerMechStats();
    }
    if (!isWon && dataM->gameType == KrDataManager::GAME_TYPE_PVP && !dataM->battleState->battle_inBattleInvitation)
        dataM->mechBoostRecommender->allowNextRecommendationByClient();
    // Set before battleIsOver is called, so that the result is there when the battle closes.
    battle.end->battleResult = isWon ? BattleState::BATTLE_RESULT_WIN : BattleState::BATTLE_RESULT_LOSS;
    battle.end->battleIsOver();
}

/// In the place of the opponent's, which is destroyed. Against other players the server has chosen it, but not where a bot plays for one.
void BattlePhases::bringNextMech() {
    // Has to happen while the destroyed mech is still the selected one, because spawnMech changes
    // the selection.
    fight.getMechBattleData(fight.opponentPlayerID)->removeMe();
    const uint32_t side = fight.opponentSide();
    if (dataM->gameType != KrDataManager::GAME_TYPE_PVP || dataM->playingVSComputer())
        fight.turnData.set_selectedMechID(side, fight.getNextMechID(fight.opponentPlayerID));
    // Whoever chose the mech, its ID is read from the turn data. The countdown in spawnMech then
    // activates turn_actionPerformedSubEnding, the phase that would have followed at once had the
    // defender survived.
    battle.mechSwitch->spawnMech(fight.opponentPlayerID, fight.turnData.get_selectedMechID(side));
    // The badge goes to the side whose turn it is, the one that has destroyed the mech.
    screensM->tell(SCR_BATTLE_INTERFACE_TOP, "activateDestroyMechBadge", fight.currentSide());
}

// The order matters: another action in the same turn comes first, then a replay takes its next
// step from its own record, then the turn ends by way of the energy phase. What is left is a drone
// that still has to fire.
void BattlePhases::actionPerformedSubEnding() {
    const AfterAction next = getAfterAction(fight);
    if (next == AfterAction::NextAction) return battle.activateNextBattlePhase("turn_startNewAction");
    if (BattleTypeResolver::isReplay()) return battle.replay->playReplayAction();
    if (next == AfterAction::EndOfTurn) return battle.activateNextBattlePhase("action_energyRegenerationPhase");
    if (dataM->playingVSComputer()) {
        battle.queue->setSocketAllowedStatus(true);
        // Marked as fired before the shot is given, so that the mark already stands when the chain
        // comes back here after it.
        fight.attacker().droneFired = true;
        battle.shots->fireLocally(KrMechStructure::DRONE, 0);
    } else if (fight.currentPlayerID == dataM->player2PlayerID) {
        screensM->tell(SCR_DEBUGGER, "addTrace", "### Waiting opponent's drone to fire");
    }
}

// Before an action.

void BattlePhases::startNewAction() {
    battle.queue->setSocketAllowedStatus(true);
    if (BattleTypeResolver::isReplay()) return battle.replay->playReplayAction();
    // Zero means that nothing is forced and the action may begin.
    if (const int32_t AP = getForcedShutDownAP(fight)) return shutDownOverheated(AP);
    const auto view = fight.getMechBattleData(fight.currentPlayerID)->mechView;
    if (!view || !view->shutDownActive) return battle.activateNextBattlePhase("turn_startNewActionSub");
    // A mech that is still shown as shut down has to rise first. The gate stays shut during that
    // animation, and _opensGateWhenRisen tells startNewActionSub to open it. The callback calls
    // that method directly, so _battlePhase remains turn_startNewAction, which also counts as
    // waiting for the player.
    battle.queue->setSocketAllowedStatus(false);
    _opensGateWhenRisen = true;
    view->shutdown->deactivateShutdown(onEnd([this] { startNewActionSub(); }));
}

void BattlePhases::shutDownOverheated(int32_t AP) {
    const bool isForAll = AP > 1;
    // A server battle only leaves a trace here and waits: the shutdown itself has to come from the
    // server.
    if (BattleTypeResolver::isBattleOnServer())
        return screensM->tell(SCR_DEBUGGER, "addTrace", "### waiting for force shutdown for " + std::to_string(AP) + " AP");
    if (isForAll) {
        forceShutDown = true;
        MechFigures& mech = fight.attacker();
        // An active drone counts as having fired, so the forced shutdown does not leave its shot
        // outstanding. An inactive one keeps the mark it had.
        mech.droneFired = mech.droneFired || mech.droneActive;
    }
    battle.upkeep->shutDownLocally(AP);
    // The alert is for the player's own mech, and only when more than one AP goes into the
    // shutdown.
    if (!isForAll || fight.currentPlayerID != dataM->player1PlayerID) return;
    screensM->tell(SCR_BATTLE_INTERFACE_BOTTOM, "setShuttingDownAlertCountdownToMax");
    screensM->tell(SCR_BATTLE_INTERFACE_BOTTOM, "activateActionErrorMessage", "shuttingDown");
}

void BattlePhases::startNewActionSub() {
    // Opens the gate only if startNewAction shut it for the rising mech; the flag is used up by
    // this.
    if (std::exchange(_opensGateWhenRisen, false)) battle.queue->setSocketAllowedStatus(true);
    if (fight.currentPlayerID != dataM->player1PlayerID) {
        // The computer plays for anyone but player 1, unless the battle is on the server and the
        // turn belongs to the online opponent, whose actions come from there.
        const bool isPlayedByServer = BattleTypeResolver::isBattleOnServer() && fight.currentPlayerID == KrDataManager::ONLINE_OPPONENT_ID;
        if (!isPlayedByServer) battle.computerM->executeTurn(fight.currentPlayerID);
        return battle.turns->hideInterface();
    }
    const bool isToJump = forcePlayerJumpToStep > -1;
    // The exchange stands first so that the request to skip is used up even when a jump is due;
    // behind the other test it would survive and leave the interface locked at a later action.
    if (!std::exchange(battle.turns->skipStartNewActionEnbaleInterface, false) && !isToJump) battle.turns->enableInterface();
    // A jump goes before the autopilot, which also holds back while a local action is still
    // pending.
    if (isToJump)
        jumpIntoPlace();
    else if (dataM->gameOptions->userAutopilot && !battle.queue->doesPendingSinglePlayerSocketCallExist())
        battle.computerM->executeTurn(dataM->player1PlayerID);
}

/// To where the next fight of a mission begins. It costs an AP that the player gets for it; the report begins afterwards.
void BattlePhases::jumpIntoPlace() {
    constexpr uint32_t SIDE = 1;
    KrPlayerData& player = fight.player(dataM->player1PlayerID);
    MechFigures& mech = fight.attacker();
    const bool isDroneActive = mech.droneActive;
    // The jump takes one of these: 2 leaves 1 to play with, while with an active drone 1 leaves 0.
    player.AP = isDroneActive ? 1 : 2;
    fight.turnData.set_AP(SIDE, player.AP);
    // The step is set back to -1 before the call begins, so that it cannot cause a second jump if
    // the move leads back to startNewActionSub.
    battle.movement->moveMechToStepLocallySub(KrBattleManager::MOTION_TYPE_JUMP, std::exchange(forcePlayerJumpToStep, -1));
    player.AP = fight.turnData.get_AP(SIDE);

    // The drone is switched off while the turn data is reset and the report begins, then switched
    // on again and recorded as the first action. A replay thus starts without the drone and sees
    // it activated, instead of finding it already there.
    mech.droneActive = false;
    fight.resetBattleTurnDataLocally();
    fight.report.initialize(fight);
    if (!isDroneActive) return;
    mech.droneActive = true;
    fight.turnData.set_droneActive(SIDE, true);
    fight.report.addBattleReportReplayAction(fight, KrReplayAction::createSimpleAction(KrBattleManager::ACTION_ACTIVATE_DRONE));
}

// From outside.

void BattlePhases::autopilotSwitchedOn() {
    // A step selection left open is cancelled before anything is asked, even if the autopilot does
    // not take over now.
    screensM->tell(SCR_BATTLE_INTERFACE_BOTTOM, "cancelMoveToStepSelectionClicked");
    const bool isEnabled = screensM->ask<bool>(SCR_BATTLE_INTERFACE_BOTTOM, "isEnabled");
    const bool isWaiting = std::ranges::find(WAITING_FOR_PLAYER, _battlePhase) != std::end(WAITING_FOR_PLAYER);
    // If one of these fails, nothing is lost: startNewActionSub looks at the autopilot option
    // again at the player's next action.
    if (!isEnabled || !isWaiting || fight.currentPlayerID != dataM->player1PlayerID) return;
    battle.turns->disableInterface("autopilotSwitchedOn"); // whoever takes over again waits for this action
    battle.computerM->executeTurn(dataM->player1PlayerID);
}

// Takes up the chain as if an action had just been performed, so that the end of the battle, the
// next mech and the next action are all decided from the fight as it stands. With the autopilot
// on, the computer is told of the refusal first, before it can be asked for another action.
void BattlePhases::releaseFromError() {
    if (dataM->gameOptions->userAutopilot) battle.computerM->refuse();
    battle.activateNextBattlePhase("turn_actionPerformed");
}
