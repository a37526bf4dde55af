/*
 * Maps colour ids to colour values with a table built at compile time. The array's size is written
 * out, so a new row needs it raised; a size too large would leave rows with id 0.
 */
#pragma once

#include "client/common/TableRow.h"

#include <array>
#include <cstdint>
#include <optional>

/// A colour for items, mechs and map objects. Tints use the low 24 bits.
struct ColorEntry {
    unsigned id;
    // Rows up to id 21 leave the top byte 0, those from 100 on fill it with FF. Values aren't
    // unique either: 100 and 208 are both 0xFF990000, so a value can't be traced back to one id.
    std::uint32_t value;
};

// clang-format off
inline constexpr std::array<ColorEntry, 45> colors{{
    {1,   0xEA5CA4},
    {2,   0x6B54EA},
    {3,   0x0180F5},
    {4,   0x688D01},
    {5,   0xA26D5F},
    {6,   0xF5EB00},
    {7,   0xC1A418},
    {8,   0xE90101},
    {9,   0xFFFFFF},
    {11,  0x9AA797},
    {12,  0x647869},
    {13,  0x716F5A},
    {14,  0x816D3B},
    {15,  0xA17809},
    {16,  0xD3AC43},
    {17,  0xE2C22A},
    {18,  0xFF9900},
    {19,  0xDC2A2A},
    {20,  0x940000},
    {21,  0x202020},
    {100, 0xFF990000},
    {101, 0xFF0066CC},
    {102, 0xFF006699},
    {103, 0xFFD85600},
    {201, 0xFF000000},
    {202, 0xFF333333},
    {203, 0xFF666666},
    {204, 0xFF999999},
    {205, 0xFFFFFFFF},
    {206, 0xFF993366},
    {207, 0xFFCC6633},
    {208, 0xFF990000},
    {209, 0xFFFF0000},
    {210, 0xFFFF6600},
    {211, 0xFFFF9900},
    {212, 0xFF339900},
    {213, 0xFF006600},
    {214, 0xFF666600},
    {215, 0xFF006666},
    {216, 0xFF006699},
    {217, 0xFF003366},
    {218, 0xFF333300},
    {301, 0xFF666600},
    {302, 0xFFE05900},
    {303, 0xFFCC0000},
}};
// clang-format on

constexpr uint32_t PATTERN_COLORS_FIRST_ID = 500; ///< from here on colours are patterns

// Empty for an id without a row, such as 10 or anything above 303.
inline std::optional<uint32_t> colorsDB(uint32_t colorID) {
    const ColorEntry* color = rowOf(colors, &ColorEntry::id, colorID);
    return color ? std::optional(color->value) : std::nullopt;
}
