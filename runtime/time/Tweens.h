#pragma once

#include "runtime/time/TweenList.h"

class TweenPlan;

/// All that a loop's frames move on: single tweens, and the plans that play.
class Tweens final : public Object {
public:
    Tweens();
    ~Tweens() override;
    static Tweens& current() { return Loop::current().part<Tweens>(); }
    static Moment now() { return toMoment(Loop::current().now() / 1000); }

    void each(const std::function<void(RunningTween&)>& function) const;

    TweenList single;
    std::vector<Ref<TweenPlan>> plans;

private:
    void step();
};
