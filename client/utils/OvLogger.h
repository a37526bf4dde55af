#pragma once

#include "runtime/value/Value.h"

/// The log: the newest 201 lines. It leaves the device only with a support ticket. Never give it passwords, session or device ids.
class OvLogger {
public:
    OvLogger() = delete;
    template<class... Values> static void log(const Values&... values) { keepLine({Value(values)...}, true); } ///< with the time
    template<class... Values> static void pushLog(const Values&... values) { keepLine({Value(values)...}, false); }
    static std::string getLog();
    static void logStackTrace();

private:
    static void keepLine(std::initializer_list<Value> values, bool withTime);
};
