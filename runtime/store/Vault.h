#pragma once

#include "runtime/value/Value.h"

#include <filesystem>

/// Encrypts what only this installation may read. Its random key lies in a file that only the user can read.
class Vault {
public:
    explicit Vault(const std::filesystem::path& folder);
    static bool isLocked(std::span<const uint8_t> bytes);
    Value::Bytes lock(std::span<const uint8_t> bytes) const;
    Value::Bytes unlock(std::span<const uint8_t> locked) const; ///< throws a runtime_error for what was changed or has another key

private:
    Value::Bytes key() const;
    std::filesystem::path _keyFile;
};
