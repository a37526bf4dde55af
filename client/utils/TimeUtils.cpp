/*
 * Turns a number of seconds into countdown text, as a clock up to one whole day and as days and
 * hours in a translated text beyond that.
 */
#include "client/utils/TimeUtils.h"

#include "client/texts/KrLanguageManager.h"
#include "client/texts/TextChanges.h"

#include <algorithm>

namespace {
std::string twoDigits(int32_t number) { return (number < 10 ? "0" : "") + std::to_string(number); }
}

std::string TimeUtils::formatTimeLeft(int32_t seconds) {
    seconds = std::max(seconds, 0);
    const int32_t hours = seconds / 3600;
    // Hours are left out at 0 and never padded: 3725 gives 1:02:05, 65 gives 01:05.
    return (hours > 0 ? std::to_string(hours) + ":" : "") + twoDigits(seconds / 60 % 60) + ":" + twoDigits(seconds % 60);
}

std::string TimeUtils::formatTimeLeftWithDays(int32_t seconds) {
    constexpr int32_t day = 86400;
    // Exactly 86400 still reads 24:00:00, while 90000 fills in 1 day and 1 hour.
    if (seconds <= day) return formatTimeLeft(seconds);
    return TextChanges::fillText(KrLanguageManager::gi()->getText("general_daysAndHours"),
                                 {{"%DAYS%", std::to_string(seconds / day)}, {"%HOURS%", std::to_string(seconds % day / 3600)}});
}
