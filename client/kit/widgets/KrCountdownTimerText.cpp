/*
 * Drops fractions and leading zero units, but keeps minutes and seconds: 59.9 gives "00:59", 3725
 * gives "01:02:05" and 90061 gives "1:01:01:01".
 */
#include "client/kit/widgets/KrCountdownTimerText.h"

#include <algorithm>
#include <cstdint>

std::string KrCountdownTimerText::getCountdownTimerText(double seconds) {
    const auto left = int64_t(std::max(seconds, 0.0));
    const auto twoDigits = [](int64_t number) { return (number < 10 ? "0" : "") + std::to_string(number); };
    const int64_t days = left / 86400, hours = left / 3600 % 24;
    // Negative times have become 0 by now and read "00:00".
    std::string text = days > 0 ? std::to_string(days) + ":" : "";
    if (days > 0 || hours > 0) text += twoDigits(hours) + ":";
    return text + twoDigits(left / 60 % 60) + ":" + twoDigits(left % 60);
}
