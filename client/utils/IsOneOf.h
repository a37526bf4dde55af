#pragma once

#include <algorithm>
#include <iterator>

bool isOneOf(const auto& thing, const auto& list) { return std::ranges::find(list, thing) != std::end(list); }
