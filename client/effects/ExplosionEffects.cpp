#include "client/effects/ExplosionEffects.h"

#include "client/common/Unbuilt.h"

void ExplosionEffects::createExplosion(Point, Container&, const Explosion&) { unbuilt("KrEffecstManager.createExplosion"); }
void ExplosionEffects::createMegaExplosion(Container&, Point, bool, bool) { unbuilt("KrEffecstManager.createMegaExplosion"); }
void ExplosionEffects::createEnergyExplosion(Container&, Point, bool, bool) { unbuilt("KrEffecstManager.createEnergyExplosion"); }
void ExplosionEffects::createOrbExplosionSub(Container&, Point) { unbuilt("KrEffecstManager.createOrbExplosionSub"); }
void ExplosionEffects::createChickenExplosion(Container&, Point) { unbuilt("KrEffecstManager.createChickenExplosion"); }
