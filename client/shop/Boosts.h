/*
 * Keeps the shop's built-in packages in a constant table. KrBoostData::initialize copies a row
 * into an object whose prices and ratios can change later, while the row stays as it is. Rows are
 * filled by position, so a field moved or inserted in BoostRow shifts the values after it unless
 * the rows change too. The array's size is written out: one row too many doesn't compile, and one
 * too few leaves a blank entry with boostID 0 at the end.
 */
#pragma once

#include <array>
#include <cstdint>
#include <string_view>

/// Chances of a box in percent.
struct BoostRatios {
    // They needn't add up to 100. Box 5 has 53 + 30 + 10 + 7 = 100 with 3 for newMythical on top,
    // while box 21 stops at 50 + 12 + 4 = 66.
    uint32_t rare = 0, epic = 0, legendary = 0, mythical = 0, newMythical = 0;
};

/// A package of the shop as it stands before the server sends its own.
struct BoostRow {
    // Unique and rising but with gaps, so it can't serve as an index: 8 stands at index 6, because
    // there is no 7.
    uint32_t boostID;
    std::string_view type;
    std::string_view name;
    bool nameIsTextKey;  ///< the name is looked up in the text table
    uint32_t costTokens; ///< also the price that a reset restores
    // No row has a price in both gold and tokens.
    uint32_t costGold;
    uint32_t goldAddonPerLevel;
    // 86400 is one day, 604800 a week and 2592000 thirty days; 0 where nothing runs out.
    uint32_t durationInSeconds;
    int32_t itemID;
    uint32_t bonusGold;
    // From here on the fields have defaults, so rows without random items end at bonusGold.
    uint32_t amount = 0;
    uint32_t levelDifference = 0;
    BoostRatios ratios; ///< also what a reset restores
    uint32_t ratioPowerKit = 0;
    std::string_view itemType; ///< the family of items in a box; empty for any
};

// clang-format off
inline constexpr std::array<BoostRow, 21> boosts{{
    {1,  "premiumAccount", "packages_premiumAccount",   true,  250, 0,    0,      2592000, 0,   0},
    {2,  "resources",      "packages_bronze",           true,  90,  0,    0,      0,       0,   50000},
    {3,  "resources",      "packages_silver",           true,  170, 0,    0,      0,       0,   100000},
    {4,  "resources",      "packages_gold",             true,  280, 0,    0,      0,       0,   200000},
    {5,  "randomItems",    "packages_itemsBoxSilver",   true,  90,  0,    0,      0,       0,   0,      5, 2, {53, 30, 10, 7, 3}, 0, ""},
    {6,  "randomItems",    "packages_itemsBoxGold",     true,  140, 0,    0,      0,       0,   0,      5, 2, {5, 50, 30, 15, 5}, 0, ""},
    {8,  "premiumAccount", "packages_premiumAccount",   true,  40,  0,    0,      86400,   0,   0},
    {9,  "randomItems",    "packages_itemsBox",         true,  0,   0,    5000,   0,       1,   0,      3, 2, {50, 10, 3, 0, 50}, 0, ""},
    {10, "premiumAccount", "packages_premiumAccount",   true,  100, 0,    0,      604800,  0,   0},
    {11, "randomItems",    "packages_itemsBox",         true,  0,   0,    500000, 0,       1,   0,      4, 2, {55, 12, 4, 0, 55}, 0, ""},
    {12, "randomItems",    "packages_itemsBox",         true,  0,   0,    500000, 0,       1,   0,      5, 2, {60, 14, 5, 0, 60}, 0, ""},
    {14, "specificItem",   "",                          false, 150, 0,    0,      2592000, 892, 0},
    {15, "specificItem",   "",                          false, 150, 0,    0,      2592000, 920, 0},
    {16, "freeTokens",     "",                          false, 0,   0,    0,      0,       0,   0},
    {19, "randomItems",    "packages_itemsBoxMythical", true,  600, 0,    0,      0,       0,   0,      2, 2, {0, 0, 0, 100, 30}, 0, ""},
    {20, "randomItems",    "packages_itemsBoxMythical", true,  220, 0,    0,      0,       0,   0,      1, 2, {0, 0, 0, 100, 13}, 0, ""},
    {21, "randomItems",    "Torsos and legs Item Box",  false, 0,   2000, 500,    0,       0,   0,      2, 3, {50, 12, 4, 0, 0}, 80, "torsoLeg"},
    {22, "randomItems",    "Weapons Item Box",          false, 0,   1500, 250,    0,       0,   0,      2, 3, {50, 12, 4, 0, 0}, 60, "weapons"},
    {23, "randomItems",    "Specials Item Box",         false, 0,   1500, 250,    0,       0,   0,      2, 3, {50, 12, 4, 0, 0}, 50, "specials"},
    {24, "randomItems",    "Modules Item Box",          false, 0,   1000, 125,    0,       0,   0,      2, 3, {50, 12, 4, 0, 0}, 50, "modules"},
    {25, "randomItems",    "Mix Item Box",              false, 0,   1500, 250,    0,       0,   0,      3, 3, {50, 12, 4, 0, 0}, 50, "mix"},
}};
// clang-format on
