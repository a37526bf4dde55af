#pragma once

#include "client/mech/view/MechAnimation.h"

/// Leaps at a defeated mech. Each calls back when it hits.
class MechFinishes final : public MechAnimation {
public:
    explicit MechFinishes(KrMechView& owner) : MechAnimation(owner) {}

    void activateFinish1(double targetX, Answer<> hit);                 ///< lands on it
    void activateFinish7(uint32_t sword, double targetX, Answer<> hit); ///< a dash with a side weapon
    void finishHandler();                                               ///< every tick

private:
    /// A leap that is under way.
    struct Leap {
        double targetX;
        Answer<> hit;
        uint32_t sword = 0;
        int tick = 0;
    };
    void leap();
    void dash();

    std::optional<Leap> _leap, _dash;
};
