#pragma once

#include <string>
#include <string_view>

// Rules for the names that players give themselves.

std::string withoutOuterBlanks(std::string_view typed);
bool isReservedName(std::string_view name); ///< players would take it for the game's own
