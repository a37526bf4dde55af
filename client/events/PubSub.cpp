#include "client/events/PubSub.h"

#include "client/utils/OvLogger.h"
#include "runtime/base/Turn.h"
#include "runtime/time/Timer.h"

int32_t PubSub::sub(std::string_view message, KrPubSub::Handler handler) {
    _messages[std::string(message)].push_back({++_lastToken, std::move(handler)});
    return _lastToken;
}

bool PubSub::pub(std::string_view message, const Argument& data) {
    if (!_messages.contains(message)) return false;
    after(0, this, [this, message = std::string(message), data] { deliver(message, data); });
    return true;
}

bool PubSub::remove(int32_t token) {
    for (auto& [message, subscriptions] : _messages) {
        if (std::erase_if(subscriptions, [token](const Subscription& subscription) { return subscription.token == token; })) return true;
    }
    return false;
}

/// Goes by position, from the newest subscription down, while handlers add and remove some. Whoever removes an older one moves down, too,
/// and is called again.
void PubSub::deliver(const std::string& message, const Argument& data) {
    const auto& subscriptions = _messages[message];
    for (size_t position = subscriptions.size(); position-- > 0;) {
        if (position >= subscriptions.size()) continue;
        const auto handler = subscriptions[position].handler; // it may remove itself
        try {
            handler(message, data);
        } catch (...) {
            handlerFailed(message, std::current_exception());
        }
    }
}

void PubSub::handlerFailed(const std::string& message, std::exception_ptr error) {
    OvLogger::log("Unable to publish message: " + describeError(error));
    if (message == MESSAGE_UNCAUGHT_ERROR) return; // publishing it would only call the same handler again
    after(0, this, [error] { std::rethrow_exception(error); });
}
