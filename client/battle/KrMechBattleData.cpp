#include "client/battle/KrMechBattleData.h"

#include "client/battle/field/KrMechDrone.h"
#include "client/battle/field/MechMotions.h"
#include "client/common/Unbuilt.h"
#include "client/mech/view/MechHarpoon.h"

KrMechBattleData::KrMechBattleData() = default;
KrMechBattleData::~KrMechBattleData() = default;

void KrMechBattleData::initialize() { _motions = std::make_unique<MechMotions>(*this); }

void KrMechBattleData::onEnterFrameTrigger() {
    const Ref<KrMechBattleData> self = this; // a destruction may end the battle
    _motions->tick();
    if (mechView) mechView->onEnterFrameTrigger();
    if (drone && mechStructure->drone) drone->onEnterFrameTrigger();
}

void KrMechBattleData::removeMe() {
    if (const auto view = std::exchange(mechView, nullptr)) view->removeMe();
    if (const auto flying = std::exchange(drone, nullptr)) flying->removeMe();
}

// Statistics.

void KrMechBattleData::setHPMax() { unbuilt("KrMechBattleData.setHPMax"); }
void KrMechBattleData::setEnergyMaxAndRegeneration() { unbuilt("KrMechBattleData.setEnergyMaxAndRegeneration"); }
void KrMechBattleData::setHeatMaxAndCooling() { unbuilt("KrMechBattleData.setHeatMaxAndCooling"); }
void KrMechBattleData::setBulletsMax() { unbuilt("KrMechBattleData.setBulletsMax"); }
void KrMechBattleData::setRocketsMax() { unbuilt("KrMechBattleData.setRocketsMax"); }
void KrMechBattleData::setMovementParameters() { unbuilt("KrMechBattleData.setMovementParameters"); }
void KrMechBattleData::setUses() { unbuilt("KrMechBattleData.setUses"); }
void KrMechBattleData::setAllResistances() { unbuilt("KrMechBattleData.setAllResistances"); }
void KrMechBattleData::setSpecificResistanc(int32_t) { unbuilt("KrMechBattleData.setSpecificResistanc"); }
void KrMechBattleData::resetDrone() { unbuilt("KrMechBattleData.resetDrone"); }
void KrMechBattleData::applyDifficultyMutliplier(double, bool) { unbuilt("KrMechBattleData.applyDifficultyMutliplier"); }

// Motions.

void KrMechBattleData::createDrone(KrMechStructure::ItemType) { unbuilt("KrMechBattleData.createDrone"); }
void KrMechBattleData::addDroneStaticGlow(std::string_view) { unbuilt("KrMechBattleData.addDroneStaticGlow"); }
void KrMechBattleData::removeDroneStaticGlow() { unbuilt("KrMechBattleData.removeDroneStaticGlow"); }
void KrMechBattleData::autoDeactivateDroneInXFrames(uint32_t ticks) { _motions->deactivateDroneIn(ticks); }
void KrMechBattleData::activateShield() { unbuilt("KrMechBattleData.activateShield"); }
void KrMechBattleData::deactivateShield() { unbuilt("KrMechBattleData.deactivateShield"); }

void KrMechBattleData::launchHarpoon(std::string_view kind, double reach, double pullDistance, std::string_view direction,
                                     const Ref<KrMechBattleData>& target, Answer<> reached, Answer<> ended) {
    endCurrentPush();
    mechView->harpoon->launchHarpoon(kind, reach, pullDistance, direction, target, std::move(reached), std::move(ended));
}

void KrMechBattleData::pushMe(double distance, bool fromBehind, Answer<> ended) { _motions->push(distance, fromBehind, std::move(ended)); }
void KrMechBattleData::endCurrentPush() { _motions->endPush(); }
bool KrMechBattleData::mechBeingPushed() const { return _motions->isPushed(); }
void KrMechBattleData::destroyMech(uint32_t destruction, uint32_t delayTicks, Answer<> ended) {
    _motions->destroy(destruction, delayTicks, std::move(ended));
}
void KrMechBattleData::charge(double targetX, Answer<> arrived) { _motions->charge(targetX, std::move(arrived)); }
void KrMechBattleData::crash(double targetX, Answer<> arrived) { _motions->crash(targetX, std::move(arrived)); }
