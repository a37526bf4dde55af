#include "client/battle/actions/BattleMovement.h"

#include "client/battle/BattleState.h"
#include "client/battle/BattleTypeResolver.h"
#include "client/battle/KrBattleManager.h"
#include "client/battle/KrScreenBattle.h"
#include "client/battle/flow/BattleQueue.h"
#include "client/battle/flow/BattleTurns.h"
#include "client/battle/rules/MovementRules.h"
#include "client/game/KrDataManager.h"
#include "client/link/KrRemoteManager.h"

void BattleMovement::reset() {
    _motion = {};
    pushAnimEndedActionPerformed = false;
}

void BattleMovement::walkJumpClickedSub(std::string_view, std::string_view) { unbuilt("KrScreenBattle.walkJumpClickedSub"); }

void BattleMovement::moveMechToStep(std::string_view motionType, int32_t targetStep) {
    const int32_t step = dataM->battleState->getClientInvertedStep(targetStep);
    if (BattleTypeResolver::isBattleOnServer())
        remoteM->battle_moveMechToStep(motionType, step);
    else
        moveMechToStepLocally(motionType, step);
    battle.turns->disableInterface("teleportLocationClicked");
}

void BattleMovement::moveMechToStepLocally(std::string_view motionType, int32_t targetStep) {
    battle.queue->addSinglePlayerAction("moveMechToStep", targetStep, motionType);
}

void BattleMovement::moveMechToStepLocallySub(std::string_view motionType, int32_t targetStep) {
    calculateMove(fight, motionType, targetStep);
    battle.activateNextBattlePhase("action_moveMechToStepSuccess", {.motionType = std::string(motionType), .targetStep = targetStep});
}

void BattleMovement::moveMechToStepSuccess(std::string_view, int32_t) { unbuilt("KrScreenBattle.moveMechToStepSuccess"); }
void BattleMovement::mechWalkingHandler() { unbuilt("KrScreenBattle.mechWalkingHandler"); }
void BattleMovement::mechJumpingHandler() { unbuilt("KrScreenBattle.mechJumpingHandler"); }
void BattleMovement::walkJumpAnimDone() { unbuilt("KrScreenBattle.walkJumpAnimDone"); }

void BattleMovement::stompClicked() { unbuilt("KrScreenBattle.stompClicked"); }
void BattleMovement::stompRegularAnimDone() { unbuilt("KrScreenBattle.stompRegularAnimDone"); }
int32_t BattleMovement::pushMech(const Push&) { return unbuilt("KrScreenBattle.pushMech"); }
void BattleMovement::pushAnimEnded(bool) { unbuilt("KrScreenBattle.pushAnimEnded"); }
void BattleMovement::activateManualZoomOut() { unbuilt("KrScreenBattle.activateManualZoomOut"); }
void BattleMovement::teleportCanceled() { unbuilt("KrScreenBattle.teleportCanceled"); }
