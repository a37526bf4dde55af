/*
 * Sends crash, error and install attribution messages to the log.
 */
#include "client/managers/data/Analytics.h"

#include "client/utils/MiscUtils.h"
#include "client/utils/OvLogger.h"
#include "runtime/base/Event.h"

// Has no fields, but must be complete where the destructor below deletes it through its
// unique_ptr.
struct Analytics::Tracker {};

Analytics::Analytics() = default;
Analytics::~Analytics() = default;

// For the log.

void Analytics::initCrashHandling() {
    static bool isReady = false; // the root and the game state both ask for it
    // The exchange returns the old value, so the first call logs and later ones do nothing.
    if (!std::exchange(isReady, true)) OvLogger::log("Uncaught errors are logged");
}

void Analytics::traceError(std::string_view message) {
    const std::string line(18, '/');
    for (const std::string& text : {line, line, std::string(), "ERROR : " + std::string(message), std::string(), line, line})
        OvLogger::log(text);
}

void Analytics::onAFConversionData(const Value& event) { OvLogger::log("install attribution:", MiscUtils::getTraceObject(event)); }
