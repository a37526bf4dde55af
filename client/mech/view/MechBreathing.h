#pragma once

#include "client/mech/view/MechAnimation.h"

/// A mech that stands idle: it breathes. Also the rest that other animations begin from and return to.
class MechBreathing final : public MechAnimation {
public:
    explicit MechBreathing(KrMechView& owner) : MechAnimation(owner) {}

    void activateBreathing(); ///< from the beginning; not while the mech is shut down
    void deactivateBreathing() { _isBreathing = false; }
    void resumeBreathing(); ///< if it was paused
    void pauseBreathingAndRemoveTeasers();
    void removeTeasers();
    void breathingHandler(); ///< every tick

    // Back to where they were built, or to where they hang while the mech is shut down or beaten.
    void resetBreathing_torsoAndWeapons();
    void resetBreathing_legs();
    void breathingResetItem(std::string_view holderName);

private:
    bool _isBreathing = false;
    bool _isPaused = false;
    int _breath = 0; // ticks
};
