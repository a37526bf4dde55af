#pragma once

#include "runtime/display/Effects.h"

#include <charconv>
#include <string_view>

/// The colour that a text such as "0099FF" names; 0 for "".
inline Colour colourOf(std::string_view text) {
    Colour colour = 0;
    std::from_chars(text.data(), text.data() + text.size(), colour, 16);
    return colour;
}
