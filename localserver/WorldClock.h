#pragma once

#include "runtime/value/Value.h"

/// The world's clock is the machine's, but it never goes back: where somebody sets the machine's back, it goes on from where it was. So
/// nothing that comes with time comes twice, or has to be waited for twice. When the machine's is set right again, both are the same.
class WorldClock {
public:
    explicit WorldClock(const Value& kept); ///< absent for a new world
    Value kept() const;
};

constexpr double SECONDS_OF_A_DAY = 86'400;
double worldTime();                 ///< whole seconds since 1970
void passWorldTime(double seconds); ///< at once: for scripts
std::string dateText(double time);  ///< "2026-12-24 05:20:00", as clients read dates
/// How long a timer for that moment may wait; then it looks again. Meanwhile the machine may sleep, or its clock be set.
double secondsUntil(double time);
double worldDay(); ///< whole days since 1970; one begins at midnight in Greenwich, wherever the player is
