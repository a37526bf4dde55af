#include "client/effects/FlameEffects.h"

#include "client/common/Unbuilt.h"
#include "client/effects/KrEffecstManager.h"

void FlameEffects::activateFlameThrower(Container&, const FlameThrower& thrower, ShotCallbacks callbacks) {
    effectsM->hitOnNextTick("activateFlameThrower", thrower.defenderID, std::move(callbacks));
}
void FlameEffects::createFlame(Container&, std::string_view, Point, double, bool, uint32_t, uint32_t) {
    unbuilt("KrEffecstManager.createFlame");
}
void FlameEffects::createFireEffect(std::string_view clipName, Point at, bool flipped, double rotation, Container& holder) {
    effectsM->addAnimatedEffect(clipName, holder, at, {.scale = flipped ? -1.0 : 1.0, .rotation = rotation});
}
void FlameEffects::createStompFire(Container&, std::string_view, Point, double, double, uint32_t, bool) {
    unbuilt("KrEffecstManager.createStompFire");
}
void FlameEffects::flameThrowerHandler() {}
void FlameEffects::stopFlameThrower() {}
