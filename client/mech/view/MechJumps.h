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
    enum class Stage { None, Beginning, Crouching, Rising, Firing, Landing, Landed };
    void rise();
    void land();

    std::optional<int> _crouch;
    Answer<> _crouched;

    Stage _stage = Stage::None;
    int _tick = 0; // of the stage
    bool _mayLand = false;
    double _risingX = 0, _driftingX = 0; // a tick
    double _targetX = 0, _groundY = 0;
    Answer<> _startFiring, _landed;
};
