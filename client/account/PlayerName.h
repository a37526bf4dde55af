#pragma once

#include <string_view>

/// For names that players give themselves: they would take this one for the game's own.
bool isReservedName(std::string_view name);
