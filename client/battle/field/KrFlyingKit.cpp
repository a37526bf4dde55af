/*
 * Centres a kit's picture on the effect and scales it by a frame count: up to 0.5 at frame 5, held
 * through frame 66, then down to 0 at frame 71, where the effect ends.
 */
#include "client/battle/field/KrFlyingKit.h"

namespace {
constexpr int32_t FRAMES_GROWING = 5, FRAMES_STATIC = 60;
constexpr double SCALE_CHANGE_PER_FRAME = 0.1;
}

void KrFlyingKit::initialize(const Ref<Clip>& kit) {
    kit->setPosition(-kit->width() / 2, -kit->height() / 2);
    addChild(kit);
    setScale(0);
}

void KrFlyingKit::runFrame() {
    const int32_t growing = std::min(++_frameCounter, FRAMES_GROWING);
    const int32_t shrinking = std::max(0, _frameCounter - FRAMES_GROWING - FRAMES_STATIC - 1);
    setScale(SCALE_CHANGE_PER_FRAME * (growing - shrinking));
    if (shrinking == FRAMES_GROWING) end();
}
