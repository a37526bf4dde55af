#pragma once

#include "client/events/KrPubSub.h"

#include <exception>
#include <vector>

/// The engine of a message bus.
class PubSub final : public Object {
public:
    int32_t sub(std::string_view message, KrPubSub::Handler handler);
    bool pub(std::string_view message, const Argument& data = {}); ///< answers whether the message has ever had a subscriber
    bool remove(int32_t token);

private:
    struct Subscription {
        int32_t token;
        KrPubSub::Handler handler;
    };
    void deliver(const std::string& message, const Argument& data);
    void handlerFailed(const std::string& message, std::exception_ptr error);

    int32_t _lastToken = -1;
    std::map<std::string, std::vector<Subscription>, std::less<>> _messages;
};
