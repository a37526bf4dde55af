#include "client/effects/OrbEffects.h"

#include "client/common/Unbuilt.h"
#include "client/effects/KrEffecstManager.h"

void OrbEffects::createOrb(Container&, const Orb& orb, Blast, Point, ShotCallbacks callbacks) {
    effectsM->hitOnNextTick("createOrb", orb.defenderID, std::move(callbacks));
}
void OrbEffects::createShockWave(Container&, const Orb& wave, const std::vector<Point>&, ShotCallbacks callbacks) {
    effectsM->hitOnNextTick("createShockWave", wave.defenderID, std::move(callbacks));
}
void OrbEffects::createOrbExplosion(Point, std::string_view, Container&) { unbuilt("KrEffecstManager.createOrbExplosion"); }
void OrbEffects::createHeatBombExplosion(Point, std::string_view, Container&) { unbuilt("KrEffecstManager.createHeatBombExplosion"); }
void OrbEffects::createEnergyBombExplosion(Point, std::string_view, Container&) { unbuilt("KrEffecstManager.createEnergyBombExplosion"); }
