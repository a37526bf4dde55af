#pragma once

#include "runtime/value/Value.h"

#include <stdexcept>

struct JsonError : std::runtime_error {
    JsonError(const std::string& problem, size_t position);
    size_t position; ///< in bytes, from 0
};

Value readJson(std::string_view text); ///< throws a JsonError

/// Absent fields are left out. Numbers that JSON doesn't have become null, dates their milliseconds, bytes Base64. A list that has names,
/// too, becomes an object.
std::string writeJson(const Value& value);
