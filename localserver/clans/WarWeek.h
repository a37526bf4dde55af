#pragma once

#include <cstddef>
#include <cstdint>

/// A moment as clan wars count it: weeks begin on Mondays, at midnight in Greenwich.
struct WarWeek {
    int32_t number = 0;
    uint32_t day = 1; ///< to 7
    static WarWeek at(double time);
    static double startOf(int32_t week, uint32_t day);
    static uint32_t phaseOf(uint32_t day); ///< 0 before the rounds 1 and 2
    static uint32_t firstDayOf(uint32_t phase);
    static uint32_t daysOf(uint32_t phase);
    uint32_t phase() const { return phaseOf(day); }
};
