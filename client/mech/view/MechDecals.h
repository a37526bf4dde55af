#pragma once

#include "client/mech/view/MechAnimation.h"

/// The marks that hits leave.
class MechDecals final : public MechAnimation {
public:
    explicit MechDecals(KrMechView& owner) : MechAnimation(owner) {}

    void addDamageDecals(double HPRatio); ///< as many as that calls for
    void addDamageDecalsToSpecificItem(std::string_view slotName, uint32_t firstOrdinal, uint32_t count = 1);
    void initItemDamageDecals(std::string_view slotName); ///< after its build
};
