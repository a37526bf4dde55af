#pragma once

#include <string>

/// The time that is left, as short as its length allows.
class KrCountdownTimerText {
public:
    KrCountdownTimerText() = delete;
    static std::string getCountdownTimerText(double seconds);
};
