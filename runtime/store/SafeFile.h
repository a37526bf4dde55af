#pragma once

#include "runtime/value/Value.h"

#include <filesystem>
#include <optional>

// Files that only the user can read. Problems are thrown as system_errors.

std::optional<Value::Bytes> readFile(const std::filesystem::path& path); ///< none when it isn't there

/// Writes a new file and then puts it in the place of the old one, so that there is always a whole file.
void replaceFile(const std::filesystem::path& path, std::span<const uint8_t> bytes);

/// The same with a new file that somebody else has written.
void putInPlace(const std::filesystem::path& fresh, const std::filesystem::path& path);

/// A name for a damaged file's copy beside it, which no earlier one has: "a.store.damaged", "a.store.damaged2" …
std::filesystem::path nameAside(const std::filesystem::path& path);
