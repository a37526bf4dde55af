#pragma once

#include "runtime/value/Value.h"

/// Sends one message to the game server: its name, and its fields except for absent ones. Without a connection it is dropped, with a line
/// in the log.
class RequestSender {
public:
    using Fields = std::initializer_list<std::pair<std::string_view, Value>>;
    virtual void sendObjectToSocket(std::string_view cmd, Fields fields = {}) = 0;

protected:
    ~RequestSender() = default;
    template<class Items> static Value listOf(const Items& items) { return Value::list({items.begin(), items.end()}); }
};
