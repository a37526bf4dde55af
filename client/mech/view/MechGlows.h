#pragma once

#include "client/mech/view/MechAnimation.h"

/// Light on items: that of their rarity when they fire, and tints that show what is meant. "leg" is both legs.
class MechGlows final : public MechAnimation {
public:
    explicit MechGlows(KrMechView& owner) : MechAnimation(owner) {}

    void activateWeaponGlow(std::string_view slotName, uint32_t tier = 2, double delay = 0.5);
    void addItemStaticGlow(std::string_view slotName, std::string_view glow); ///< such as "lightGreen"
    void addItemStaticGlowToEntireMech(std::string_view glow);
    void removeItemStaticGlow(std::string_view slotName);
    void removeAllItemsStaticGlow();
    void addItemStaticGlowLock(std::string_view slotName); ///< keeps a tint as it is
    void removeItemStaticGlowLock();
    void addAnimatedGlow() {} ///< not on phones
    void removeAnimatedGlow() {}

private:
    void tint(std::string_view slotName, const ColourChange& colours);
    std::string _locked; // the slot whose tint stays
};
