/*
 * Trims names and tests them against the reserved one; only spaces count as blanks, and a name of
 * spaces alone becomes empty.
 */
#include "client/screens/PlayerName.h"

#include <algorithm>
#include <cctype>

std::string withoutOuterBlanks(std::string_view typed) {
    const size_t begin = typed.find_first_not_of(' ');
    // For " Bo " the first letter is at 1 and the last at 2, so 2 + 1 - 1 = 2 characters are kept.
    return begin == typed.npos ? "" : std::string(typed.substr(begin, typed.find_last_not_of(' ') + 1 - begin));
}

bool isReservedName(std::string_view name) {
    // The letter passes through `uint8_t` because `tolower` must not get a negative value.
    // "SERVER" matches, "server1" doesn't.
    return std::ranges::equal(name, std::string_view("server"), {}, [](uint8_t letter) { return std::tolower(letter); });
}
