#pragma once

#include "client/managers/socket/BattleCalls.h"
#include "client/managers/socket/BattleRequests.h"
#include "client/managers/socket/BoxesAndRewards.h"
#include "client/managers/socket/ClanRequests.h"
#include "client/managers/socket/InventoryRequests.h"
#include "client/managers/socket/LobbyRequests.h"
#include "client/managers/socket/MissionRequests.h"
#include "client/managers/socket/ServiceRequests.h"
#include "client/managers/socket/ShopRequests.h"
#include "client/managers/socket/initialData/CatalogueLoad.h"
#include "client/managers/socket/initialData/InitialData.h"

class MvSocket;
struct MvSocketEvent;

/// The link to the game server, reached as `remoteM->socketM`: it sends requests and hands on what arrives (see MessageHandlers.h).
class KrSocketManager final : public Object,
                              public BattleRequests,    // arena, battles
                              public InventoryRequests, // items, mechs
                              public ClanRequests,      // clans, clan wars
                              public MissionRequests,   // campaign, raids
                              public ShopRequests,      // buying, rewards
                              public LobbyRequests,     // chat, players, account
                              public ServiceRequests,   // base building, wallet, staff
                              public BattleCalls,       // the battle's numbered messages
                              public InitialData,       // everything after the login
                              public CatalogueLoad,     // the items among it
                              public BoxesAndRewards {  // item boxes, rewards for videos and premium time
public:
    KrSocketManager();
    ~KrSocketManager() override;

    void mvSocketApp(); ///< connects, with a new socket each time, as soon as there are screens
    void disconnect();
    void silentDisconnect(); ///< without anybody being told
    bool isConnected() const;
    void sendObjectToSocket(std::string_view cmd, Fields fields = {}) override;
    static std::string describeRequest(const Value& request); ///< for analytics: without what could sign somebody in

private:
    void connect();
    void onConnect();
    void onIOError();
    void onSecurityError();
    void onDataProgress(const MvSocketEvent& event);
    void socketStatus(std::string_view status);
    void gotData();
    void dispatch(const Value& message);
    void logMessage(const std::string& cmd, const Value& message);
    void trace(std::string_view line);

    Ref<MvSocket> _mvSocket;
};
