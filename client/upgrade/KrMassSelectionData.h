#pragma once

#include "runtime/base/Object.h"

#include <algorithm>
#include <array>
#include <cstdint>
#include <string_view>

/// Which items a mass selection takes.
class KrMassSelectionData final : public Object {
public:
    static constexpr std::array<std::string_view, 7> ITEM_TYPES{"torso", "leg", "sideWeapon", "topWeapon", "special", "module", "kit"};

    std::array<bool, 3> rarities{};    ///< common, rare, epic
    std::array<bool, 3> damageTypes{}; ///< 1 to 3
    std::array<bool, 7> itemTypes{};   ///< in the order of ITEM_TYPES

    bool getRarity(int32_t rarity) const { return rarity >= 0 && rarity < 3 && rarities[size_t(rarity)]; }
    bool getDamageType(int32_t element) const { return element >= 1 && element <= 3 && damageTypes[size_t(element - 1)]; }
    bool areAllDamageTypesEnabled() const { return damageTypes == std::array<bool, 3>{true, true, true}; }
    bool getItemTypeByTypeName(std::string_view packType) const {
        const auto found = std::ranges::find(ITEM_TYPES, packType);
        return found != ITEM_TYPES.end() && itemTypes[size_t(found - ITEM_TYPES.begin())];
    }
};
