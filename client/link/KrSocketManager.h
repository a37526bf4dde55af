#pragma once

#include "client/link/ServerRequests.h"
#include "runtime/time/Loop.h"

class BattleCalls;
class CatalogueLoad;
class InitialData;
class MvSocket;
class PremiumRewards;
class ShopLists;
struct MvSocketEvent;

/// The link to the game server, reached as `remoteM->socketM`: it sends requests and hands on what arrives (see MessageHandlers.h).
class KrSocketManager final : public Object, public ServerRequests {
public:
    KrSocketManager();
    ~KrSocketManager() override;

    // What it does with some of what arrives.
    const Ref<BattleCalls> battleCalls;       ///< the battle's numbered messages
    const Ref<InitialData> initialData;       ///< everything after the login
    const Ref<CatalogueLoad> catalogueLoad;   ///< the items among it
    const Ref<ShopLists> shopLists;           ///< what the server sells
    const Ref<PremiumRewards> premiumRewards; ///< for premium time and videos

    void mvSocketApp(); ///< connects, with a new socket each time, as soon as there are screens
    void disconnect();
    void silentDisconnect(); ///< without anybody being told
    bool isConnected() const;
    void sendObjectToSocket(std::string_view cmd, Fields fields = {}) override;
    void send(const Value& request);                             ///< when its turn has come: see OpenRequests.h
    void giveUp(const Value& request);                           ///< which has no answer: the link ends like a lost one
    static Value requestOf(std::string_view cmd, Fields fields); ///< as it is sent
    static std::string describeRequest(const Value& request);    ///< for analytics: without what could sign somebody in

private:
    void connect();
    void onConnect();
    void onIOError();
    void onSecurityError();
    void sentWithoutLink(std::string_view cmd);
    void onDataProgress(const MvSocketEvent& event);
    void socketStatus(std::string_view status);
    void gotData();
    void dispatch(const Value& message);
    void logMessage(const std::string& cmd, const Value& message);
    void trace(std::string_view line);

    Ref<MvSocket> _mvSocket;
    Loop::CallId _rest = 0; // of what has arrived
};
