#pragma once

#include "client/common/Singleton.h"
#include "client/link/remoting/RemotingReply.h"
#include "runtime/base/Event.h"

class ClientIsAliveTimer;
class KrvSessionResponder;

/// Owns the client of the session service, and keeps session and game link alive for an hour after the player's last request.
/// Passes on `KrvSessionResponder::GOTUSER_EVENT` and `AUTH_FAULT`.
class KrvSessionManager final : public EventSource, public Singleton<KrvSessionManager> {
public:
    KrvSessionManager();
    ~KrvSessionManager() override;

    const Ref<KrvSessionResponder>& getSession(); ///< at the address that the service has now
    void login(std::string_view userName, std::string_view password);
    void logout();
    void registerUser(const Value& arguments, RemotingReply result, RemotingReply fault); ///< name, e-mail and password

    bool isAlive() const;
    void pythonFunctionCalled(std::string_view name); ///< a request was sent to the game server

private:
    void gotUserData();
    void authFailure();

    Ref<KrvSessionResponder> _session;
    Ref<ClientIsAliveTimer> _clientAliveTimer;
};
