#pragma once

#include "runtime/base/Event.h"

/// What happens to an `MvSocket`.
struct MvSocketEvent final : Event {
    static constexpr const char* CONNECTING = "MvSocketEvent_connecting";
    static constexpr const char* CONNECTED = "MvSocketEvent_connected";
    static constexpr const char* CLOSED = "MvSocketEvent_closed"; ///< by either side
    static constexpr const char* IO_ERROR = "MvSocketEvent_ioError";
    static constexpr const char* SECURITY_ERROR = "MvSocketEvent_securityError";
    static constexpr const char* DATA_RECEIVED = "MvSocketEvent_dataReceived"; ///< some bytes, not looked at yet
    static constexpr const char* DATA_PROGRESS = "MvSocketEvent_dataProgress";
    static constexpr const char* DATA_AVAILABLE = "MvSocketEvent_dataAvailable"; ///< one object or several

    explicit MvSocketEvent(const char* type, uint32_t bytesLoaded = 0, uint32_t bytesTotal = 0)
        : Event(type), bytesLoaded(bytesLoaded), bytesTotal(bytesTotal) {}

    uint32_t bytesLoaded; ///< of the object that is arriving, in DATA_PROGRESS
    uint32_t bytesTotal;
};
