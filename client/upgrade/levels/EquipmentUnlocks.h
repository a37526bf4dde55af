#pragma once

#include <array>
#include <cstdint>
#include <string_view>

/// From which level on a mech has a slot, or the player a further mech, before the server sends its own table.
struct EquipmentUnlockRow {
    std::string_view key;  ///< the slot
    std::string_view name; ///< its type
    uint32_t total;        ///< slots of that type from then on
    uint32_t level;
};

// clang-format off
inline constexpr std::array<EquipmentUnlockRow, 24> equipmentUnlocks{{
    {"torso",       "torso",      1, 1},
    {"leg",         "leg",        1, 1},
    {"sideWeapon1", "sideWeapon", 1, 1},
    {"sideWeapon2", "sideWeapon", 2, 1},
    {"sideWeapon3", "sideWeapon", 3, 6},
    {"sideWeapon4", "sideWeapon", 4, 9},
    {"topWeapon1",  "topWeapon",  1, 2},
    {"topWeapon2",  "topWeapon",  2, 7},
    {"drone",       "drone",      1, 3},
    {"shield",      "shield",     1, 6},
    {"teleport",    "teleport",   1, 4},
    {"charge",      "charge",     1, 7},
    {"harpoon",     "harpoon",    1, 5},
    {"mech2",       "mech2",      2, 10},
    {"mech3",       "mech3",      3, 10},
    {"module1",     "module",     1, 2},
    {"module2",     "module",     2, 3},
    {"module3",     "module",     3, 5},
    {"module4",     "module",     4, 8},
    {"module5",     "module",     5, 11},
    {"module6",     "module",     6, 12},
    {"module7",     "module",     7, 13},
    {"module8",     "module",     8, 14},
    {"perk",        "perk",       1, 4},
}};
// clang-format on
