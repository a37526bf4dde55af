#include "client/effects/ClipEffects.h"

#include "client/common/Unbuilt.h"

void ClipEffects::addAnimatedEffect(std::string_view, Container&, Point, const Placement&) {
    unbuilt("KrEffecstManager.addAnimatedEffect");
}
void ClipEffects::createGeneralEffect(Container&, std::string_view, Point, const GeneralEffect&) {
    unbuilt("KrEffecstManager.createGeneralEffect");
}
void ClipEffects::abortGeneralEffects() { unbuilt("KrEffecstManager.abortGeneralEffects"); }
void ClipEffects::onEnterFrameTrigger_frameBased() {}
