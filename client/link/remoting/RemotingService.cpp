/*
 * Decides whether a remote call goes out: a halted manager has it reported, the limiter drops a
 * repeat silently, the cache answers it, and only then is a RemotingCall made. Calls under way are
 * owned here and use send(), report() and callEnded() in return. Login and log-out take the same
 * path, but their outcome becomes an event.
 */
#include "client/link/remoting/RemotingService.h"

#include "client/link/remoting/Cache.h"
#include "client/link/remoting/RemotingCall.h"
#include "client/link/remoting/RemotingConnection.h"
#include "client/link/remoting/RemotingManager.h"
#include "runtime/net/HttpRequest.h"
#include "runtime/value/Json.h"

RemotingService::RemotingService(const Ref<RemotingConnection>& connection, std::string_view path, const RemotingSettings& settings)
    : _connection(connection), _path(path), _settings(settings),
      _cache(settings.useCache ? make<Cache>(settings.cacheExpireTimeout) : nullptr) {}

RemotingService::~RemotingService() = default;

void RemotingService::call(std::string_view method, const Value& args, RemotingReply result, RemotingReply fault) {
    // More than 10 calls given up halt every service, so the 11th does it, until tryAgain() sets
    // the count to 0.
    if (RemotingManager::gi()->isHalted()) return report(CallEvent::SERVICE_HALTED, method, args);
    const auto isSame = [&](const Ref<RemotingCall>& other) { return other->isFor(method, args); };
    if (_settings.useLimiter && std::ranges::any_of(_calls, isSame)) return;
    if (_cache) {
        const std::string key = std::string(method) + writeJson(args);
        // Here the result function runs before call() returns.
        if (_cache->isCached(key)) return result(_cache->getCachedObject(key));
        result = [cache = _cache, key, result = std::move(result)](const Value& value) mutable {
            // cacheObject() throws for nothing, so such a result is handed on without being kept.
            // Faults don't pass through here and aren't kept.
            if (!value.isNothing()) cache->cacheObject(key, value);
            result(value);
        };
    }
    const auto call = make<RemotingCall>(*this, method, args, std::move(result), std::move(fault));
    // Listed before it is sent, since the list owns the call and the limiter searches it.
    _calls.push_back(call);
    call->execute();
}

void RemotingService::authenticate(std::string_view userid, std::string_view password) {
    // Set first, so that the login call itself carries them.
    _connection->setCredentials(userid, password);
    callForEvent("login", CallEvent::SERVICE_AUTHENTICATE_SUCCESS, CallEvent::SERVICE_AUTHENTICATE_ERROR);
}

void RemotingService::logout() { callForEvent("logout", CallEvent::SERVICE_LOGOUT_SUCCESS, CallEvent::SERVICE_LOGOUT_ERROR); }

void RemotingService::callForEvent(const char* method, const char* success, const char* error) {
    const auto reporting = [&](const char* type) {
        return [this, method, type](const Value& outcome) {
            // Cleared before the report, so that credentials a listener sets in response aren't
            // wiped.
            _connection->clearCredentials();
            report(type, method, Value::list(), outcome);
        };
    };
    call(method, Value::list(), reporting(success), reporting(error));
}

void RemotingService::giveUp(std::string_view method) {
    // Only the method counts, so calls with different arguments go together, with neither reply
    // nor event.
    std::erase_if(_calls, [&](const Ref<RemotingCall>& call) { return call->method() == method; });
}

const std::string& RemotingService::gateway() const { return _connection->gateway(); }

Ref<HttpRequest> RemotingService::send(std::string_view method, const Value& args) const {
    return _connection->send(_path + "." + std::string(method), args);
}

void RemotingService::callEnded(const RemotingCall& call) { std::erase(_calls, &call); }

void RemotingService::report(const char* type, std::string_view method, const Value& args, const Value& rawData) const {
    // The address at the end of the type matches what addServiceEventListener() registers.
    RemotingManager::gi()->dispatch(CallEvent(type + address(), method, args, rawData));
}
