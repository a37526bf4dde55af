#pragma once

#include "client/account/AccountRequests.h"
#include "client/arena/PlayerRequests.h"
#include "client/base/BaseRequests.h"
#include "client/battle/BattleRequests.h"
#include "client/chat/ChatRequests.h"
#include "client/services/WalletRequests.h"
#include "client/staff/AdminRequests.h"
#include "client/workshop/InventoryRequests.h"

class KrSocketManager;
class OpenRequests;

/// The way of requests to the server, reached as `remoteM`, for those that aren't always to be sent. While nobody is logged in, or a
/// tutorial runs, battle actions and a few purchases happen locally, and most other requests not at all. `socketM` itself sends all it is
/// told to.
class KrRemoteManager final : public Object,
                              public Singleton<KrRemoteManager>,
                              public AccountRequests,
                              public AdminRequests,
                              public BaseRequests,
                              public BattleRequests,
                              public ChatRequests,
                              public PlayerRequests,
                              public WalletRequests {
public:
    KrRemoteManager();
    ~KrRemoteManager() override;
    void initialize();

    Ref<KrSocketManager> socketM;
    Ref<OpenRequests> openRequests;
    void establishSocketConnection();
    void doDisco();
    bool useSocket() const; ///< logged in, and no tutorial

    // Battles.
    void lobby_startedBattleVSComputer(int32_t position);
    void lobby_finishBattleVSComputer(const ComputerBattleReport& report);
    void battle_fireWeapon(std::string_view equipmentType, uint32_t equipmentID);
    void battle_useKit(uint32_t kitNumber);
    void battle_shutDown();
    void battle_droneActivate() { battle_activateDrone(); }
    void battle_droneDeactivate() { battle_deactivateDrone(); }
    void battle_shieldActivate() { battle_activateShield(); }
    void battle_shieldDeactivate() { battle_deactivateShield(); }
    void battle_battleResult();

    // Items, mechs and purchases.
    void inventory_buyItem(int32_t itemID, uint32_t amount = 1);
    void inventory_updateMechs(bool updateMechs, const std::vector<uint32_t>& torsoPlayerItemIDs,
                               const InventoryRequests::MountedItems& items, bool updateSelectedMechIDs, uint32_t selectedMechIDs);
    void lobby_deleteItem(uint32_t playerItemID);
    void lobby_addItemsForNewPlayer() {} ///< the server does it by itself
    void tokens_buyPackageNew(uint32_t packageID, int32_t itemID = 0, uint32_t costTokens = 0);
    void tokens_redeemPackage(uint32_t packageID, int32_t fromNotification);
    void lobby_upgradeSkill(std::string_view skillName);

private:
    void sendObjectToSocket(std::string_view cmd, Fields fields = {}) override;
};
