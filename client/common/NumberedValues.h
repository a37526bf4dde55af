#pragma once

#include "runtime/value/Value.h"

#include <map>

/// What a list holds by place, or an object under names that are numbers, in the order of the numbers. Servers send tables in both forms.
std::map<uint32_t, Value> numberedValues(const Value& table);
