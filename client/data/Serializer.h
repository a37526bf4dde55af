#pragma once

#include "runtime/value/Value.h"

/// Packs values into texts that a local store can hold: AMF3, compressed, as Base64.
class Serializer {
public:
    Serializer() = delete;
    static std::string toBase64(std::span<const uint8_t> bytes);
    static Value::Bytes fromBase64(std::string_view text);
    static Value::Bytes serialize(const Value& object);
    static std::string serializeToString(const Value& object);
    static Value deserialize(std::span<const uint8_t> bytes); ///< absent when the bytes hold nothing readable
    static Value deserializeFromString(std::string_view text);
};
