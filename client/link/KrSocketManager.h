#pragma once

#include "client/arena/LobbyRequests.h"
#include "client/battle/BattleCalls.h"
#include "client/battle/BattleRequests.h"
#include "client/clans/ClanRequests.h"
#include "client/link/initialData/CatalogueLoad.h"
#include "client/link/initialData/InitialData.h"
#include "client/missions/MissionRequests.h"
#include "client/rewards/BoxesAndRewards.h"
#include "client/services/ServiceRequests.h"
#include "client/shop/ShopRequests.h"
#include "client/workshop/InventoryRequests.h"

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
