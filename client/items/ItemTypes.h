#pragma once

#include <array>
#include <optional>
#include <string_view>

/// What the whole client asks about a type of item. "taunt" is none, but a mech carries them too.
struct ItemType {
    std::string_view name;
    std::optional<int> maxEquipment;        ///< how many a mech carries in numbered slots
    std::optional<std::string_view> source; ///< the asset library of the pictures
    std::optional<int> sortBase;            ///< where the type begins in the catalogue's order
};

// clang-format off
inline constexpr std::array<ItemType, 14> itemTypes{{
    {"torso",      {},   "items1", 1000000},
    {"leg",        {},   "items1", 1005000},
    {"sideWeapon", 4,    "items2", 3000000},
    {"topWeapon",  2,    "items2", 4000000},
    {"drone",      1,    "items1", 5000000},
    {"shield",     1,    "items3", 6000000},
    {"teleport",   1,    "items3", 7000000},
    {"charge",     1,    "items3", 8000000},
    {"harpoon",    1,    "items3", 9000000},
    {"module",     8,    "items3", 11000000},
    {"kit",        2,    "items3", 12000000},
    {"perk",       {},   "items3", 100000},
    {"enhancer",   5,    "items3", 13000000},
    {"taunt",      6,    {},       {}},
}};
// clang-format on
