#include "client/effects/ClipEffects.h"

#include "client/effects/KrEffecstManager.h"
#include "client/effects/PlayedEffect.h"
#include "client/libraries/KrExternalAssetsManager.h"

namespace {
/// Which way it is turned, it travels.
void show(Container& holder, std::string_view clipName, Point at, const ClipEffects::Placement& placement) {
    constexpr double TICKS_TRAVELLING = 25, DEGREE = 0.01745329;
    const double step = placement.travelDistance / TICKS_TRAVELLING;
    const auto effect = make<PlayedEffect>(
        KrExternalAssetsManager::gi()->getAsset("general", clipName),
        PlayedEffect::Motion{.delayTicks = placement.delayFrames,
                             .speed = {step * std::cos(placement.rotation * DEGREE), step * std::sin(placement.rotation * DEGREE)}});
    effect->setPosition(at);
    effect->setRotation(placement.rotation);
    effect->setScale(placement.scale, std::abs(placement.scale));
    holder.addChild(effect);
    KrEffecstManager::gi()->addEffect(effect);
}
}

void ClipEffects::addAnimatedEffect(std::string_view clipName, Container& holder, Point at, const Placement& placement) {
    show(holder, clipName, at, placement);
}
void ClipEffects::createGeneralEffect(Container& holder, std::string_view clipName, Point at, const GeneralEffect& effect) {
    show(holder, clipName, at, {.scale = effect.flipped ? -1.0 : 1.0, .rotation = effect.rotation});
}
void ClipEffects::abortGeneralEffects() {} // they go with the others
void ClipEffects::onEnterFrameTrigger_frameBased() {}
