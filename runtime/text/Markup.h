#pragma once

#include "runtime/text/StyledText.h"

/// Appends a text written with BR, B, U, FONT (FACE, SIZE, COLOR), TEXTFORMAT (LEADING) and A (HREF).
///
/// It never fails, since texts come in pieces and from outside: tags may stay open or be closed twice, names may have any case, values any
/// quotes or none. Other tags are left out, runs of blanks are kept, and a "<" that begins no tag is a character like any other.
void appendMarkup(StyledText& to, std::string_view markup, const TextFormat& format);

/// A text, such as a player's name, that shows as it is within markup.
std::string escapeMarkup(std::string_view text);
