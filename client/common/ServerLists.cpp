/*
 * Breaks separated texts into parts and brings both forms of a server's table into one map.
 */
#include "client/common/ServerLists.h"

#include "runtime/value/Numbers.h"

#include <ranges>

std::vector<std::string> splitTexts(const Value& text, char separator) {
    const std::string all = text.toText();
    std::vector<std::string> parts;
    for (const auto part : all | std::views::split(separator)) parts.emplace_back(part.begin(), part.end());
    return parts;
}

std::map<uint32_t, Value> numberedValues(const Value& table) {
    std::map<uint32_t, Value> values;
    uint32_t place = 0;
    for (const Value& value : table.items()) {
        // An empty place is left out but still counted: 5, null, 7 gives 0 and 2 as keys.
        if (!value.isNothing()) values.emplace(place, value);
        ++place;
    }
    // Names that are no numbers become -1 and drop out.
    for (const auto& [name, value] : table.fields())
        if (const auto number = wholeNumber(parseNumber(name).value_or(-1)); number && *number >= 0) values.emplace(*number, value);
    return values;
}
