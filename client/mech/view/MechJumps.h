#pragma once

#include "client/mech/view/MechAnimation.h"

/// Jumps, also those of weapons that throw their mech back.
class MechJumps final : public MechAnimation {
public:
    explicit MechJumps(KrMechView& owner) : MechAnimation(owner) {}

    void activateCrouchBeforeJump(Answer<> ended);
    /// Fires at the top, and stays there until it may land.
    void activateFireJump(double distance, Answer<> startFiring, Answer<> landed);
    void allowFireJumpLanding() { _mayLand = true; }
    void activeJumpJetAnimation(uint32_t ticks = 8);

    // Every tick.
    void crouchBeforeJumpHandler();
    void fireJumpHandler();

private:
    bool _mayLand = false;
};
