#pragma once

#include "runtime/value/Value.h"

#include <map>

/// What goes wrong on purpose with the answers to some requests, by the request's name.
struct Trouble {
    double delay = 0;       ///< in seconds
    Value refusal = {};     ///< is answered instead: an object, or just the text that says why
    bool isLost = false;    ///< no answer comes
    bool isGarbled = false; ///< nobody can read it
    uint32_t spoiling = 0;  ///< parts of it are odd or missing: a number for each variant
};
using Troubles = std::map<std::string, Trouble, std::less<>>;

Value::Bytes garbled(Value::Bytes bytes);       ///< they mean nothing any more
Value spoiled(Value message, uint32_t variant); ///< some parts are odd or missing, the same ones each time
