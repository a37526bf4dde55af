#include "client/battle/flow/BattleQueue.h"

#include "client/battle/BattleTypeResolver.h"
#include "client/battle/KrScreenBattle.h"
#include "client/battle/flow/BattleMechSwitch.h"
#include "client/battle/flow/BattleTurns.h"
#include "client/game/KrDataManager.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"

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

void BattleQueue::reset() {
    _singlePlayerActions.clear();
    _singlePlayerActionSlot = 0;
    waitingForMechToBeDestroyed = skipNextSocketCallsHandlerEnbaleInterface = _clientDisconnected = _reEnableBottomInterface = false;
}

void BattleQueue::addSinglePlayerAction(std::string_view action, int32_t value, std::string_view text) {
    _singlePlayerActions.push_back({std::string(action), value, std::string(text)});
}

bool BattleQueue::doesPendingSinglePlayerSocketCallExist() const {
    return !_clientDisconnected && _socketActionAllowed && _singlePlayerActionSlot < _singlePlayerActions.size();
}

void BattleQueue::socketCallsHandler() {
    if (_clientDisconnected) return;
    if (BattleTypeResolver::isBattleOnServer() && !waitingForMechToBeDestroyed) {
        if (_socketActionAllowed) remoteM->socketM->excecuteBattleCall();
        return;
    }
    if (!doesPendingSinglePlayerSocketCallExist()) return;
    const Action next = _singlePlayerActions[_singlePlayerActionSlot++];
    if (next.action == "switchMech")
        battle.mechSwitch->switchMechLocallySub(uint32_t(next.value));
    else if (const auto phase = CALCULATIONS.find(next.action); phase != CALCULATIONS.end())
        battle.activateNextBattlePhase(phase->second, {.equipmentType = next.text,
                                                       .equipmentID = uint32_t(next.value),
                                                       .motionType = next.text,
                                                       .targetStep = next.value,
                                                       .multiplier = next.value});
    if (fight.currentPlayerID == dataM->player1PlayerID) offerNextAction();
}

/// While this one is still shown, the player may already choose the next.
void BattleQueue::offerNextAction() {
    constexpr std::string_view CALLER = "socketCallsHandler VS computer";
    if (canPlayerGoOn()) {
        if (!std::exchange(skipNextSocketCallsHandlerEnbaleInterface, false)) battle.turns->enableInterface(CALLER);
    } else {
        battle.turns->disableInterface(CALLER);
        battle.turns->hideInterface(false, false, CALLER);
    }
}

bool BattleQueue::canPlayerGoOn() const { return fight.turnData.get_AP(1) > 0 && fight.turnData.get_HP(2) > 0; }

void BattleQueue::clientDisconnected() { _clientDisconnected = true; }
void BattleQueue::syncClientWithServer(const Value&) { unbuilt("KrScreenBattle.syncClientWithServer"); }
void BattleQueue::checkForReEnablingBottomInterface() { unbuilt("KrScreenBattle.checkForReEnablingBottomInterface"); }
