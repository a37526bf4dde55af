#pragma once

#include <string_view>

/// Called where the game reaches for something that doesn't exist yet. Writes one log line for each name.
void unbuilt(std::string_view name);
