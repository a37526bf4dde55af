#include "client/link/KrRemoteManager.h"

#include "client/account/KrLoginManager.h"
#include "client/account/LoginData.h"
#include "client/game/KrDataManager.h"
#include "client/link/KrSocketManager.h"
#include "client/link/OpenRequests.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/shop/KrShopManager.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/utils/OvLogger.h"

#include <set>

namespace {
const std::set<std::string_view> SENT_ALWAYS{"KRV_ENTER_SINGLE_PLAYER_LOBBY",
                                             "KRV_ENTER_MULTIPLAYER_LOBBY",
                                             "KRV_FRIENDSHIP_REQUEST_FRIEND",
                                             "KRV_FRIENDSHIP_ACCEPT_FRIEND",
                                             "KRV_FRIENDSHIP_CANCEL_REQUEST_FRIEND",
                                             "KRV_FRIENDSHIP_DECLINE_FRIEND",
                                             "KRV_FRIENDSHIP_REMOVE_FRIEND",
                                             "KRV_LOBBY_ADD_IGNORE",
                                             "KRV_LOBBY_REMOVE_IGNORE",
                                             "KRV_LOBBY_REPLAY_SAVE",
                                             "KRV_LOBBY_REPLAY_UNSAVE",
                                             "KRV_LOBBY_SET_TUTORIAL_LEVEL",
                                             "KRV_LOBBY_SET_SETTINGS",
                                             "KRV_LOBBY_CHANGE_NAME"};

/// What the battle screen does instead, given the request's fields.
const std::map<std::string_view, std::string_view> LOCAL_ACTIONS{{"KRV_BATTLE_MOVE_MECH_TO_STEP", "moveMechToStepLocally"},
                                                                 {"KRV_BATTLE_TELEPORT", "teleportLocally"},
                                                                 {"KRV_BATTLE_CHARGE", "chargeLocally"},
                                                                 {"KRV_BATTLE_HARPOON", "harpoonLocally"},
                                                                 {"KRV_BATTLE_SWITCH_MECH", "switchMechLocally"},
                                                                 {"KRV_BATTLE_FORCE_SHUTDOWN_ENDED", "forceShutDownEndedLocally"},
                                                                 {"KRV_BATTLE_DRONE_ACTIVATE", "activateDroneLocally"},
                                                                 {"KRV_BATTLE_DRONE_DEACTIVATE", "deactivateDroneLocally"},
                                                                 {"KRV_BATTLE_SHIELD_ACTIVATE", "activateShieldLocally"},
                                                                 {"KRV_BATTLE_SHIELD_DEACTIVATE", "deactivateShieldLocally"},
                                                                 {"KRV_BATTLE_SURRENDER", "surrenderSuccess"}};
}

KrRemoteManager::KrRemoteManager() = default;
KrRemoteManager::~KrRemoteManager() = default;

void KrRemoteManager::initialize() {
    OvLogger::log("KrRemoteManager initialized");
    generateSingletonClassesPointers("remoteManager");
    socketM = make<KrSocketManager>();
    openRequests = make<OpenRequests>();
}

void KrRemoteManager::establishSocketConnection() {
    OvLogger::log("KrRemoteManager :: establishSocketConnection()");
    dataM->loginData->setLaunchVarsPointer();
    socketM->mvSocketApp();
}

void KrRemoteManager::doDisco() { socketM->disconnect(); }
bool KrRemoteManager::useSocket() const { return loginM->isConnected() && !tutorialM->isTutorialActive(); }

void KrRemoteManager::sendObjectToSocket(std::string_view cmd, Fields fields) {
    if (SENT_ALWAYS.contains(cmd) || useSocket()) return socketM->sendObjectToSocket(cmd, fields);
    const auto action = LOCAL_ACTIONS.find(cmd);
    const Ref<KrBaseScreen> battle = screensM->getScreen(SCR_BATTLE);
    if (action == LOCAL_ACTIONS.end() || !battle) return;
    std::vector<Argument> arguments;
    for (const auto& [name, value] : fields) arguments.emplace_back(value);
    battle->call(action->second, arguments);
}

void KrRemoteManager::lobby_startedBattleVSComputer(int32_t position) {
    if (dataM->gameType == GameTypes::GAME_TYPE_PVE) socketM->lobby_startedBattleVSComputer(position);
}

void KrRemoteManager::lobby_finishBattleVSComputer(const ComputerBattleReport& report) {
    if (dataM->gameType == GameTypes::GAME_TYPE_PVE || dataM->gameType == GameTypes::GAME_TYPE_PVP)
        socketM->lobby_finishBattleVSComputer(report);
    else
        screensM->tell(SCR_BATTLE, "finishBattleVSComputerLocally");
}

void KrRemoteManager::battle_fireWeapon(std::string_view equipmentType, uint32_t equipmentID) {
    if (useSocket())
        socketM->battle_fireWeapon(equipmentType, equipmentID);
    else
        screensM->tell(SCR_BATTLE, "fireLocally", equipmentType, equipmentID);
}

void KrRemoteManager::battle_useKit(uint32_t kitNumber) {
    if (useSocket())
        socketM->battle_useKit(kitNumber);
    else
        screensM->tell(SCR_BATTLE, "useKitLocally", kitNumber);
}

void KrRemoteManager::battle_shutDown() {
    if (useSocket())
        socketM->battle_shutDown();
    else
        screensM->tell(SCR_BATTLE, "shutDownLocally", 1);
}

void KrRemoteManager::battle_battleResult() {
    if (useSocket()) socketM->battle_battleResult();
}

void KrRemoteManager::inventory_buyItem(int32_t itemID, uint32_t amount) {
    if (useSocket())
        socketM->inventory_buyItem(itemID, amount);
    else
        KrShopManager::gi()->buyItemLocally(itemID, amount);
}

void KrRemoteManager::inventory_updateMechs(bool updateMechs, const std::vector<uint32_t>& torsoPlayerItemIDs,
                                            const InventoryRequests::MountedItems& items, bool updateSelectedMechIDs,
                                            uint32_t selectedMechIDs) {
    if (useSocket())
        socketM->inventory_updateMechs(updateMechs, torsoPlayerItemIDs, items, updateSelectedMechIDs, selectedMechIDs);
    else
        screensM->screenTransitionsManager()->onMechItemsSaved();
}

void KrRemoteManager::lobby_deleteItem(uint32_t playerItemID) {
    if (dataM->gameType == GameTypes::GAME_TYPE_PVE) socketM->lobby_deleteItem(playerItemID);
}

void KrRemoteManager::tokens_buyPackageNew(uint32_t packageID, int32_t itemID, uint32_t costTokens) {
    if (useSocket())
        socketM->tokens_buyPackageNew(packageID, itemID, costTokens);
    else
        KrShopManager::gi()->buyGachaMachineLocally(packageID);
}

void KrRemoteManager::tokens_redeemPackage(uint32_t packageID, int32_t fromNotification) {
    socketM->tokens_redeemPackage(packageID, fromNotification);
}

void KrRemoteManager::lobby_upgradeSkill(std::string_view skillName) {
    if (useSocket()) socketM->lobby_upgradeSkill(skillName);
}
