#include "client/battle/actions/BattleSpecials.h"

#include "client/battle/BattleState.h"
#include "client/battle/BattleTypeResolver.h"
#include "client/battle/KrScreenBattle.h"
#include "client/battle/flow/BattleQueue.h"
#include "client/battle/flow/BattleTurns.h"
#include "client/battle/rules/MovementRules.h"
#include "client/game/KrDataManager.h"
#include "client/link/KrRemoteManager.h"

// Teleport.

void BattleSpecials::teleportLocationClicked(int32_t targetStep) {
    const int32_t step = dataM->battleState->getClientInvertedStep(targetStep);
    battle.turns->disableInterface("teleportLocationClicked");
    if (dataM->playingVSComputer()) battle.queue->skipNextSocketCallsHandlerEnbaleInterface = true;
    if (BattleTypeResolver::isBattleOnServer())
        remoteM->battle_teleport(step);
    else
        teleportLocally(step);
}

void BattleSpecials::teleportLocally(int32_t targetStep) { battle.queue->addSinglePlayerAction("teleport", targetStep); }

void BattleSpecials::teleportLocallySub(int32_t targetStep) {
    calculateTeleport(fight, targetStep);
    battle.activateNextBattlePhase("action_teleportSuccess", {.targetStep = targetStep});
}

void BattleSpecials::teleportSuccess(int32_t) { unbuilt("KrScreenBattle.teleportSuccess"); }
void BattleSpecials::teleportSuccessSub(int32_t) { unbuilt("KrScreenBattle.teleportSuccessSub"); }
void BattleSpecials::teleportDamageHandler() { unbuilt("KrScreenBattle.teleportDamageHandler"); }

// Charge and crash.

void BattleSpecials::chargeClicked() {
    battle.turns->disableInterface("charge");
    if (BattleTypeResolver::isBattleOnServer())
        remoteM->battle_charge();
    else
        chargeLocally();
}

void BattleSpecials::chargeLocally() { battle.queue->addSinglePlayerAction("charge"); }

void BattleSpecials::chargeLocallySub() {
    calculateCharge(fight);
    battle.activateNextBattlePhase("action_chargeSuccess");
}

void BattleSpecials::chargeSuccess() { unbuilt("KrScreenBattle.chargeSuccess"); }

void BattleSpecials::crashLocally() { battle.queue->addSinglePlayerAction("crash"); }

void BattleSpecials::crashLocallySub() {
    calculateCrash(fight);
    crashSuccess();
}

void BattleSpecials::crashSuccess() { unbuilt("KrScreenBattle.crashSuccess"); }

// Harpoon.

void BattleSpecials::harpoonClicked() {
    battle.turns->disableInterface("harpoon");
    if (BattleTypeResolver::isBattleOnServer())
        remoteM->battle_harpoon();
    else
        harpoonLocally();
}

void BattleSpecials::harpoonLocally() { battle.queue->addSinglePlayerAction("harpoon"); }

void BattleSpecials::harpoonLocallySub() {
    calculateHarpoon(fight);
    battle.activateNextBattlePhase("action_harpoonSuccess");
}

void BattleSpecials::harpoonSuccess() { unbuilt("KrScreenBattle.harpoonSuccess"); }
