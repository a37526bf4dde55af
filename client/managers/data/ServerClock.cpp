#include "client/managers/data/ServerClock.h"

#include "client/data/WordFilter.h"
#include "runtime/time/Loop.h"

namespace {
// Text in small letters, byte for byte: also "Ä" to "Þ" take as many as before.
std::string inSmallLetters(std::string_view text) {
    std::string letters(text);
    uint8_t before = 0;
    for (char& letter : letters) {
        const auto byte = uint8_t(letter);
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
void ServerClock::updateCurrentTime() { _currentTime = _lastSetTime + (Loop::current().date() - _deviceTimeWhenSet) / 1000; }

std::string ServerClock::getCensoredString(std::string_view text) {
    std::string censored(text);
    std::string letters = inSmallLetters(text);
    for (const std::string_view badWord : wordFilter) {
        for (size_t place = 0; (place = letters.find(badWord, place)) != letters.npos; place += wordFilterFix.size()) {
            censored.replace(place, badWord.size(), wordFilterFix);
            letters.replace(place, badWord.size(), wordFilterFix);
        }
    }
    return censored;
}
