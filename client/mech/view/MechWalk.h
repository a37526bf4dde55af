#pragma once

#include "client/common/Handler.h"
#include "client/mech/view/MechAnimation.h"

/// Legs that walk, or wheels that roll. Whoever shows the mech moves it over the ground.
class MechWalk final : public MechAnimation {
public:
    explicit MechWalk(KrMechView& owner) : MechAnimation(owner) {}

    void setWalkingParameters(double legXDistance, double ticks, Handler<> dirt = {}, double legLift = 3);
    void walkForward(double strides, bool withSound, Answer<> ended = {});
    void walkBackwards(double strides, bool withSound, Answer<> ended = {});
    void activateLimping();
    void deactivateLimping();
    bool mechIsLimping() const; ///< in this tick
    void activateWheelsAnimation();
    void deactivateWheelsAnimation();

    // Every tick.
    void walkingHandler();
    void wheelsAnimationHandler();
};
