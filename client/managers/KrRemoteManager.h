/*
 * Declares the one object through which the client asks for battles, purchases, friends, chat and
 * base building. Apart from useSocket() the methods return nothing, so a caller learns no outcome
 * from the call itself. useSocket() tells whether the player is logged in outside a tutorial,
 * which is the condition that separates requests to the server from local handling. The socket
 * manager is a public member, so code elsewhere can share the same connection for requests that
 * need no such decision.
 */
#pragma once

#include "client/common/ManagerAccess.h"
#include "client/managers/socket/InventoryRequests.h"

// Forward declarations are enough here because the types appear only inside a Ref and as a
// reference. Code that calls something on socketM has to include the socket manager's own header.
class KrSocketManager;
struct ComputerBattleReport;

/// The way of requests to the server, reached as `remoteM`. While nobody is logged in, or a tutorial runs, battle actions and a few
/// purchases happen locally, and most other requests not at all. Requests that need no such choice are sent through `socketM` directly.
class KrRemoteManager final : public Object, public Singleton<KrRemoteManager>, protected ManagerAccess {
public:
    KrRemoteManager();
    ~KrRemoteManager() override;
    void initialize();

    Ref<KrSocketManager> socketM;
    void establishSocketConnection();
    void doDisco();
    // Being logged in is not enough: a player who is connected but still in a tutorial gets false.
    bool useSocket() const; ///< logged in, and no tutorial

    // Arena and battles.
    void enterSinglePlayerLobby();
    void enterMultiplayerLobby();
    void lobby_searchForBattle(uint32_t mechsPerPlayer, std::string_view kinTransactionID = "");
    void lobby_cancelSearchForBattle();
    void lobby_battleInvitation_create(uint32_t playerID, uint32_t mechsPerPlayer);
    void lobby_battleInvitation_accepted(uint32_t playerID, uint32_t mechsPerPlayer);
    void lobby_battleInvitation_declined(uint32_t playerID);
    void lobby_battleInvitation_canceled();
    void lobby_startedBattleVSComputer(int32_t position);
    void lobby_finishBattleVSComputer(const ComputerBattleReport& report);
    // Names its battle explicitly, unlike the actions below such as firing or moving, which carry
    // no battle id.
    void battle_pickMechs(std::string_view battleID, const std::vector<uint32_t>& pickedMechs);
    void battle_fireWeapon(std::string_view equipmentType, uint32_t equipmentID);
    void battle_moveMechToStep(std::string_view motionType, int32_t targetStep);
    void battle_teleport(int32_t targetStep);
    void battle_useKit(uint32_t kitNumber);
    void battle_shutDown();
    void battle_forceShutDownEnded();
    void battle_switchMech(uint32_t mechID);
    void battle_droneActivate();
    void battle_droneDeactivate();
    void battle_shieldActivate();
    void battle_shieldDeactivate();
    void battle_charge();
    void battle_harpoon();
    void battle_taunt(uint32_t tauntID);
    void battle_sendMessage(std::string_view message);
    void battle_battleResult();
    // A double holds whole numbers exactly up to 2^53, far beyond the uint32_t used for other ids.
    // A call without an argument passes 0.
    void battle_surrender(double computerBattleID = 0);

    // Items, mechs and purchases.
    void inventory_buyItem(int32_t itemID, uint32_t amount = 1);
    // The two flags let one call carry a change of the mechs, a change of the selection, or both.
    // Despite its plural name, selectedMechIDs is a single number.
    void inventory_updateMechs(bool updateMechs, const std::vector<uint32_t>& torsoPlayerItemIDs,
                               const InventoryRequests::MountedItems& items, bool updateSelectedMechIDs, uint32_t selectedMechIDs);
    // Takes the id of one owned copy, whereas inventory_buyItem takes the itemID that copies of an
    // item share. Both are plain integers, so mixing them up still compiles.
    void lobby_deleteItem(uint32_t playerItemID);
    void lobby_addItemsForNewPlayer();
    void tokens_buyPackageNew(uint32_t packageID, int32_t itemID = 0, uint32_t costTokens = 0);
    void tokens_redeemPackage(uint32_t packageID, int32_t fromNotification);
    void lobby_upgradeSkill(std::string_view skillName);

    // Players, settings and the account.
    void friendship_requestFriend(uint32_t playerID);
    void friendship_cancelRequestFriend(uint32_t playerID);
    void friendship_acceptFriend(uint32_t playerID);
    void friendship_declineFriend(uint32_t playerID);
    void friendship_removeFriend(uint32_t playerID);
    void lobby_addIgnore(uint32_t playerID);
    void lobby_removeIgnore(uint32_t playerID);
    void lobby_replaySave(uint32_t replayID);
    void lobby_replayUnsave(uint32_t replayID);
    void lobby_rankingList();
    void lobby_getPlayerReplays(uint32_t playerID);
    void lobby_getPlayerMechs(uint32_t playerID);
    void lobby_usersStatistics();
    void lobby_setTutorialLevel(int32_t tutorialLevel);
    void lobby_setLastNewsID();
    void lobby_exitWorkshop();
    void lobby_setSettings(std::string_view settings);
    void lobby_changeName(std::string_view name);
    void chat_enter(uint32_t channelID);
    void chat_exit();
    void chat_sendMessage(std::string_view message);

    // Base building.
    void baseBuilding_buildStructure(uint32_t position, uint32_t type);
    void baseBuilding_upgradeStructure(uint32_t position);
    void baseBuilding_collectResources(uint32_t position);
    void baseBuilding_addToItemFactoryBuildQueue(uint32_t position, uint32_t itemType, uint32_t amount);
    // Unlike the call that adds to the queue, this one names no item type: position and amount are
    // all it passes on.
    void baseBuilding_removeFromItemFactoryBuildQueue(uint32_t position, uint32_t amount);
    void baseBuilding_skipBaseBuildingQueue(uint32_t position, uint32_t expectedCostTokens);
    // The other building calls also address a structure by its position and have no separate id
    // for it, so a position remembered from before a swap of 2 and 5 must be looked up again.
    void baseBuilding_swapStructurePositions(uint32_t srcPosition, uint32_t dstPosition);
    void baseBuilding_optIn();
};
