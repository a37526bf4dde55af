#pragma once

#include <string_view>

/// What something that doesn't exist yet answers: false, 0, "" or nothing.
struct Nothing {
    template<class T> operator T() const { return T(); }
};

/// Called where the game reaches for something that doesn't exist yet. Writes one log line for each name.
Nothing unbuilt(std::string_view name);
