#include "client/battle/actions/BattleUpkeep.h"

#include "client/battle/BattleTypeResolver.h"
#include "client/battle/KrScreenBattle.h"
#include "client/battle/flow/BattleQueue.h"
#include "client/battle/flow/BattleTurns.h"
#include "client/battle/rules/MechFigures.h"
#include "client/battle/rules/UpkeepRules.h"
#include "client/link/KrRemoteManager.h"

// Shutting down.

void BattleUpkeep::shutDownClicked() {
    battle.turns->disableInterface("shutDownClicked");
    if (BattleTypeResolver::isBattleOnServer())
        remoteM->battle_shutDown();
    else
        shutDownLocally();
}

void BattleUpkeep::shutDownLocally(int32_t multiplier) { battle.queue->addSinglePlayerAction("shutDown", multiplier); }

void BattleUpkeep::shutDownLocallySub(int32_t multiplier) {
    calculateShutDown(fight, multiplier);
    battle.activateNextBattlePhase("action_shutDownSuccess");
}

void BattleUpkeep::shutDownSuccess() { unbuilt("KrScreenBattle.shutDownSuccess"); }

void BattleUpkeep::forceShutDownSuccess(const Value& call) {
    battle.activateNextBattlePhase("action_shutDownSuccess", PhaseParameters::of(call));
}

void BattleUpkeep::forceShutDownEndedSuccess() { shutDownEndedFinalFunctions(); }
void BattleUpkeep::forceShutDownEndedLocally() { shutDownEndedFinalFunctions(); }
void BattleUpkeep::shutDownAnimationEnded() { unbuilt("KrScreenBattle.shutDownAnimationEnded"); }

void BattleUpkeep::shutDownEndedFinalFunctions() {
    battle.queue->setSocketAllowedStatus(true, "shutDownEndedFinalFunctions");
    battle.activateNextBattlePhase("turn_actionPerformed", {.delayNewAction = true});
}

// The end of every turn.

void BattleUpkeep::energyRegenerationPhase() {
    battle.queue->setSocketAllowedStatus(true, "energyRegenerationPhase");
    if (!BattleTypeResolver::isBattleOnServer()) energyRegenerationLocally();
}

void BattleUpkeep::energyRegenerationLocally() { battle.queue->addSinglePlayerAction("energyRegeneration"); }
void BattleUpkeep::energyRegenerationLocallySub() { unbuilt("KrScreenBattle.energyRegenerationLocallySub"); }
void BattleUpkeep::energyRegenerationSuccess() { unbuilt("KrScreenBattle.energyRegenerationSuccess"); }

// The shield.

void BattleUpkeep::activateDeactivateShield() {
    battle.turns->disableInterface("activateDeactivateShield");
    const bool isOnServer = BattleTypeResolver::isBattleOnServer();
    if (fight.attacker().shieldActive)
        isOnServer ? remoteM->battle_shieldDeactivate() : deactivateShieldLocally();
    else
        isOnServer ? remoteM->battle_shieldActivate() : activateShieldLocally();
}

void BattleUpkeep::activateShieldLocally() { battle.queue->addSinglePlayerAction("activateShield"); }
void BattleUpkeep::deactivateShieldLocally() { battle.queue->addSinglePlayerAction("deactivateShield"); }

void BattleUpkeep::activateShieldLocallySub() {
    calculateShield(fight, true);
    activateShieldSuccess();
}

void BattleUpkeep::deactivateShieldLocallySub() {
    calculateShield(fight, false);
    deactivateShieldSuccess();
}

void BattleUpkeep::activateShieldSuccess() { unbuilt("KrScreenBattle.activateShieldSuccess"); }
void BattleUpkeep::deactivateShieldSuccess() { unbuilt("KrScreenBattle.deactivateShieldSuccess"); }
void BattleUpkeep::showShield(KrMechBattleData&) { unbuilt("KrScreenBattle.checkForShieldAutoActivation"); }

// The drone.

void BattleUpkeep::activateDeactivateDrone() {
    battle.turns->disableInterface("activateDeactivateDrone");
    const bool isOnServer = BattleTypeResolver::isBattleOnServer();
    if (fight.attacker().droneActive)
        isOnServer ? remoteM->battle_droneDeactivate() : deactivateDroneLocally();
    else
        isOnServer ? remoteM->battle_droneActivate() : activateDroneLocally();
}

void BattleUpkeep::activateDroneLocally() { battle.queue->addSinglePlayerAction("activateDrone"); }
void BattleUpkeep::deactivateDroneLocally() { battle.queue->addSinglePlayerAction("deactivateDrone"); }

void BattleUpkeep::activateDroneLocallySub() {
    calculateDrone(fight, true);
    activateDroneSuccess();
}

void BattleUpkeep::deactivateDroneLocallySub() {
    calculateDrone(fight, false);
    battle.activateNextBattlePhase("action_deactivateDroneSuccess");
}

void BattleUpkeep::activateDroneSuccess() { unbuilt("KrScreenBattle.activateDroneSuccess"); }
void BattleUpkeep::deactivateDroneSuccess() { unbuilt("KrScreenBattle.deactivateDroneSuccess"); }

// Kits.

void BattleUpkeep::useKit(uint32_t kitNumber) {
    battle.turns->disableInterface("useKit");
    if (BattleTypeResolver::isBattleOnServer())
        remoteM->battle_useKit(kitNumber);
    else
        useKitLocally(kitNumber);
}

void BattleUpkeep::useKitLocally(uint32_t kitNumber) { battle.queue->addSinglePlayerAction("useKit", kitNumber); }

void BattleUpkeep::useKitLocallySub(uint32_t kitNumber) {
    calculateKit(fight, kitNumber);
    battle.activateNextBattlePhase("action_useKitSuccess", {.equipmentID = kitNumber});
}

void BattleUpkeep::useKitSuccess(uint32_t) { unbuilt("KrScreenBattle.useKitSuccess"); }
