#pragma once

#include "client/common/Singleton.h"
#include "client/link/remoting/RemotingService.h"

#include <map>

/// Calls methods of services on the web, by AMF remoting. Services have ids; those behind the same gateway share a connection.
///
/// Listeners belong to an address, not to the service there: they also hear of one that is made again.
class RemotingManager final : public EventSource, public Singleton<RemotingManager> {
public:
    static constexpr const char* FORMAT_ERROR = "formatError"; ///< of a gateway: an answer that can't be read

    RemotingManager();
    ~RemotingManager() override;

    void createService(std::string_view id, std::string_view gateway, std::string_view path, const RemotingSettings& settings = {});
    Ref<RemotingService> getService(std::string_view id) const; ///< an error for an unknown id
    void disposeService(std::string_view id);                   ///< the next one at its gateway gets a new connection

    void addConnectionEventListener(std::string_view type, std::string_view gateway, const Callback& handler);
    void addServiceEventListener(std::string_view type, std::string_view id, const Callback& handler); ///< types are those of `CallEvent`

    // After too many calls that were given up, nothing is sent until the player tries again.
    void countTimeout() { ++_timeouts; }
    void tryAgain() { _timeouts = 0; }
    bool isHalted() const { return _timeouts > MAX_TIMEOUTS_BEFORE_HALT; }

private:
    static constexpr uint32_t MAX_TIMEOUTS_BEFORE_HALT = 10;

    std::map<std::string, Ref<RemotingService>, std::less<>> _services;
    std::map<std::string, Ref<RemotingConnection>, std::less<>> _connections; // by gateway
    uint32_t _timeouts = 0;
};
