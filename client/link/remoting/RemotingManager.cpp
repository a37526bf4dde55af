/*
 * Keeps the services by ID and their connections by gateway, and is the source of all events about
 * them. Event types are joined with an address, so listeners are registered under the same joined
 * text that the services dispatch.
 */
#include "client/link/remoting/RemotingManager.h"

#include "client/link/remoting/RemotingConnection.h"

namespace {
void require(std::string_view value, const char* name) {
    if (value.empty()) throw std::invalid_argument("Parameter " + std::string(name) + " cannot be null");
}
}

RemotingManager::RemotingManager() = default;
RemotingManager::~RemotingManager() = default;

void RemotingManager::createService(std::string_view id, std::string_view gateway, std::string_view path,
                                    const RemotingSettings& settings) {
    require(id, "id");
    require(gateway, "gateway");
    require(path, "service");
    auto& connection = _connections[std::string(gateway)];
    // Services at one gateway share the connection and, with it, the credentials.
    if (!connection) connection = make<RemotingConnection>(gateway);
    // An ID that is in use gets the new service in place of the old one.
    _services.insert_or_assign(std::string(id), make<RemotingService>(connection, path, settings));
}

Ref<RemotingService> RemotingManager::getService(std::string_view id) const {
    require(id, "id");
    const auto found = _services.find(id);
    if (found == _services.end()) throw std::invalid_argument("Service " + std::string(id) + "not available");
    return found->second;
}

void RemotingManager::disposeService(std::string_view id) {
    const auto found = _services.find(id);
    if (found == _services.end()) return;
    // The gateway's text belongs to the connection, which the service still holds, so this goes
    // before the service is erased. Other services keep the old connection by their own reference.
    _connections.erase(found->second->gateway());
    _services.erase(found);
}

void RemotingManager::addConnectionEventListener(std::string_view type, std::string_view gateway, const Callback& handler) {
    addListener(std::string(type) + std::string(gateway), handler);
}

void RemotingManager::addServiceEventListener(std::string_view type, std::string_view id, const Callback& handler) {
    // Type "retry", gateway "G" and path "P" give "retryGP". The service must exist at this
    // moment, as getService() throws otherwise.
    addListener(std::string(type) + getService(id)->address(), handler);
}
