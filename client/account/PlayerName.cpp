#include "client/account/PlayerName.h"

#include <algorithm>
#include <cctype>

bool isReservedName(std::string_view name) {
    return std::ranges::equal(name, std::string_view("server"), {}, [](uint8_t letter) { return std::tolower(letter); });
}
