#pragma once

#include "client/common/Singleton.h"
#include "client/link/ServerRequests.h"

class KrSocketManager;
class OpenRequests;

/// The way of requests to the server, reached as `remoteM`, for those that aren't always to be sent. While nobody is logged in, or a
/// tutorial runs, battle actions and a few purchases happen locally, and most other requests not at all. `socketM` itself sends all it is
/// told to.
class KrRemoteManager final : public Object, public Singleton<KrRemoteManager>, public ServerRequests {
public:
    KrRemoteManager();
    ~KrRemoteManager() override;
    void initialize();

    Ref<KrSocketManager> socketM;
    Ref<OpenRequests> openRequests;
    void establishSocketConnection();
    void doDisco();
    bool useSocket() const override; ///< logged in, and no tutorial

private:
    void sendObjectToSocket(std::string_view cmd, Fields fields = {}) override;
};
