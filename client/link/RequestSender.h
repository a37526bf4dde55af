#pragma once

#include "client/common/ManagerArea.h"
#include "runtime/value/Value.h"

/// Sends one message to the game server: its name, and its fields except for absent ones. Without a connection it is dropped, with a line
/// in the log.
class RequestSender {
public:
    using Fields = std::initializer_list<std::pair<std::string_view, Value>>;
    virtual void sendObjectToSocket(std::string_view cmd, Fields fields = {}) = 0;
    virtual bool useSocket() const { return true; } ///< false while the game is played on the device

protected:
    ~RequestSender() = default;
};

/// Base of a feature's requests. What happens on the device in place of one stands beside it, behind `useSocket`.
class FeatureRequests : public ManagerArea {
    friend class ServerRequests;

protected:
    using Fields = RequestSender::Fields;
    void sendObjectToSocket(std::string_view cmd, Fields fields = {}) { _sender->sendObjectToSocket(cmd, fields); }
    bool useSocket() const { return _sender->useSocket(); }
    template<class Items> static Value listOf(const Items& items) { return Value::list({items.begin(), items.end()}); }

private:
    RequestSender* _sender = nullptr; // owns this
};
