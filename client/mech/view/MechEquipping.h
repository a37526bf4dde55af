#pragma once

#include "client/mech/view/MechAnimation.h"

/// Items that fly onto a mech, and off it. Types are "torso", "leg", "sideWeapon" and "topWeapon".
class MechEquipping final : public MechAnimation {
public:
    explicit MechEquipping(KrMechView& owner) : MechAnimation(owner) {}

    void activateEquipmentAnimation(std::string_view type, uint32_t slotNumber = 0, bool withAllItems = false, uint32_t delaySteps = 0);
    void activateUnequipAnimation(std::string_view type, uint32_t slotNumber = 0, bool withAllItems = false);
    bool isActive() const { return false; }

    // Every tick.
    void equipAnimationHandler();
    void unequipAnimationHandler();
};
