/*
 * Declares static formatters for remaining seconds; no object can be constructed.
 */
#pragma once

#include <cstdint>
#include <string>

/// Texts of countdowns.
class TimeUtils {
public:
    TimeUtils() = delete;
    static std::string formatTimeLeft(int32_t seconds);
    static std::string formatTimeLeftWithDays(int32_t seconds);
};
