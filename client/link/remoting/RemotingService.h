#pragma once

#include "client/link/remoting/CallEvent.h"
#include "client/link/remoting/RemotingReply.h"

#include <vector>

class Cache;
class HttpRequest;
class RemotingCall;
class RemotingConnection;

/// How patient a service is with its server. Times are in milliseconds.
struct RemotingSettings {
    double callTimeout = 9000;      ///< after which a call is sent again, or given up; 0 waits for ever
    int maxRetries = 3;             ///< 0 waits for ever, too
    bool useLimiter = true;         ///< a call is dropped while the same one is under way
    bool useCache = false;          ///< a result also answers the same call later on
    double cacheExpireTimeout = -1; ///< after which all results are forgotten; -1 is never
};

/// A service behind a gateway. When it goes, nothing more is heard of its calls.
class RemotingService final : public Object {
public:
    RemotingService(const Ref<RemotingConnection>& connection, std::string_view path, const RemotingSettings& settings);
    ~RemotingService() override;

    /// Neither function is called when the call is dropped or given up: `RemotingManager` tells.
    void call(std::string_view method, const Value& args, RemotingReply result, RemotingReply fault);
    void authenticate(std::string_view userid, std::string_view password); ///< the outcome is an event, as with `logout()`
    void logout();
    void giveUp(std::string_view method); ///< nothing more is heard of these calls
    const std::string& gateway() const;
    std::string address() const { return gateway() + _path; }

    // For its calls.
    const RemotingSettings& settings() const { return _settings; }
    Ref<HttpRequest> send(std::string_view method, const Value& args) const;
    void callEnded(const RemotingCall& call);
    void report(const char* type, std::string_view method, const Value& args, const Value& rawData = {}) const;

private:
    void callForEvent(const char* method, const char* success, const char* error);

    Ref<RemotingConnection> _connection;
    std::string _path;
    RemotingSettings _settings;
    Ref<Cache> _cache;
    std::vector<Ref<RemotingCall>> _calls; // under way
};
