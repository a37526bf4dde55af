#include "client/battle/actions/BattleShots.h"

#include "client/battle/BattleTypeResolver.h"
#include "client/battle/KrScreenBattle.h"
#include "client/battle/flow/BattleQueue.h"
#include "client/battle/flow/BattleTurns.h"
#include "client/battle/rules/ShotRules.h"
#include "client/link/KrRemoteManager.h"

void BattleShots::reset() {
    lastWeaponEquipmentType.clear();
    lastWeaponEquipmentID = 0;
    lastWeaponDamageType = 0;
    lastMeleeJumpAttack = triggerSocketAllowedOnFireJumpEnded = _fireJumpActive = _fireJumpLandingActive = false;
}

void BattleShots::fireWeapon(std::string_view equipmentType, uint32_t equipmentID) {
    battle.turns->disableInterface("fireWeapon");
    if (BattleTypeResolver::isBattleOnServer())
        remoteM->battle_fireWeapon(equipmentType, equipmentID);
    else
        fireLocally(equipmentType, equipmentID);
}

void BattleShots::fireLocally(std::string_view equipmentType, uint32_t equipmentID) {
    battle.queue->addSinglePlayerAction("fireSuccess", equipmentID, equipmentType);
}

void BattleShots::fireLocallySub(std::string_view equipmentType, uint32_t equipmentID) {
    lastMeleeJumpAttack = meleeJumpAttack(fight, equipmentType, equipmentID);
    fireLocallyCalculations(fight, equipmentType, equipmentID);
    battle.activateNextBattlePhase("action_fireSuccess", {.equipmentType = std::string(equipmentType), .equipmentID = equipmentID});
}

void BattleShots::fireSuccess(std::string_view, uint32_t) { unbuilt("KrScreenBattle.fireSuccess"); }
void BattleShots::activateFireJump(KrMechView&, std::string_view, uint32_t, const KrItemData&) {
    unbuilt("KrScreenBattle.activateFireJump");
}
void BattleShots::fireJumpStartFiring() { unbuilt("KrScreenBattle.fireJumpStartFiring"); }
void BattleShots::fireJumpMechLanded() { unbuilt("KrScreenBattle.fireJumpMechLanded"); }
