#pragma once

#include "client/screens/KrBaseScreen.h"
#include "runtime/time/TweenPlan.h"

/// What the campaign's sequences have in common: scenes that come and go by a plan.
class SequenceScreen : public KrBaseScreen {
protected:
    void initialize() override;
    void setDialog(std::string_view scene, std::string_view text);

    /// A property ends at a value; with `back` it goes a little too far first.
    struct Motion {
        double at, seconds;
        const Property& property;
        double to;
        Ease::Function ease = Ease::quadraticOut;
    };
    void move(Node& scene, const Motion& motion);
    void playSound(double at, std::string_view name, double volume = 1);

    Ref<TweenPlan> plan;
};
