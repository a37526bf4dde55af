/*
 * Carries the server's time forward with the device's clock, reads the server's dates and edits
 * texts. The time is set once from the server and then recalculated from that point. The text
 * helpers keep no state and return changed copies.
 */
#include "client/managers/data/ServerClock.h"

#include "client/data/WordFilter.h"
#include "runtime/time/Loop.h"

#include <charconv>

namespace {
// Text in small letters, byte for byte: also "Ä" to "Þ" take as many as before.
std::string inSmallLetters(std::string_view text) {
    std::string letters(text);
    uint8_t before = 0;
    for (char& letter : letters) {
        const auto byte = uint8_t(letter);
        // In UTF-8 these letters are 0xC3 and a second byte, and their small forms lie 0x20
        // higher: "Ä" is C3 84 and becomes C3 A4.
        const bool isAccented = before == 0xC3 && byte >= 0x80 && byte <= 0x9E;
        if (isAccented || (byte >= 'A' && byte <= 'Z')) letter = char(byte + 0x20);
        before = byte;
    }
    return letters;
}
}

void ServerClock::setCurrentTime(double seconds) {
    _currentTime = _lastSetTime = seconds;
    _deviceTimeWhenSet = Loop::current().date();
}
// Counts from the last set time instead of adding steps, so the number of calls doesn't matter.
// The device counts milliseconds: 5000 after a set time of 100 gives 105.
void ServerClock::updateCurrentTime() { _currentTime = _lastSetTime + (Loop::current().date() - _deviceTimeWhenSet) / 1000; }

double ServerClock::convertStringIntoDate(std::string_view date) {
    const auto numberAt = [date](size_t place, size_t length) {
        int number = 0;
        // Parts beyond the end of a short text stay 0, so a date without a time means midnight.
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

std::string ServerClock::replaceStringInText(std::string_view text, std::string_view placeholder, std::string_view value) {
    std::string replaced(text);
    if (const size_t place = text.find(placeholder); place != text.npos) replaced.replace(place, placeholder.size(), value);
    return replaced;
}

std::string ServerClock::getCensoredString(std::string_view text) {
    std::string censored(text);
    std::string letters = inSmallLetters(text);
    for (const std::string_view badWord : wordFilter) {
        // Both copies get the same replacement, so a place found in `letters` fits `censored` even
        // after the length has changed. The search goes on behind the mask.
        for (size_t place = 0; (place = letters.find(badWord, place)) != letters.npos; place += wordFilterFix.size()) {
            censored.replace(place, badWord.size(), wordFilterFix);
            letters.replace(place, badWord.size(), wordFilterFix);
        }
    }
    return censored;
}
