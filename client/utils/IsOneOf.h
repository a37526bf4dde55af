/*
 * Searches a list from front to back with ==, so an empty list gives false; the second overload
 * accepts braced names.
 */
#pragma once

#include <algorithm>
#include <initializer_list>
#include <iterator>
#include <string_view>

bool isOneOf(const auto& thing, const auto& list) { return std::ranges::find(list, thing) != std::end(list); }
inline bool isOneOf(std::string_view name, std::initializer_list<std::string_view> names) {
    return std::ranges::find(names, name) != names.end();
}
