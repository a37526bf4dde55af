#pragma once

#include "runtime/value/Value.h"

/// What the zip of extra assets has brought.

Value::Bytes extraAsset(std::string_view name); ///< its file; empty for none
bool hasAsset(std::string_view name);           ///< there, or in the libraries
