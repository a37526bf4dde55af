/*
 * Decides whether a request goes to the server, becomes a call on the battle screen or is dropped.
 * `sendObjectToSocket` is the gate: the game type decides for a few commands, a fixed list and
 * then `useSocket` for the others. What passes goes on to `socketM`, which looks after the state
 * of the link itself. `initialize` has to run before a request or a connection, since it creates
 * `socketM` and `openRequests`.
 */
#include "client/link/KrRemoteManager.h"

#include "client/account/KrLoginManager.h"
#include "client/account/LoginData.h"
#include "client/game/KrDataManager.h"
#include "client/link/KrSocketManager.h"
#include "client/link/OpenRequests.h"
#include "client/screens/KrBaseScreen.h"
#include "client/screens/KrScreensManager.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/utils/OvLogger.h"

#include <set>

namespace {
// These skip the question of `useSocket`, so they reach `socketM` during a tutorial or without a
// login too. If there is no link then, `socketM` logs that instead of sending.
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
                                             "KRV_LOBBY_CHANGE_NAME",
                                             "KRV_BUY_GACHA_MACHINE"};

/// What the server hears of a battle against the computer depends on the game that is played, not on the link.
const std::map<std::string_view, std::set<uint32_t>> SENT_IN_GAMES{
    {"KRV_LOBBY_STARTED_BATTLE_VS_COMPUTER", {GameTypes::GAME_TYPE_PVE}},
    {"KRV_LOBBY_FINISH_BATTLE_VS_COMPUTER", {GameTypes::GAME_TYPE_PVE, GameTypes::GAME_TYPE_PVP}},
    {"KRV_LOBBY_DELETE_ITEM", {GameTypes::GAME_TYPE_PVE}}};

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
                                                                 {"KRV_BATTLE_SURRENDER", "surrenderSuccess"},
                                                                 {"KRV_LOBBY_FINISH_BATTLE_VS_COMPUTER", "finishBattleVSComputerLocally"}};
}

// `remoteM` points here from construction on, while `socketM` and `openRequests` stay empty until
// `initialize`.
KrRemoteManager::KrRemoteManager() { remoteM = this; }
KrRemoteManager::~KrRemoteManager() = default;

void KrRemoteManager::initialize() {
    OvLogger::log("KrRemoteManager initialized");
    generateSingletonClassesPointers("remoteManager");
    shareManagers();
    socketM = make<KrSocketManager>();
    openRequests = make<OpenRequests>();
}

void KrRemoteManager::establishSocketConnection() {
    OvLogger::log("KrRemoteManager :: establishSocketConnection()");
    // Goes first, as `mvSocketApp` may connect within this same call.
    dataM->loginData->setLaunchVarsPointer();
    socketM->mvSocketApp();
}

void KrRemoteManager::doDisco() { socketM->disconnect(); }
bool KrRemoteManager::useSocket() const { return loginM->isConnected() && !tutorialM->isTutorialActive(); }

void KrRemoteManager::sendObjectToSocket(std::string_view cmd, Fields fields) {
    const auto games = SENT_IN_GAMES.find(cmd);
    // A command in the table of games is judged by the game type alone. Deleting an item in a PVP
    // game isn't sent even with a login and a link, while finishing a battle against the computer
    // in a PVE game is sent even without a login. The fixed list and `useSocket` count for
    // commands outside that table.
    const bool isSent = games != SENT_IN_GAMES.end() ? games->second.contains(dataM->gameType) : SENT_ALWAYS.contains(cmd) || useSocket();
    if (isSent) return socketM->sendObjectToSocket(cmd, fields);
    const auto action = LOCAL_ACTIONS.find(cmd);
    const Ref<KrBaseScreen> screen = screensM->getScreen(SCR_BATTLE);
    // Without a local counterpart, or with no battle screen there, the request ends here and the
    // caller isn't told.
    if (action == LOCAL_ACTIONS.end() || !screen) return;
    std::vector<Argument> arguments;
    // The names are dropped and the values passed by position, so the order of a request's fields
    // must match the parameters of the local method. Absent values are kept, unlike in
    // `KrSocketManager::requestOf`, or the later ones would move up a place.
    for (const auto& [name, value] : fields) arguments.emplace_back(value);
    screen->call(action->second, arguments);
}
