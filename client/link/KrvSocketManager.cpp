/*
 * Owns one MvSocket at a time and sends its events on under their own type, so that listeners can
 * stay subscribed to the manager while each connect replaces the socket behind it. connect has to
 * come before sendCommand, since it makes the socket. An event passed on carries its type alone,
 * so a listener fetches what has arrived from mvSocket. Errors aren't dispatched here: they go to
 * analytics with the socket's last error text.
 */
#include "client/link/KrvSocketManager.h"

#include "client/common/Singleton.h"
#include "client/game/KrDataManager.h"
#include "client/link/MvSocket.h"
#include "client/services/Analytics.h"
#include "client/utils/OvLogger.h"

KrvSocketManager::KrvSocketManager() = default;
KrvSocketManager::~KrvSocketManager() = default;

KrvSocketManager* KrvSocketManager::getInstance() {
    static Ref<KrvSocketManager> instance;
    if (!instance) {
        instance = make<KrvSocketManager>();
        singletons::remember([] { instance = nullptr; });
    }
    return instance.get();
}

bool KrvSocketManager::isConnected() const { return mvSocket && mvSocket->isConnected(); }

void KrvSocketManager::connect(const std::string& host, uint32_t newPort) {
    if (isConnected()) throw std::logic_error("SocketManager :: connect() - Already connected");
    // An empty host and port 0 leave the stored values as they are. As port starts at 0, a first
    // call without one throws unless the field has been set directly.
    if (!host.empty()) domain = host;
    if (newPort > 0) port = newPort;
    if (port == 0) throw std::invalid_argument("SocketManager :: connect() - Invalid port number!");
    OvLogger::log("KrvSocketManager::connect $domain:" + host + " $port:" + std::to_string(port));

    mvSocket = make<MvSocket>();
    mvSocket->on(MvSocketEvent::CONNECTED, this, &KrvSocketManager::passOn);
    mvSocket->on(MvSocketEvent::CLOSED, this, &KrvSocketManager::passOn);
    mvSocket->on(MvSocketEvent::DATA_AVAILABLE, this, &KrvSocketManager::passOn);
    mvSocket->on(MvSocketEvent::IO_ERROR, this, &KrvSocketManager::failed);
    mvSocket->on(MvSocketEvent::SECURITY_ERROR, this, &KrvSocketManager::forbidden);
    mvSocket->connect(domain, port);
}

void KrvSocketManager::sendCommand(std::string_view name, const Value& parameters) {
    Value command = Value::object({{"cmd", name}});
    // The fields lie beside cmd in one flat object, not in an object of their own.
    for (const auto& [field, value] : parameters.fields()) command.set(field, value);
    mvSocket->sendObject(command);
}

void KrvSocketManager::close() {
    if (mvSocket) mvSocket->close();
}

void KrvSocketManager::passOn(const Event& event) { dispatch(event.type); }
void KrvSocketManager::failed() { KrDataManager::gi()->analytics->trackError("KrvIOError", mvSocket->lastError()); }
void KrvSocketManager::forbidden() { KrDataManager::gi()->analytics->trackError("KrvSocketIOError", mvSocket->lastError()); }
