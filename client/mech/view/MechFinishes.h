#pragma once

#include "client/mech/view/MechAnimation.h"

/// Leaps at a defeated mech. Each calls back when it hits.
class MechFinishes final : public MechAnimation {
public:
    explicit MechFinishes(KrMechView& owner) : MechAnimation(owner) {}

    void activateFinish1(double targetX, Answer<> hit);
    void activateFinish7(uint32_t sword, double targetX, Answer<> hit); ///< a side weapon
    void finishHandler();                                               ///< every tick
};
