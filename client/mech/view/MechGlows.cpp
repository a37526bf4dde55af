#include "client/mech/view/MechGlows.h"

void MechGlows::activateWeaponGlow(std::string_view, uint32_t, double) { unbuilt("KrMechView.activateWeaponGlow"); }
void MechGlows::addItemStaticGlow(std::string_view, std::string_view) { unbuilt("KrMechView.addItemStaticGlow"); }
void MechGlows::addItemStaticGlowToEntireMech(std::string_view) { unbuilt("KrMechView.addItemStaticGlowToEntireMech"); }
void MechGlows::removeItemStaticGlow(std::string_view) { unbuilt("KrMechView.removeItemStaticGlow"); }
void MechGlows::removeAllItemsStaticGlow() { unbuilt("KrMechView.removeAllItemsStaticGlow"); }
void MechGlows::addItemStaticGlowLock(std::string_view) { unbuilt("KrMechView.addItemStaticGlowLock"); }
void MechGlows::removeItemStaticGlowLock() { unbuilt("KrMechView.removeItemStaticGlowLock"); }
