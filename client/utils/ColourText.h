#pragma once

#include "runtime/display/Effects.h"

#include <string>
#include <string_view>

// Colours as texts name them: "0099FF".

Colour colourOf(std::string_view text);                               ///< 0 for ""
std::string colourTag(std::string_view colour);                       ///< colours the markup behind it, up to "</FONT>"
std::string coloured(std::string_view colour, std::string_view text); ///< as markup
