/*
 * Waits out the delay, then shows the clip and moves, grows and fades it tick by tick until it has
 * played or its time is up, and last of all answers the caller.
 */
#include "client/effects/PlayedEffect.h"

namespace {
constexpr uint32_t TICKS_OF_STILL_PICTURES = 8;
}

PlayedEffect::PlayedEffect(const Ref<Clip>& clip, const Motion& motion, Answer<> ended)
    : _clip(clip), _motion(motion), _ended(std::move(ended)) {
    setTakesInput(false);
    setChildrenTakeInput(false);
    if (_motion.delayTicks == 0) begin();
}

void PlayedEffect::begin() {
    addChild(_clip);
    _clip->playFrom(1);
}

void PlayedEffect::runFrame() {
    if (_motion.delayTicks > 0) {
        // With a delay of 3 the clip appears in the third tick and first moves in the fourth.
        if (--_motion.delayTicks == 0) begin();
        return;
    }
    ++_tick;
    moveBy(_motion.speed.x, _motion.speed.y);
    _motion.speed = {_motion.speed.x + _motion.acceleration.x, _motion.speed.y + _motion.acceleration.y};
    if (_motion.growth != 0)
        setScale(std::max(0.0, scaleX() + _motion.growth * (scaleX() < 0 ? -1 : 1)), std::max(0.0, scaleY() + _motion.growth));
    const uint32_t ticks = _motion.ticks > 0 ? _motion.ticks : TICKS_OF_STILL_PICTURES;
    if (_motion.fades) setAlpha(std::max(0.0, 1 - double(_tick) / ticks));
    // Only a clip with several frames and no set time ends by its last frame.
    const bool plays = _motion.ticks == 0 && _clip->totalFrames() > 1;
    if (plays ? _clip->currentFrame() < _clip->totalFrames() : _tick < ticks) return;
    end();
    _ended();
}
