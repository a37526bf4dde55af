#include "client/battle/field/BattleMechViews.h"

void BattleMechViews::reset() { unbuilt("BattleMechViews.reset"); }

void BattleMechViews::createMechView(uint32_t, uint32_t, bool) { unbuilt("KrScreenBattle.createMechView"); }
void BattleMechViews::setMechXPosition(KrMechBattleData&) { unbuilt("KrScreenBattle.setMechXPosition"); }
Clip* BattleMechViews::getCurrentPlayerDrone() const { return unbuilt("KrScreenBattle.getCurrentPlayerDrone"); }
void BattleMechViews::activateMechTeaseAnimation() { unbuilt("KrScreenBattle.activateMechTeaseAnimation"); }
void BattleMechViews::deactivateMechTeaseAnimation() { unbuilt("KrScreenBattle.deactivateMechTeaseAnimation"); }
void BattleMechViews::activateWeaponFeedbackAndSound(uint32_t, std::string_view, std::string_view) {
    unbuilt("KrScreenBattle.activateWeaponFeedbackAndSound");
}
void BattleMechViews::activateGetHit(uint32_t, std::string_view, bool, bool) { unbuilt("KrScreenBattle.activateGetHit"); }
void BattleMechViews::activateGetHitSounds(int32_t) { unbuilt("KrScreenBattle.activateGetHitSounds"); }
void BattleMechViews::createGetHitSound() { unbuilt("KrScreenBattle.createGetHitSound"); }
void BattleMechViews::ejectBulletShells(std::string_view, int32_t, Point, std::string_view) { unbuilt("KrScreenBattle.ejectBulletShells"); }
void BattleMechViews::mechTeaseAnimationsHandler() { unbuilt("KrScreenBattle.mechTeaseAnimationsHandler"); }
void BattleMechViews::getHitSoundsHandler() { unbuilt("KrScreenBattle.getHitSoundsHandler"); }
void BattleMechViews::bulletShellsHandler() { unbuilt("KrScreenBattle.bulletShellsHandler"); }
void BattleMechViews::droneXScaleHandler() { unbuilt("KrScreenBattle.droneXScaleHandler"); }
