/*
 * Runs the server's time on between logins with the device's clock, and reads the server's dates.
 */
#include "client/game/ServerClock.h"

#include "runtime/time/Loop.h"

#include <charconv>

void ServerClock::setCurrentTime(double seconds) {
    _currentTime = _lastSetTime = seconds;
    _deviceTimeWhenSet = Loop::current().date();
}
// Counts from the last set time and not from the current one, so repeated calls don't add up. Set
// to 1000, it is 1002.5 after 2500 ms.
void ServerClock::updateCurrentTime() { _currentTime = _lastSetTime + (Loop::current().date() - _deviceTimeWhenSet) / 1000; }

double ServerClock::convertStringIntoDate(std::string_view date) {
    const auto numberAt = [date](size_t place, size_t length) {
        int number = 0;
        // Places beyond the end give 0, so "2026-01-31" is read as midnight.
        if (place < date.size()) std::from_chars(date.data() + place, date.data() + std::min(place + length, date.size()), number);
        return number;
    };
    std::tm time{};
    time.tm_year = numberAt(0, 4) - 1900;
    time.tm_mon = numberAt(5, 2) - 1;
    time.tm_mday = numberAt(8, 2);
    time.tm_hour = numberAt(11, 2);
    time.tm_min = numberAt(14, 2);
    time.tm_sec = numberAt(17, 2);
    return dateOf(time);
}
