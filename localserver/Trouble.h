#pragma once

#include "runtime/value/Value.h"

#include <map>

/// What goes wrong on purpose with the answers to some requests, by the request's name.
struct Trouble {
    double delay = 0;       ///< in seconds
    Value refusal = {};     ///< is answered instead: an object, or just the text that says why
    bool isLost = false;    ///< no answer comes
    bool isGarbled = false; ///< nobody can read it
};
using Troubles = std::map<std::string, Trouble, std::less<>>;

/// Bytes that mean nothing any more.
inline Value::Bytes garbled(Value::Bytes bytes) {
    for (uint8_t& byte : bytes) byte = uint8_t(~byte);
    return bytes;
}
