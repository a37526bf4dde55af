/*
 * Moves the single tweens once a frame, then steps the plans that play and pauses those that are
 * done.
 */
#include "runtime/time/Tweens.h"

#include "runtime/time/TweenPlan.h"

Tweens::Tweens() { everyFrame(this, &Tweens::step); }

Tweens::~Tweens() = default;

void Tweens::each(const std::function<void(RunningTween&)>& function) const {
    for (const auto& [at, tween] : single.entries()) function(*tween);
    for (const auto& plan : plans)
        for (const auto& [at, tween] : plan->_list->entries()) function(*tween);
}

void Tweens::step() {
    single.moveTo(now());
    single.removeDone();
    // Goes over a copy, so the list of plans may change while one of them steps.
    for (const auto& plan : std::vector(plans))
        if (plan->isPlaying() && !plan->step(now())) plan->pause();
}
