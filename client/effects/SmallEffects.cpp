#include "client/effects/SmallEffects.h"

#include "client/common/Unbuilt.h"
#include "client/effects/KrEffecstManager.h"
#include "client/effects/PlayedEffect.h"
#include "client/libraries/KrExternalAssetsManager.h"

namespace {
/// A clip of 100 pixels, as large as the mech.
void playOver(Container& holder, std::string_view clipName, Point at, double size, uint32_t ticks, Answer<> ended) {
    const auto effect = make<PlayedEffect>(KrExternalAssetsManager::gi()->getAsset("general", clipName),
                                           PlayedEffect::Motion{.ticks = ticks}, std::move(ended));
    effect->setPosition(at);
    effect->setScale(size / 100);
    holder.addChild(effect);
    KrEffecstManager::gi()->addEffect(effect);
}
}

void SmallEffects::createTeleportDisappear(Container& holder, std::string_view clipName, Point at, double size, double, Answer<> gone) {
    constexpr uint32_t TICKS_UNTIL_GONE = 25;
    playOver(holder, clipName, at, size, TICKS_UNTIL_GONE, std::move(gone));
}
void SmallEffects::createTeleportReappear(Container& holder, std::string_view clipName, Point at, double size, double) {
    playOver(holder, clipName, at, size, 25, {});
}
void SmallEffects::createShutDown(Container& holder, std::string_view clipName, Point at, bool fast, Answer<> ended) {
    playOver(holder, clipName, at, 100, fast ? 20 : 40, std::move(ended));
}
void SmallEffects::createElectricity(Container& holder, std::string_view clipName, Point at, double scale) {
    effectsM->addAnimatedEffect(clipName, holder, at, {.scale = scale});
}
void SmallEffects::createMachineGunFire(Container& holder, std::string_view clipName, Point at, uint32_t, bool flipped, uint32_t ticks) {
    const auto effect = make<PlayedEffect>(externalAssetsM->getAsset("general", clipName), PlayedEffect::Motion{.ticks = ticks});
    effect->setPosition(at);
    if (flipped) effect->setScaleX(-1);
    holder.addChild(effect);
    effectsM->addEffect(effect);
}
void SmallEffects::createJumpJet(Container&, Point, uint32_t) { unbuilt("KrEffecstManager.createJumpJet"); }
void SmallEffects::createFlyingGoldCoinEffect(Point, bool) { unbuilt("KrEffecstManager.createFlyingGoldCoinEffect"); }
