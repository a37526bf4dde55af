/*
 * Lists the shop's 21 sub-types as a compile-time table, with an ID, a picture library and an
 * unlock level in each row. IDs run from 1 without gaps in row order, so ID n is at index n - 1:
 * the shield, ID 11, is at index 10.
 */
#pragma once

#include <array>
#include <string_view>

/// A sub-type of the shop. Its text has the key "shop_" and the name.
struct ShopSubType {
    // Used to form the text key, so "drone" needs the text "shop_drone". Renaming a row means
    // renaming its text.
    std::string_view name;
    // Adding a row at the end, with the next ID and a larger array size, leaves the existing IDs
    // and positions unchanged.
    int id;
    std::string_view source; ///< the asset library of the pictures
    int unlockLevel;
};

// clang-format off
inline constexpr std::array<ShopSubType, 21> shopSubTypes{{
    {"torso",                  1,  "items1", 1},
    {"leg",                    2,  "items1", 1},
    {"sideWeapon_physical",    3,  "items2", 1},
    {"sideWeapon_explosive",   4,  "items2", 3},
    {"sideWeapon_electric",    5,  "items2", 2},
    {"sideWeapon_melee",       6,  "items2", 3},
    {"topWeapon_physical",     7,  "items2", 3},
    {"topWeapon_explosive",    8,  "items2", 3},
    {"topWeapon_electric",     9,  "items2", 2},
    {"drone",                  10, "items1", 3},
    {"shield",                 11, "items3", 5},
    {"specials",               12, "items3", 4},
    {"module_armorResistance", 13, "items3", 3},
    {"module_energyHeat",      14, "items3", 3},
    {"module_bulletsRockets",  15, "items3", 2},
    {"kit_repairResistance",   16, "items3", 2},
    {"kit_energyHeat",         17, "items3", 3},
    {"kit_bulletsRockets",     18, "items3", 3},
    {"kit_power",              19, "items3", 3},
    {"kit_color",              20, "items3", 3},
    {"kit_transform",          21, "items3", 3},
}};
// clang-format on
