#pragma once

#include "runtime/value/Value.h"

// Chance that nobody can guess, for keys and ids. What the game draws comes from `Chance`.

Value::Bytes secureBytes(size_t count);
std::string randomUuid(); ///< version 4, in lower case: "0b2c…-…"
