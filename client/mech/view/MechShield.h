#pragma once

#include "client/mech/view/MechAnimation.h"

/// The shield that circles a mech.
class MechShield final : public MechAnimation {
public:
    explicit MechShield(KrMechView& owner) : MechAnimation(owner) {}

    void activateShield_mobile(std::string_view shieldType); ///< "energy" or "heat"
    void deactivateShield_mobile();
    void shieldHandler(); ///< every tick
};
