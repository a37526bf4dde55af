/*
 * Reads the device's clocks in milliseconds and converts dates to calendar fields and back.
 */
#include "runtime/time/Clock.h"

#include <chrono>

namespace {
template<class ClockType> double read() { return std::chrono::duration<double, std::milli>(ClockType::now().time_since_epoch()).count(); }
} // namespace

std::tm localTime(double date) {
    // Rounds down before 1970, too: -500 becomes second -1, not 0.
    const auto seconds = std::time_t(std::floor(date / 1000));
    std::tm local{};
    localtime_r(&seconds, &local);
    return local;
}

double dateOf(std::tm localTime) {
    localTime.tm_isdst = -1; // whether summer time holds is up to the date
    return 1000.0 * double(std::mktime(&localTime));
}

RealClock::RealClock() : _start(read<std::chrono::steady_clock>()) {}

// The steady clock ignores changes to the device's time, so this never runs backwards, while
// `date` follows them.
double RealClock::now() const { return read<std::chrono::steady_clock>() - _start; }

double RealClock::date() const { return read<std::chrono::system_clock>(); }
