#pragma once

#include "client/mech/view/MechAnimation.h"

/// The engine that slides out behind a mech that charges.
class MechChargeEngine final : public MechAnimation {
public:
    explicit MechChargeEngine(KrMechView& owner) : MechAnimation(owner) {}

    void createChargeEngine(); ///< if the mech has one
    void activateChargeEngine(Answer<> fireStarted, Answer<> fireEnded);
    void chargeHandler(); ///< every tick

private:
    void moveFlames(int tick);

    Ref<Clip> _engine;
    std::optional<int> _tick;
    Answer<> _started, _ended;
};
