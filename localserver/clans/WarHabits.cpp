/*
 * Works out when made-up players join a war and attack in it, without storing anything. Each
 * answer is mixed from the week, phase, player and occasion, so asking again gives the same moment
 * as long as `clanWar.json` stays the same. isWilling() decides first whether a deed happens at
 * all, then timeIn() picks its day and hour.
 */
#include "localserver/clans/WarHabits.h"

#include "localserver/LocalServer.h"
#include "localserver/clans/WarWeek.h"

namespace {
const Value& rules() {
    static const Value rules = LocalServer::data("clanWar.json");
    return rules;
}

/// From 0 to 1, always the same for the same numbers.
double lot(std::initializer_list<uint32_t> numbers) {
    uint32_t mixed = 2'166'136'261u;
    for (const uint32_t number : numbers) {
        mixed = (mixed ^ number) * 16'777'619;
        mixed ^= mixed >> 15;
        mixed *= 2'246'822'519u;
        mixed ^= mixed >> 13;
    }
    // Stays below 1, so a chance of 0 never comes true and one of 1 always does. In timeIn(), 0.9
    // of 2 days is cut to 1, the second day, and never reaches a third.
    return mixed / 4'294'967'296.0;
}

// Goes first into the mix, so that willingness, day and time of the same deed are drawn apart from
// each other.
enum Question : uint32_t { IsWilling, Day, Time };

double timeIn(int32_t week, uint32_t phase, uint32_t playerID, uint32_t occasion) {
    const Value& habits = rules()["madeUpPlayers"];
    const double first = habits["firstHour"].toReal(0), last = habits["lastHour"].toReal(0);
    const auto answer = [&](Question question) { return lot({question, uint32_t(week), phase, playerID, occasion}); };
    const uint32_t day = WarWeek::firstDayOf(phase) + uint32_t(answer(Day) * WarWeek::daysOf(phase));
    return WarWeek::startOf(week, day) + (first + (last - first) * answer(Time)) * 3600;
}

bool isWilling(const char* deed, int32_t week, uint32_t phase, uint32_t playerID, uint32_t occasion) {
    return lot({IsWilling, uint32_t(week), phase, playerID, occasion}) < rules()["madeUpPlayers"][deed].toReal(0);
}
}

std::optional<double> timeOfJoining(int32_t week, uint32_t playerID) {
    if (!isWilling("join", week, 0, playerID, 0)) return {};
    return timeIn(week, 0, playerID, 0);
}

std::vector<double> timesOfAttacks(int32_t week, uint32_t round, uint32_t playerID) {
    // Filled in the order of the attempts, which need not be the order of time.
    std::vector<double> times;
    for (uint32_t attack = 0; attack < attacksPerRound(); ++attack)
        if (isWilling("attack", week, round, playerID, attack)) times.push_back(timeIn(week, round, playerID, attack));
    return times;
}

uint32_t attacksPerRound() { return rules()["attacksPerRound"].toUint(); }
