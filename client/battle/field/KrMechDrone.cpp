#include "client/battle/field/KrMechDrone.h"

#include "client/common/Unbuilt.h"

void KrMechDrone::initialize(std::string_view, KrMechBattleData&, Clip&, double, uint32_t) { unbuilt("KrMechDrone.initialize"); }
void KrMechDrone::onEnterFrameTrigger() { unbuilt("KrMechDrone.onEnterFrameTrigger"); }
void KrMechDrone::removeMe() { removeFromParent(); }
void KrMechDrone::haltVerticalMotion(uint32_t) { unbuilt("KrMechDrone.haltVerticalMotion"); }
void KrMechDrone::addOnHoldFrames(uint32_t) { unbuilt("KrMechDrone.addOnHoldFrames"); }
void KrMechDrone::activateFinishMove(double, double) { unbuilt("KrMechDrone.activateFinishMove"); }
void KrMechDrone::addStaticGlow(std::string_view) { unbuilt("KrMechDrone.addStaticGlow"); }
void KrMechDrone::removeStaticGlow() { unbuilt("KrMechDrone.removeStaticGlow"); }
