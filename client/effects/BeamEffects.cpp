#include "client/effects/BeamEffects.h"

#include "client/common/Unbuilt.h"
#include "client/effects/KrEffecstManager.h"

void BeamEffects::createFireBeam(Container&, const Beam&, Point, Answer<> started, Answer<> hit) {
    effectsM->endOnNextTick("createFireBeam", std::move(started));
    effectsM->endOnNextTick("createFireBeam", std::move(hit));
}
void BeamEffects::createRepairBeam(Container&, Point, bool, Answer<> ended) {
    effectsM->endOnNextTick("createRepairBeam", std::move(ended));
}
void BeamEffects::createShield(Container&, Point, std::string_view, std::string_view, bool, bool) {
    unbuilt("KrEffecstManager.createShield");
}
