#include "client/mech/view/MechWeapons.h"

void MechWeapons::addWeaponFeedback(std::string_view, uint32_t, double, double) { unbuilt("KrMechView.addWeaponFeedback"); }
void MechWeapons::setWeaponFiringAngle(std::string_view, uint32_t, double, uint32_t) { unbuilt("KrMechView.setWeaponFiringAngle"); }
void MechWeapons::activateMachineGunBarrel(std::string_view) { unbuilt("KrMechView.activateMachineGunBarrel"); }
void MechWeapons::activateShotgunHandle(std::string_view) { unbuilt("KrMechView.activateShotgunHandle"); }
void MechWeapons::activateGrenadeLauncher(std::string_view) { unbuilt("KrMechView.activateGrenadeLauncher"); }
void MechWeapons::checkIfMechHasAnimatedArms() { unbuilt("KrMechView.checkIfMechHasAnimatedArms"); }
void MechWeapons::weaponsFeedbackHandler() {}
void MechWeapons::machineGunBarrelHandler() {}
void MechWeapons::grenadeLauncherHandler() {}
void MechWeapons::weaponFiringAngleHandler() {}
