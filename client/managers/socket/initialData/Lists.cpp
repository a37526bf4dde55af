/*
 * Cuts a text at its commas; empty parts stay, so "12,,15" gives three.
 */
#include "client/managers/socket/initialData/Lists.h"

#include <ranges>

std::vector<std::string> splitTexts(const Value& text) {
    const std::string all = text.toText();
    std::vector<std::string> parts;
    for (const auto part : all | std::views::split(',')) parts.emplace_back(part.begin(), part.end());
    return parts;
}
