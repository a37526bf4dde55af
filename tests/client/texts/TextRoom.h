#pragma once

#include <cstdint>
#include <string>

/// How many letters of a text fit into the place that holds its English, at no less than two thirds of the size; 0 when all of them do.
/// Most places aren't known, so they are guessed from the English text: either it stands in rows, or on a button or beside something, with
/// a little room to spare. Both texts come without tags and placeholders.
int lettersThatFit(const std::string& text, const std::string& english, std::uint32_t languageID, bool standsInRows);
