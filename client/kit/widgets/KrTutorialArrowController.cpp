/*
 * Swings an arrow inside a holder: the holder carries place, rotation and visibility, so the arrow
 * only has to move along its own x. An activation resets the counters, and runFrame then does one
 * step for each call, from the owner or from the timer here. It first uses up the delay, then
 * swings and counts down to the removal.
 */
#include "client/kit/widgets/KrTutorialArrowController.h"

#include "runtime/display/Clip.h"
#include "runtime/time/Timer.h"

namespace {
constexpr double MILLISECONDS_PER_STEP = 33;
constexpr int32_t HALF_SWING = 10; // steps; each goes as far as it is away from the middle
}

KrTutorialArrowController::KrTutorialArrowController(const Ref<Node>& arrow) : _arrow(arrow), _holder(make<Container>()) {
    _holder->setTakesInput(false);
    _holder->setChildrenTakeInput(false);
    _holder->addChild(arrow);
    Clip* clip = dynamic_cast<Clip*>(arrow.get());
    if (clip && clip->hasLabel("animOn")) clip->stopAt("animOn"); // most designs begin without it, some are nothing but an arrow
}

KrTutorialArrowController::~KrTutorialArrowController() = default;

void KrTutorialArrowController::activateTutorialArrow(Container& parent, Point at, double rotation, uint32_t delayFrames,
                                                      uint32_t removeAfterFrames) {
    parent.addChild(_holder);
    _arrow->setPosition(0, 0);
    _holder->setPosition(at);
    _holder->setRotation(rotation);
    _delayFrames = delayFrames;
    if (delayFrames == 0) _holder->setVisible(true);
    _removeFrames = removeAfterFrames;
    _frameCounter = 0;
    _active = true;
}

void KrTutorialArrowController::activateTutorialArrowWithTimer(Container& parent, Point at, double rotation, uint32_t delayFrames,
                                                               uint32_t removeAfterFrames) {
    // Ends an earlier timer first, so that two never step the same arrow.
    stopTimer();
    activateTutorialArrow(parent, at, rotation, delayFrames, removeAfterFrames);
    _timer = make<Timer>(MILLISECONDS_PER_STEP);
    _timer->on("timer", this, &KrTutorialArrowController::runFrame);
    _timer->start();
}

void KrTutorialArrowController::deactivateTutorialArrow() {
    _active = false;
    _holder->setVisible(false);
    _holder->removeFromParent();
    stopTimer();
}

void KrTutorialArrowController::stopTimer() {
    if (const auto timer = std::exchange(_timer, nullptr)) timer->stop();
}

void KrTutorialArrowController::runFrame() {
    if (!_active) return;
    // Frames of the delay neither swing the arrow nor count towards its removal: with 3, the third
    // call shows it and the fourth is the first to move it.
    if (_delayFrames > 0) {
        if (--_delayFrames == 0) _holder->setVisible(true);
        return;
    }
    // Signed, because the move turns negative after step 10. The moves are 9, 8 and so on to 0,
    // which leads to x = 45, then -1 to -10, which leads to -10; step 21 puts it back to 0.
    const auto step = int32_t(++_frameCounter);
    if (step <= 2 * HALF_SWING) {
        _arrow->moveBy(HALF_SWING - step, 0); // out, and back a little further
    } else {
        _frameCounter = 0;
        _arrow->setX(0);
    }
    if (_removeFrames > 0 && --_removeFrames == 0) deactivateTutorialArrow();
}
