#pragma once

#include "runtime/base/Event.h"

/// What happens to the calls of a remote service.
struct CallEvent final : Event {
    static constexpr const char* REQUEST_SENT = "requestSent";
    static constexpr const char* RETRY = "retry";
    static constexpr const char* TIMEOUT = "timedout";             ///< given up
    static constexpr const char* SERVICE_HALTED = "serviceHalted"; ///< nothing is sent any more
    static constexpr const char* SERVICE_AUTHENTICATE_SUCCESS = "authenticateSuccess";
    static constexpr const char* SERVICE_AUTHENTICATE_ERROR = "authenticateError";
    static constexpr const char* SERVICE_LOGOUT_SUCCESS = "logoutSuccess";
    static constexpr const char* SERVICE_LOGOUT_ERROR = "logoutError";

    CallEvent(std::string type, std::string_view method, Value args, Value rawData = {})
        : Event(std::move(type)), method(method), args(std::move(args)), rawData(std::move(rawData)) {}

    std::string method;
    Value args;
    Value rawData; ///< the result or fault of a login or log-out
};
