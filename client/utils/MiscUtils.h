#pragma once

#include "runtime/value/Value.h"

/// Writes messages and numbers out for developers. Passwords and ids that could sign somebody in are masked.
class MiscUtils {
public:
    MiscUtils() = delete;
    static bool isSecret(std::string_view name); ///< a member of that name is masked
    /// A line for each member, and those of their members down to a depth.
    static std::string getTraceObject(const Value& value, int depth = 0, int indent = 0);
    static void traceObject(const Value& value, int depth = 0, int indent = 0); ///< to the debug output
    static std::string getNumberAsHexString(uint32_t number, uint32_t minimumDigits = 1, std::string_view prefix = "0x");
};
