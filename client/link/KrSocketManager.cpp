/*
 * Runs the link to the game server. `mvSocketApp` makes a socket and connects it, and `onConnect`
 * then asks for the initial data. Requests pass through `openRequests`, which decides when `send`
 * runs; arrivals are taken by `gotData` and handed by `dispatch` to the battle's queue or to a
 * handler. A lost link ends in the login's disconnect flow, which may replace the socket. `_rest`
 * holds the pending call that resumes `gotData` after a pause.
 */
#include "client/link/KrSocketManager.h"

#include "client/account/KrLoadingTimer.h"
#include "client/account/KrLoginManager.h"
#include "client/account/KrSessionManager.h"
#include "client/account/LoginData.h"
#include "client/account/session/KrDomainResolver.h"
#include "client/account/session/KrvSessionManager.h"
#include "client/battle/BattleCalls.h"
#include "client/common/GlobalAccess.h"
#include "client/common/KrvClientLaunchVars.h"
#include "client/game/KrDataManager.h"
#include "client/items/catalogue/CatalogueLoad.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/MessageHandlers.h"
#include "client/link/MvSocket.h"
#include "client/link/OpenRequests.h"
#include "client/link/initialData/InitialData.h"
#include "client/rewards/PremiumRewards.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenTick.h"
#include "client/services/Analytics.h"
#include "client/shop/ShopLists.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/utils/MiscUtils.h"
#include "client/utils/OvLogger.h"
#include "runtime/base/Turn.h"
#include "runtime/time/Timer.h"
#include "runtime/value/Json.h"

namespace {
/// Chat lines come too often to be logged.
constexpr std::string_view CHAT_REQUEST = "KRV_CHAT_TO_ALL", CHAT_MESSAGE = "KRV_LOBBY_CHAT";

struct Address {
    std::string host;
    uint32_t port;
};

/// The authentication daemon may send players elsewhere, but not developers.
Address gameServer() {
    Address address{KrDomainResolver::getDomain(true), KrvClientLaunchVars().port};
    // Returns before the overrides are looked at, so a developer's port keeps its own host.
    if (address.port == KrvClientLaunchConsts::usedPortForDev) return address;
    // Host and port are replaced independently: an empty host with port 5000 gives the usual host
    // at port 5000.
    if (!GlobalAccess::gi()->overrideHost.empty()) address.host = GlobalAccess::gi()->overrideHost;
    if (GlobalAccess::gi()->overridePort > 0) address.port = GlobalAccess::gi()->overridePort;
    return address;
}
}

KrSocketManager::KrSocketManager()
    : battleCalls(area<BattleCalls>()), initialData(requests<InitialData>()), catalogueLoad(area<CatalogueLoad>()),
      shopLists(area<ShopLists>()), premiumRewards(area<PremiumRewards>()) {
    generateSingletonClassesPointers();
    shareManagers();
}
KrSocketManager::~KrSocketManager() = default;

std::string KrSocketManager::describeRequest(const Value& request) {
    if (request.isAbsent()) return "";
    Value described = Value::object();
    // A secret field keeps its name and loses its value, so the description still shows that it
    // was part of the request.
    for (const auto& [name, value] : request.fields()) described.set(name, MiscUtils::isSecret(name) ? "" : value);
    return writeJson(described);
}

void KrSocketManager::mvSocketApp() {
    OvLogger::log("KrSocketManager :: mvSocketApp");
    // Data and open requests of the earlier link are dropped before the new socket exists, so that
    // they aren't mixed with what the new one brings.
    initialData->forgetInitialData();
    remoteM->openRequests->linkEnded();
    _mvSocket = make<MvSocket>(); // nobody hears of the earlier one again
    _mvSocket->on(MvSocketEvent::DATA_AVAILABLE, this, &KrSocketManager::gotData);
    _mvSocket->on(MvSocketEvent::CONNECTED, this, &KrSocketManager::onConnect);
    _mvSocket->on(MvSocketEvent::IO_ERROR, this, &KrSocketManager::onIOError);
    _mvSocket->on(MvSocketEvent::SECURITY_ERROR, this, &KrSocketManager::onSecurityError);
    _mvSocket->on(MvSocketEvent::DATA_PROGRESS, this, &KrSocketManager::onDataProgress);
    _mvSocket->addStatusFunction({this, &KrSocketManager::socketStatus});
    // The listeners are in place by now, as connecting may bring events. Until the resources are
    // loaded, the socket waits unconnected for CLIENT_READY.
    if (screensM->screenTick->resourcesAreLoaded())
        connect();
    else
        screensM->on(KrScreensManager::CLIENT_READY, this, &KrSocketManager::connect);
}

void KrSocketManager::connect() {
    const Address server = gameServer();
    _mvSocket->connect(server.host, server.port);
}

void KrSocketManager::disconnect() {
    OvLogger::log("KrSocketManager :: doDisco");
    if (_mvSocket) _mvSocket->close();
}

void KrSocketManager::silentDisconnect() {
    if (_mvSocket) _mvSocket->silentClose();
    // Since nobody is told of a silent close, `socketStatus` doesn't do this here.
    remoteM->openRequests->linkEnded();
}

bool KrSocketManager::isConnected() const { return _mvSocket && _mvSocket->isConnected(); }

void KrSocketManager::onConnect() {
    OvLogger::log("KrSocketManager::onConnect");
    initialData->getInitialData(tutorialM->addGuestDataToNextConnection());
    if (tutorialM->guestGenerateUserActive()) tutorialM->completeGeneratingGuestUser();
}

void KrSocketManager::onIOError() {
    OvLogger::log("SOCKET onIOError");
    // Copied before the disconnect flow, which may begin a new link and put another socket in the
    // place of this one.
    const std::string error = _mvSocket->lastError();
    trace("mvSocketApp :: onIOError() " + error);
    screensM->screenTick->socketConnectionFailed();
    loginM->doDisconnectFlow();
    dataM->analytics->trackError("KrSocketIOError", error);
}

void KrSocketManager::onSecurityError() {
    trace("mvSocketApp :: onSecurityError() " + _mvSocket->lastError());
    dataM->analytics->trackError("KrSocketSecurityError", _mvSocket->lastError());
}

void KrSocketManager::onDataProgress(const MvSocketEvent& event) {
    KrLoadingTimer::gi()->updateProgress(event.bytesLoaded, event.bytesTotal);
    // A message that is partly here, say 400 of 1000 bytes, shows that the server is answering. At
    // 1000 of 1000 there is nothing more to wait for.
    if (event.bytesLoaded < event.bytesTotal) remoteM->openRequests->stillArriving();
}

void KrSocketManager::socketStatus(std::string_view status) {
    trace("SOCKET socketStatus: " + std::string(status));
    OvLogger::log("SOCKET socketStatus:" + std::string(status));
    initialData->forgetInitialData();
    // Setting the id to 0 as it is cancelled keeps a later cancel from using an id that is over.
    cancel(std::exchange(_rest, 0)); // it counts on those data
    remoteM->openRequests->linkEnded();
    dataM->loginData->sessionManager()->doDisconnect();
    // A link closed by the client itself needs the clearing above, but neither the disconnect flow
    // nor an error in the analytics.
    if (status == MvSocket::DISCONNECTED_CLIENT) return;
    const std::string lastRequest = describeRequest(_mvSocket->lastObjectSent()); // the flow may begin a new link
    loginM->doDisconnectFlow();
    dataM->analytics->trackError("KrSocket" + std::string(status), lastRequest);
}

void KrSocketManager::giveUp(const Value& request) {
    // With the link gone already there is nothing to close; ending the open requests is enough.
    if (!isConnected()) return remoteM->openRequests->linkEnded();
    OvLogger::log("KrSocketManager :: no answer to " + describeRequest(request));
    _mvSocket->giveUp();
}

Value KrSocketManager::requestOf(std::string_view cmd, Fields fields) {
    Value request = Value::object({{"cmd", cmd}});
    // Absent values are left out: fields a = 1 and b absent give a request with `cmd` and a, not
    // one with an empty b.
    for (const auto& [name, value] : fields)
        if (!value.isAbsent()) request.set(name, value);
    return request;
}

void KrSocketManager::sendObjectToSocket(std::string_view cmd, Fields fields) {
    if (!isConnected()) return sentWithoutLink(cmd);
    const Value request = requestOf(cmd, fields);
    // If `open` says no, the request isn't sent now; `send` is public so that it can follow when
    // its turn comes.
    if (remoteM->openRequests->open(request)) send(request);
}

void KrSocketManager::send(const Value& request) {
    _mvSocket->sendObject(request);
    const std::string_view cmd = request["cmd"].text();
    const std::string line = " > > > CALLING : " + std::string(cmd);
    if (cmd != CHAT_REQUEST) OvLogger::log(line);
    KrvSessionManager::gi()->pythonFunctionCalled(cmd);
    trace(line);
}

/// Whoever waits for an answer gets the way of a lost link, unless a login is under way already.
void KrSocketManager::sentWithoutLink(std::string_view cmd) {
    trace("ERROR - NO CONNECTION WITH SOCKET");
    OvLogger::log("ERROR - NO CONNECTION WITH SOCKET");
    // For a command without a registered answer nobody is waiting, so the log is enough.
    if (!MessageHandlers::all().hasAnswer(cmd)) return;
    // Put off until the caller is done, then checked again. If several requests fail together, the
    // flow begun for the first may have ended the login or brought a new link, and the others then
    // do nothing.
    after(0, this, [this] {
        if (remoteM->useSocket() && !isConnected()) loginM->doDisconnectFlow();
    });
}

/// What comes behind the initial data counts on the player, who isn't there before all of them are taken.
void KrSocketManager::gotData() {
    constexpr double A_FRAME = 0.03;
    // A new arrival may come before the pause is over. Without the cancel, two calls would go on
    // taking messages side by side.
    cancel(std::exchange(_rest, 0));
    // Asked again before each message, because the one just handled may have begun a wait for a
    // frame or a reading of items.
    while (!initialData->isWaitingForFrame() && !catalogueLoad->isReadingItems()) {
        const auto object = _mvSocket->takeObject();
        // Nothing is left, so no further call is needed; the next DATA_AVAILABLE starts again.
        if (!object) return;
        // Guarded one by one, so that a message whose handling fails doesn't keep back those
        // behind it.
        guarded([&] { dispatch((*object)["data"]); });
    }
    // Reached when the loop stopped for a wait, with messages possibly still queued. It is set
    // before the last words are handed on: should one of them end the link, `socketStatus` can
    // cancel this call, whereas a call set afterwards would outlive that clearing.
    _rest = after(A_FRAME, this, &KrSocketManager::gotData);
    // Last words are picked out from among the waiting messages and handled during the pause; the
    // others keep their place until `gotData` runs again.
    const auto isLastWords = [](const Value& object) { return MessageHandlers::all().isLastWords(object["data"]["cmd"].text()); };
    while (const auto object = _mvSocket->takeObject(isLastWords)) guarded([&] { dispatch((*object)["data"]); });
}

void KrSocketManager::dispatch(const Value& message) {
    const std::string cmd = message["cmd"].toText();
    if (cmd.empty()) {
        trace("ERROR : requestObject.cmd = null");
        return OvLogger::log("ERROR : requestObject.cmd = null");
    }
    OvLogger::log("KrSocketManager :: gotData " + cmd);
    if (cmd != CHAT_MESSAGE) logMessage(cmd, message);
    // `openRequests` sees the message before its handler and is given the handling as a function,
    // so that it can match an answer to its request.
    remoteM->openRequests->handle(message, [&] {
        const MessageHandlers& handlers = MessageHandlers::all();
        // The battle's order comes before a handler of the same name, as those messages have to
        // take their turn in `battleCalls`. A command known to neither has no effect.
        if (handlers.isInBattleOrder(cmd))
            battleCalls->addBattleCallData(message);
        else if (const auto* handler = handlers.find(cmd))
            (*handler)(message);
    });
}

void KrSocketManager::logMessage(const std::string& cmd, const Value& message) {
    std::string line = " ! ! ! GETTING : " + cmd;
    OvLogger::log(line);
    // The log already has the bare line; the details go to the trace alone. A shot with type 3, id
    // 17 and 42 calls ends in "KRV_BATTLE_FIRE_WEAPON ( 3 / 17 ) [42]".
    if (cmd == "KRV_BATTLE_FIRE_WEAPON") line += " ( " + message["equipmentType"].toText() + " / " + message["equipmentID"].toText() + " )";
    line += " ";
    if (!message["totalCalls"].isNothing()) line += "[" + message["totalCalls"].toText() + "]";
    trace(line);
}

void KrSocketManager::trace(std::string_view line) { screensM->tellIfOpened(SCR_DEBUGGER, "addTrace", line); }
