#pragma once

#include "runtime/value/Value.h"

/// Writes messages out for developers. Passwords and ids that could sign somebody in are masked.
class MiscUtils {
public:
    MiscUtils() = delete;
    static bool isSecret(std::string_view name); ///< a member of that name is masked
    /// A line for each member, and those of their members down to a depth.
    static std::string getTraceObject(const Value& value, int depth = 0, int indent = 0);
    static void traceObject(const Value& value, int depth = 0, int indent = 0); ///< to the debug output
};
