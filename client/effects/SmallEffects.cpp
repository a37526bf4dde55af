#include "client/effects/SmallEffects.h"

#include "client/common/Unbuilt.h"
#include "client/effects/KrEffecstManager.h"

void SmallEffects::createTeleportDisappear(Container&, std::string_view, Point, double, double, Answer<> gone) {
    effectsM->endOnNextTick("createTeleportDisappear", std::move(gone));
}
void SmallEffects::createTeleportReappear(Container&, std::string_view, Point, double, double) {
    unbuilt("KrEffecstManager.createTeleportReappear");
}
void SmallEffects::createShutDown(Container&, std::string_view, Point, bool, Answer<> ended) {
    effectsM->endOnNextTick("createShutDown", std::move(ended));
}
void SmallEffects::createElectricity(Container&, std::string_view, Point, double) { unbuilt("KrEffecstManager.createElectricity"); }
void SmallEffects::createMachineGunFire(Container&, std::string_view, Point, uint32_t, bool, uint32_t) {
    unbuilt("KrEffecstManager.createMachineGunFire");
}
void SmallEffects::createJumpJet(Container&, Point, uint32_t) { unbuilt("KrEffecstManager.createJumpJet"); }
void SmallEffects::createFlyingGoldCoinEffect(Point, bool) { unbuilt("KrEffecstManager.createFlyingGoldCoinEffect"); }
