/*
 * Takes the player from login to a game server in two stages. First the session service answers:
 * its events, some relayed by KrvSessionManager, bring user data that is stored and then
 * announced. Then a greeting goes to the daemon over KrvSocketManager's socket; a command in reply
 * ends it with AUTH_SUCCESS or AUTH_MAINTENANCE, a closed link with AUTH_FAILURE. The user data
 * lives in the responder, and the greeting reads the session from it, so it must be there before
 * askDaemon() runs.
 */
#include "client/account/session/KrvSession.h"

#include "client/account/session/FacebookManager.h"
#include "client/account/session/KrDomainResolver.h"
#include "client/account/session/KrPlatformUtils.h"
#include "client/account/session/KrvSessionManager.h"
#include "client/account/session/KrvSessionResponder.h"
#include "client/account/session/LoginServices.h"
#include "client/common/GlobalAccess.h"
#include "client/common/KrvClientLaunchVars.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/link/KrvSocketManager.h"
#include "client/link/MvSocket.h"
#include "client/utils/OvLogger.h"
#include "client/utils/StoreUtils.h"
#include "runtime/net/HttpRequest.h"
#include "runtime/store/Store.h"
#include "runtime/time/Loop.h"

namespace {
constexpr std::string_view STORE_NAME = "KrvSessionSO";

// Empty text and "0" both mean that no account is linked; an id such as "4711" means one is.
bool isLinkedID(const Value& id) { return !id.toText().empty() && id.toText() != "0"; }
}

KrvSession::KrvSession(bool allowFacebook)
    : _store(Store::openProtected(STORE_NAME)), _service(KrvSessionManager::gi()->getSession()), _facebookAllowed(allowFacebook) {
    OvLogger::log("KrvSession :: Constructed - ");
    if (!_store->data.has("created")) {
        _store->data.set("created", Value::date(Loop::current().date()));
        StoreUtils::flush(*_store, STORE_NAME);
    }
    // These two come through the manager, which sends them on before it touches its alive timer;
    // the events of _service below come straight from the responder.
    KrvSessionManager::gi()->on(KrvSessionResponder::GOTUSER_EVENT, this, &KrvSession::gotUserData);
    KrvSessionManager::gi()->on(KrvSessionResponder::AUTH_FAULT, this, &KrvSession::authenticationFailed);
    if (_facebookAllowed) FacebookManager::gi()->on(FacebookManager::FB_INIT_SUCCESS, this, &KrvSession::facebookInited);

    _service->on(EXTERNAL_LOGIN_TRUE, this, &KrvSession::userDataChanged);
    _service->on(EXTERNAL_LOGOUT_TRUE, this, &KrvSession::userDataChanged);
    _service->on(KrvSessionResponder::LOGOUT_SUCCESS, this, &KrvSession::userDataChanged);
    _service->on(EXTERNAL_LOGIN_FAULT, this, &KrvSession::externalLoginFault);
    // None of these brings new user data, so they go on without a write to the store.
    for (const char* type : {EXTERNAL_LOGIN_CONFLICT, EXTERNAL_LOGOUT_FAULT, EXTERNAL_RELOGIN, KrvSessionResponder::LOGOUT_ERROR})
        _service->on(type, this, &KrvSession::passOn);
}
KrvSession::~KrvSession() = default;

// What the session service is asked for. It may have moved since the last session.

void KrvSession::authenticate() { KrvSessionManager::gi()->getSession()->authenticate(); }

void KrvSession::doLogin(std::string_view userName, std::string_view password) {
    OvLogger::log("KrvSession :: doLogin()");
    KrvSessionManager::gi()->login(userName, password);
}

void KrvSession::doLogout() {
    OvLogger::log("KrvSession :: doLogout()");
    // Asked for first, while the cookies are still there. When the answer comes, LOGOUT_SUCCESS
    // reaches userDataChanged(), which writes the responder's data to the store again.
    KrvSessionManager::gi()->logout();
    forgetSession(); // the server may never hear of it
}

void KrvSession::forgetSession() {
    HttpRequest::forgetCookies();
    StoreUtils::clear(*_store, STORE_NAME);
}

/// Who has started the game twice here goes on in the other window, and gets in with this session next time.
void KrvSession::leaveSession() {
    if (!_store->isOthers()) return forgetSession();
    HttpRequest::leaveCookies();
    _store->leave();
}

void KrvSession::doDisconnect() {
    // Comes first, since doDisconnect() on the responder does nothing unless a session is
    // connected; a login still under way is stopped only here.
    giveUpLogin();
    _service->doDisconnect();
}

/// An answer that comes too late would lead into the game behind the screen that says it can't be reached.
void KrvSession::giveUpLogin() {
    _service->giveUpLogin();
    endGreeting();
}

void KrvSession::doExternalLogin(std::string_view service, std::string_view userName, std::string_view password) {
    KrvSessionManager::gi()->getSession()->externalLogin(service, userName, password);
}

// Uses the responder as it is, as mergeAccounts() does. getSession() would look up the address
// again, and a changed one disposes of the service.
void KrvSession::doExternalLogout(std::string_view service) { _service->externalLogout(service); }

void KrvSession::mergeAccounts(uint32_t targetPlayerID, std::string_view service, std::string_view userName, std::string_view password) {
    _service->mergeAccounts(targetPlayerID, service, userName, password);
}

bool KrvSession::isExternalLoggedIn(std::string_view service) const {
    const Value& profile = userData()["profile_fields"];
    // Without profile fields everything counts as unlinked, even TORVANE, whose test below reads
    // only the e-mail address outside them.
    if (profile.isNothing()) return false;
    if (service == LoginServices::GOOGLE_PLAY) return isLinkedID(profile["pf_gplay_userid"]);
    if (service == LoginServices::FACEBOOK) return isLinkedID(profile["pf_fb_userid"]);
    if (service == LoginServices::TORVANE) return !userData()["user_email"].toText().empty();
    if (service != LoginServices::GAME_CENTER && service != LoginServices::KONGREGATE)
        OvLogger::log("isExternalLoggedIn - Unsupported service " + std::string(service));
    return false;
}

// The user.

const Value& KrvSession::userData() const { return _service->userData; }

void KrvSession::setUserData(const Value& userData) {
    _service->userData = userData;
    storeUserData();
}

void KrvSession::storeUserData() {
    if (userData()["session"].isObject()) {
        Value& session = _service->userData.at("session");
        // session_name holds the key under which the id is kept: with "abc" there, the value of
        // session["abc"] is copied to session_id. The change is made in the responder's data, so
        // readers of userData() see it too, not just the store.
        session.set("session_id", Value(session[session["session_name"].text()]));
    }
    _store->data.set("userData", userData());
    StoreUtils::flush(*_store, STORE_NAME);
}

void KrvSession::gotUserData() {
    storeUserData(); // before anybody else hears of it: the game state reads it from there
    dispatch(GOT_USER_SESSION);
    // The first greeting asks for the single-player server, as the flag starts false; a later
    // login asks for the kind greeted last.
    askDaemon(_currentServerIsMultiplayer);
}

void KrvSession::userDataChanged(const Event& event) {
    storeUserData();
    passOn(event);
}

void KrvSession::passOn(const Event& event) { dispatch(event.type, event.data); }

void KrvSession::externalLoginFault(const Event& event) {
    // Readable only while the event is dispatched: listeners that need the text later must copy
    // it.
    lastLoginError = _service->lastLoginError;
    passOn(event);
    lastLoginError.clear();
}

void KrvSession::authenticationFailed() {
    lastLoginError = _service->lastLoginError;
    OvLogger::log("KrvSession :: authFailure()");
    dispatch(AUTH_FAILURE);
}

// The greeting.

void KrvSession::switchToServer(bool multiplayer) {
    if (!_service->isConnected()) return OvLogger::log("KrvSession ::switchToServer Error session on connected");
    if (multiplayer == _currentServerIsMultiplayer)
        OvLogger::log("KrvSession :: Called switch server when on same server - Is multi: ", multiplayer);
    endGreeting();
    askDaemon(multiplayer);
}

void KrvSession::askDaemon(bool multiplayer) {
    // Kept apart from _currentServerIsMultiplayer because the link may still have to open; that
    // flag changes only when the HELLO is about to go out.
    _isMultiplayerAskedFor = multiplayer;
    const auto daemon = KrvSocketManager::gi();
    if (daemon->isConnected()) return greetDaemon();
    const uint32_t port = KrvClientLaunchVars().authServicePort;
    OvLogger::log("KrvSession :: gotUserData() - connecting to krvauthd service port: " + std::to_string(port));
    daemon->on(MvSocketEvent::CONNECTED, this, &KrvSession::greetDaemon);
    daemon->connect(KrDomainResolver::getDomain(true), port);
}

void KrvSession::greetDaemon() {
    const auto daemon = KrvSocketManager::gi();
    daemon->off(MvSocketEvent::CONNECTED, this, &KrvSession::greetDaemon);
    daemon->mvSocket->on(MvSocketEvent::CLOSED, this, &KrvSession::daemonClosed);
    daemon->mvSocket->on(MvSocketEvent::DATA_AVAILABLE, this, &KrvSession::processAnswers);
    _currentServerIsMultiplayer = _isMultiplayerAskedFor;
    const Value& session = userData()["session"];
    daemon->sendCommand("HELLO", Value::object({{"sessionID", session[session["cookie_name"].toText() + "_sid"]},
                                                {"launchVars", KrvClientLaunchVars().record()},
                                                {"multiPlayerServer", _currentServerIsMultiplayer},
                                                {"version", KrExternalAssetsManager::gi()->getVersionNumber()},
                                                {"platform", KrPlatformUtils::sourcePlatform}}));
}

void KrvSession::endGreeting() {
    const auto daemon = KrvSocketManager::gi();
    // Listeners go before the link is closed, or a CLOSED raised by our own close() would end in
    // daemonClosed() and be reported as AUTH_FAILURE. giveUpLogin() can come here before there is
    // a socket, hence the test.
    daemon->removeListenersOf(this);
    if (daemon->mvSocket) daemon->mvSocket->removeListenersOf(this);
    daemon->close();
}

// Means the link was lost before any command came: processAuthCmd() removes this listener as soon
// as one does.
void KrvSession::daemonClosed(const Event& event) {
    OvLogger::log("KrvSession:: handleDoHelloFailed " + event.type);
    endGreeting();
    dispatch(AUTH_FAILURE);
}

void KrvSession::processAnswers() {
    OvLogger::log("KrvSession :: processAuthCmd() - got cmd from krvauthd service");
    // Held here because processAuthCmd() closes the daemon's link while the loop still reads from
    // this socket.
    const Ref<MvSocket> link = KrvSocketManager::gi()->mvSocket;
    while (const auto object = link->takeObject())
        if (!(*object)["data"]["cmd"].isNothing()) processAuthCmd((*object)["data"]);
}

/// Whatever the daemon says, only maintenance keeps the player out.
void KrvSession::processAuthCmd(const Value& message) {
    const std::string cmd = message["cmd"].toText();
    const auto log = [](const std::string& text) { OvLogger::log("KrvSession :: processAuthCmd() - " + text); };
    // Done before the outcome is dispatched: a listener may call switchToServer() at once, and its
    // new greeting would otherwise be ended here.
    endGreeting();
    if (cmd == "MAINTENANCE") {
        log("MAINTENANCE: " + message["message"].toText());
        return dispatch(AUTH_MAINTENANCE, message["message"].toText());
    }
    if (cmd == "OVERRIDEPORT") {
        GlobalAccess::gi()->overrideHost = message["host"].toText();
        GlobalAccess::gi()->overridePort = message["port"].toUint();
        log("OVERRIDEPORT port:" + std::to_string(GlobalAccess::gi()->overridePort) + " host:" + GlobalAccess::gi()->overrideHost);
    } else {
        log(cmd == "GOODBYE" ? "GOODBYE." : "unhandled cmd case: " + cmd + " -- ignoring.");
    }
    // GOODBYE, OVERRIDEPORT and unknown commands all end here; an unknown one doesn't stop the
    // login.
    dispatch(AUTH_SUCCESS);
}

// The social network.

void KrvSession::doFacebookInit() {
    if (_facebookAllowed) FacebookManager::gi()->doFacebookInit();
}

void KrvSession::facebookInited() { dispatch(FB_INITED); }
