#include "client/effects/ExplosionEffects.h"

#include "client/common/Unbuilt.h"
#include "client/effects/KrEffecstManager.h"
#include "runtime/base/Chance.h"

void ExplosionEffects::createExplosion(Point at, Container& holder, const Explosion& explosion) {
    for (uint32_t puff = 0; puff < explosion.count; ++puff) {
        const double size = explosion.size + chance() * explosion.growth;
        effectsM->addAnimatedEffect(
            "effect_explosionMedium1", holder, {at.x + (chance() - 0.5) * explosion.spread, at.y + (chance() - 0.5) * explosion.spread},
            {.scale = size * (puff == 0 ? explosion.firstFactor : 1) / 100, .rotation = 360 * chance(), .delayFrames = puff * 2});
    }
}
void ExplosionEffects::createMegaExplosion(Container& holder, Point at, bool, bool) {
    effectsM->addAnimatedEffect("effect_explosionBig1", holder, at, {.scale = 1.5});
}
void ExplosionEffects::createEnergyExplosion(Container&, Point, bool, bool) { unbuilt("KrEffecstManager.createEnergyExplosion"); }
void ExplosionEffects::createOrbExplosionSub(Container&, Point) { unbuilt("KrEffecstManager.createOrbExplosionSub"); }
void ExplosionEffects::createChickenExplosion(Container&, Point) { unbuilt("KrEffecstManager.createChickenExplosion"); }
