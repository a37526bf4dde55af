#pragma once

#include "runtime/base/Object.h"

#include <cstdint>
#include <string_view>

class KrMechStructure;

/// Colours that a mech's picture has instead of its items'. -1 leaves an item its own; those of a type win over those of its slots.
class KrMechViewManualColors final : public Object {
public:
    int32_t torso = -1, leg = -1, sideWeapon = -1, topWeapon = -1;
    int32_t sideWeapon1 = -1, sideWeapon2 = -1, sideWeapon3 = -1, sideWeapon4 = -1, topWeapon1 = -1, topWeapon2 = -1;

    void setBlackForAll() { setSpecificColorForAll(9); }
    void setSpecificColorForAll(int32_t colorID) { torso = leg = sideWeapon = topWeapon = colorID; }
    void setByMechStructure(const KrMechStructure& structure); ///< the colours that its items have where they belong
    uint32_t colorOf(std::string_view slot) const;             ///< 0 for none
};
