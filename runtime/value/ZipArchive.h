#pragma once

#include "runtime/value/Value.h"

struct ZipEntry {
    std::string name; ///< as the archive says it, "/" and ".." included: never a path on this device
    Value::Bytes bytes;
};

/// The entries of a zip archive in their order. Throws a runtime_error for a broken archive, and for one that is larger than allowed.
std::vector<ZipEntry> readZip(std::span<const uint8_t> archive, size_t mostEntries = 10'000, size_t mostBytes = 256 << 20);
