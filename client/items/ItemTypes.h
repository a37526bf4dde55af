#pragma once

#include "client/common/TableRow.h"

#include <array>
#include <optional>
#include <string_view>

constexpr int MAX_SIDE_WEAPONS = 4, MAX_TOP_WEAPONS = 2, MAX_MODULES = 8, MAX_KITS = 2; ///< that a mech carries

/// What the whole client asks about a type of item. "taunt" is none, but a mech carries them too.
struct ItemType {
    std::string_view name;
    std::optional<int> maxEquipment;        ///< how many a mech carries in numbered slots
    std::optional<std::string_view> source; ///< the asset library of the pictures
    std::optional<int> sortBase;            ///< where the type begins in the catalogue's order
};

// clang-format off
inline constexpr std::array<ItemType, 14> itemTypes{{
    {"torso",      {},               "items1", 1000000},
    {"leg",        {},               "items1", 1005000},
    {"sideWeapon", MAX_SIDE_WEAPONS, "items2", 3000000},
    {"topWeapon",  MAX_TOP_WEAPONS,  "items2", 4000000},
    {"drone",      1,                "items1", 5000000},
    {"shield",     1,                "items3", 6000000},
    {"teleport",   1,                "items3", 7000000},
    {"charge",     1,                "items3", 8000000},
    {"harpoon",    1,                "items3", 9000000},
    {"module",     MAX_MODULES,      "items3", 11000000},
    {"kit",        MAX_KITS,         "items3", 12000000},
    {"perk",       {},               "items3", 100000},
    {"enhancer",   5,                "items3", 13000000},
    {"taunt",      6,                {},       {}},
}};
// clang-format on

/// Slots of a type that a mech numbers; 0 for torso, leg and perk.
inline uint32_t maxEquipment(std::string_view itemType) {
    const ItemType* type = rowOf(itemTypes, &ItemType::name, itemType);
    return type ? uint32_t(type->maxEquipment.value_or(0)) : 0;
}
/// The asset library of its pictures.
inline std::string_view itemTypeSourceDB(std::string_view itemType) {
    const ItemType* type = rowOf(itemTypes, &ItemType::name, itemType);
    return type ? type->source.value_or("") : "";
}
inline int32_t itemTypeSortDB(std::string_view itemType) {
    const ItemType* type = rowOf(itemTypes, &ItemType::name, itemType);
    return type ? type->sortBase.value_or(0) : 0;
}
