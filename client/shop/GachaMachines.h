#pragma once

#include <array>
#include <string_view>

/// An item box of the shop as it stands before the server sends its own. None of them is on sale or has extras.
struct GachaMachineRow {
    int gachaMachineID;
    std::string_view name; ///< a text key, as is the description
    std::string_view description;
    int costGold;
    int costTokens;
    int imageID;
    bool isInShop;
};

// clang-format off
inline constexpr std::array<GachaMachineRow, 2> gachaMachines{{
    {1, "gachaMachine_silverBox",  "gachaMachine_silverBoxDesc",   3400, 0,   1, true},
    {2, "gachaMachine_premiumBox", "gachaMachine_premiumBoxDesc1", 0,    150, 2, true},
}};
// clang-format on
