/*
 * Converts between seconds since 1970 and the weeks and days of clan wars, with at() and startOf()
 * as opposites, and finds the phase of a day in `clanWar.json`.
 */
#include "localserver/clans/WarWeek.h"

#include "localserver/LocalServer.h"

#include <cmath>

namespace {
constexpr uint32_t DAYS = 7;
constexpr double FIRST_MONDAY = 4 * SECONDS_OF_A_DAY; // since the beginning of 1970
}

WarWeek WarWeek::at(double time) {
    // Rounding down keeps the day between 1 and 7 even for times before the first Monday. Noon of
    // day 18 since 1970 gives 14 days, so week 2, day 1.
    const double days = std::floor((time - FIRST_MONDAY) / SECONDS_OF_A_DAY), week = std::floor(days / DAYS);
    return {int32_t(week), uint32_t(days - week * DAYS) + 1};
}

double WarWeek::startOf(int32_t week, uint32_t day) { return FIRST_MONDAY + (double(week) * DAYS + day - 1) * SECONDS_OF_A_DAY; }

uint32_t WarWeek::phaseOf(uint32_t day) {
    static const Value phases = LocalServer::data("clanWar.json")["settings"]["clanWarsData"]["daysToPhases"];
    return phases[day].toUint();
}

uint32_t WarWeek::firstDayOf(uint32_t phase) {
    // Ends at day 7 for a phase that has no day. timeIn() counts on from the result, so the days
    // of a phase have to follow one another.
    uint32_t day = 1;
    while (day < DAYS && phaseOf(day) != phase) ++day;
    return day;
}

uint32_t WarWeek::daysOf(uint32_t phase) {
    uint32_t days = 0;
    for (uint32_t day = 1; day <= DAYS; ++day) days += phaseOf(day) == phase;
    return days;
}
