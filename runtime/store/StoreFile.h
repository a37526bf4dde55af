#pragma once

#include "runtime/value/Value.h"

// How stores are written: a mark, a checksum, and the content as AMF3.

Value::Bytes writeStoreFile(const Value& content);
Value readStoreFile(std::span<const uint8_t> file); ///< throws a runtime_error for a damaged one
