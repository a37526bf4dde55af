#pragma once

#include "client/mech/view/MechAnimation.h"

/// A mech that sinks down to cool, and rises; one that shakes with heat; and one that is beaten.
class MechShutdown final : public MechAnimation {
public:
    explicit MechShutdown(KrMechView& owner) : MechAnimation(owner) {}

    void activateShutdown();
    void deactivateShutdown(Answer<> ended = {});
    bool isInAnyStage() const { return false; } ///< from the sinking to the end of the rise
    void activateOverheat(double ticks, Answer<> ended);
    void activateDefeated();

    // Every tick.
    void shutDownHandler();
    void defeatedHandler();
    void overheatHandler();
};
