#pragma once

#include "runtime/value/Value.h"

/// Values as packed bytes, or as a text of them.
class Serializer {
public:
    Serializer() = delete;
    static Value::Bytes serialize(const Value& object);
    static std::string serializeToString(const Value& object);
    // Nothing, and a line in the log, for what is damaged.
    static Value deserialize(std::span<const uint8_t> bytes);
    static Value deserializeFromString(std::string_view text);
};
