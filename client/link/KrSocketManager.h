#pragma once

#include "client/account/AccountRequests.h"
#include "client/arena/PlayerRequests.h"
#include "client/base/BaseRequests.h"
#include "client/battle/BattleCalls.h"
#include "client/battle/BattleRequests.h"
#include "client/chat/ChatRequests.h"
#include "client/clans/ClanRequests.h"
#include "client/items/catalogue/CatalogueLoad.h"
#include "client/link/initialData/InitialData.h"
#include "client/missions/MissionRequests.h"
#include "client/quests/QuestRequests.h"
#include "client/rewards/PremiumRewards.h"
#include "client/services/WalletRequests.h"
#include "client/shop/ShopLists.h"
#include "client/shop/ShopRequests.h"
#include "client/staff/AdminRequests.h"
#include "client/workshop/InventoryRequests.h"
#include "runtime/time/Loop.h"

class MvSocket;
struct MvSocketEvent;

/// The link to the game server, reached as `remoteM->socketM`: it sends requests and hands on what arrives (see MessageHandlers.h).
class KrSocketManager final : public Object,
                              // what it sends
                              public AccountRequests,
                              public AdminRequests,
                              public BaseRequests,
                              public BattleRequests,
                              public ChatRequests,
                              public ClanRequests,
                              public InventoryRequests,
                              public MissionRequests,
                              public PlayerRequests,
                              public QuestRequests,
                              public ShopRequests,
                              public WalletRequests,
                              // what it does with some of what arrives
                              public BattleCalls,     // the battle's numbered messages
                              public InitialData,     // everything after the login
                              public CatalogueLoad,   // the items among it
                              public ShopLists,       // what the server sells
                              public PremiumRewards { // for premium time and videos
public:
    KrSocketManager();
    ~KrSocketManager() override;

    void mvSocketApp(); ///< connects, with a new socket each time, as soon as there are screens
    void disconnect();
    void silentDisconnect(); ///< without anybody being told
    bool isConnected() const;
    void sendObjectToSocket(std::string_view cmd, Fields fields = {}) override;
    void send(const Value& request);                          ///< when its turn has come: see OpenRequests.h
    void giveUp(const Value& request);                        ///< which has no answer: the link ends like a lost one
    static std::string describeRequest(const Value& request); ///< for analytics: without what could sign somebody in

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
