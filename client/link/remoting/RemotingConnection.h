#pragma once

#include "runtime/base/Object.h"
#include "runtime/value/Value.h"

class HttpRequest;

/// The way to one gateway of remote services. Credentials go along with every call, until others replace them.
class RemotingConnection final : public Object {
public:
    explicit RemotingConnection(std::string_view gateway) : _gateway(gateway) {}
    const std::string& gateway() const { return _gateway; }

    void setCredentials(std::string_view userid, std::string_view password);
    void clearCredentials();
    Ref<HttpRequest> send(const std::string& target, const Value& args) const; ///< the target is "path.of.Service.method"

private:
    std::string _gateway;
    Value _credentials;
};
