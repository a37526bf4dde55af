#pragma once

#include <array>
#include <string_view>

/// A package of tokens as it stands before the server sends its own: places without prices.
struct TokenPackageRow {
    int packageID;
    int platformID;
    int sortID;
    std::string_view tokenSystemPackageID;
    int starterPackID;
    int visualID;
};

// clang-format off
inline constexpr std::array<TokenPackageRow, 5> tokenPackages{{
    {1, 1, 1, "27", 1, 0},
    {2, 1, 2, "1",  2, 0},
    {3, 1, 3, "2",  3, 0},
    {4, 1, 4, "3",  4, 1},
    {5, 1, 5, "24", 5, 2},
}};
// clang-format on
