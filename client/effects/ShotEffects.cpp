#include "client/effects/ShotEffects.h"

#include "client/effects/KrEffecstManager.h"

void ShotEffects::createProjectileShots(Container&, const Flight& flight, uint32_t, const std::vector<Point>&, ShotCallbacks callbacks) {
    effectsM->hitOnNextTick("createProjectileShots", flight.defenderID, std::move(callbacks));
}
void ShotEffects::createMegaProjectile(Container&, const Flight& flight, std::string_view, const std::vector<Point>&,
                                       ShotCallbacks callbacks) {
    effectsM->hitOnNextTick("createMegaProjectile", flight.defenderID, std::move(callbacks));
}
void ShotEffects::createRocketBarrage(Container&, const Flight& flight, const Barrage&, ShotCallbacks callbacks) {
    effectsM->hitOnNextTick("createRocketBarrage", flight.defenderID, std::move(callbacks));
}
void ShotEffects::createArtilleryBarrage(Container&, const Flight& flight, const Barrage&, Point, bool, ShotCallbacks callbacks) {
    effectsM->hitOnNextTick("createArtilleryBarrage", flight.defenderID, std::move(callbacks));
}
