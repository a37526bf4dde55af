#pragma once

#include "client/mech/view/MechAnimation.h"

/// The shield that circles a mech, behind it and in front of it.
class MechShield final : public MechAnimation {
public:
    explicit MechShield(KrMechView& owner) : MechAnimation(owner) {}

    void activateShield_mobile(std::string_view shieldType); ///< "energy" or "heat"
    void deactivateShield_mobile();
    void shieldHandler(); ///< every tick, and at its end the next
    void followBody();

private:
    void turnAround(bool isInFront);

    Ref<Clip> _shield;
    double _speed = 0, _lastX = 0;
};
