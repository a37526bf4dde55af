#pragma once

#include "runtime/value/Value.h"

#include <optional>

// Bytes packed and written as text. Where something can't be decoded, there is no result.

constexpr size_t MOST_UNPACKED = 64 << 20;

Value::Bytes zlibPack(std::span<const uint8_t> bytes);
std::optional<Value::Bytes> zlibUnpack(std::span<const uint8_t> packed,
                                       size_t most = MOST_UNPACKED); ///< bytes behind the stream are ignored
std::string percentEncoded(std::string_view text);                   ///< for a value in an address
std::string toBase64(std::span<const uint8_t> bytes);
std::optional<Value::Bytes> fromBase64(std::string_view text); ///< blanks and new lines are allowed
