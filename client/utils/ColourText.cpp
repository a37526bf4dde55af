/*
 * Turns hexadecimal colour texts into numbers or font markup.
 */
#include "client/utils/ColourText.h"

#include <charconv>

Colour colourOf(std::string_view text) {
    Colour colour = 0;
    // Without a valid digit the colour stays 0; "0099FF" gives 39423.
    std::from_chars(text.data(), text.data() + text.size(), colour, 16);
    return colour;
}

std::string colourTag(std::string_view colour) { return "<FONT COLOR='#" + std::string(colour) + "'>"; }
std::string coloured(std::string_view colour, std::string_view text) { return colourTag(colour) + std::string(text) + "</FONT>"; }
