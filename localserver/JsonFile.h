#pragma once

#include "runtime/value/Value.h"

#include <filesystem>

// What the server knows and keeps lies in files that people can read and edit.

Value readJsonFile(const std::filesystem::path& file); ///< absent when there is none; an error that names the file when it can't be read
void writeJsonFile(const std::filesystem::path& file, const Value& object); ///< a line for each field

/// The first entry of a list that has this ID, in a field such as "packID"; absent without one.
const Value& entryOf(const Value& list, std::string_view idName, const Value& id);
