#pragma once

#include "client/common/GlobalAccess.h"
#include "client/common/KrvClientLaunchVars.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "tests/client/TestClient.h"
#include "tests/client/link/TestPeer.h"

/// A client that is connected to a game server of its own, which hears what it asks for.
struct LinkedClient {
    LinkedClient() {
        connect(server->port());
        client.loop.settle();
    }
    ~LinkedClient() { KrvClientLaunchVars::programParameters.clear(); }
    void connect(uint32_t launchPort) {
        KrvClientLaunchVars::programParameters["port"] = std::to_string(launchPort);
        remote.socketM->mvSocketApp();
    }
    /// The names of the requests that have arrived, without those that every connection begins with.
    std::vector<std::string> requests() {
        client.loop.settle();
        std::vector<std::string> names;
        for (const Value& request : server->received())
            if (!request["cmd"].text().starts_with("KRV_GET_INITIAL_DATA")) names.push_back(request["cmd"].toText());
        return names;
    }

    TestClient client;
    const Ref<TestPeer> server = make<TestPeer>();
    KrRemoteManager& remote = *KrRemoteManager::gi();
};
