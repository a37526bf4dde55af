/*
 * Turns calls to the session service into events, and keeps the user data and the connected flag
 * that go with them. The service is registered in RemotingManager under one id, dropped on a
 * disconnect or a change of address, and created again by whichever call needs it next. A session
 * opens in authenticated() and closes in doDisconnect(). Timeouts arrive separately in timedOut(),
 * which repeats a login by password or stored session once before it gives up.
 */
#include "client/account/session/KrvSessionResponder.h"

#include "client/link/remoting/RemotingManager.h"
#include "client/utils/OvLogger.h"

namespace {
constexpr const char* SESSION_SERVICES = "net.mirevolt.secure.SessionControl";
constexpr const char* SERVICES_PATH = "/services/amfphp/gateway.php";
constexpr RemotingSettings SERVICE_SETTINGS{.callTimeout = 30000, .maxRetries = 1};
constexpr uint32_t MAX_TIMEOUTS = 1;

Value conflictUser(const Value& player) {
    return Value::object(
        {{"playerID", player["playerID"].toReal()}, {"name", player["name"].toText()}, {"level", player["level"].toInt()}});
}
}

KrvSessionResponder::KrvSessionResponder(std::string_view internalID, const std::string& baseAddress, const std::string& querySuffix)
    : _internalID(internalID) {
    useAddress(baseAddress, querySuffix);
}

KrvSessionResponder::~KrvSessionResponder() = default;

void KrvSessionResponder::useAddress(const std::string& baseAddress, const std::string& querySuffix) {
    const std::string gateway = baseAddress + SERVICES_PATH + querySuffix;
    // The query counts as part of the address, so a new campaign also leads to a new service.
    if (gateway == _gateway) return;
    if (std::exchange(_isServiceCreated, false)) RemotingManager::gi()->disposeService(_internalID);
    _gateway = gateway;
    createServiceIfNeeded();
    // Listeners are added once per gateway: going from A to B and back to A finds A in the set and
    // adds none, or events could arrive twice. doDisconnect() relies on them as well, since the
    // service it disposes of is created again without new listeners.
    if (!_heardGateways.insert(gateway).second) return;
    const auto listen = [this](const char* type, auto method) {
        RemotingManager::gi()->addServiceEventListener(type, _internalID, Callback(this, method));
    };
    listen(CallEvent::REQUEST_SENT, &KrvSessionResponder::logRequest);
    listen(CallEvent::TIMEOUT, &KrvSessionResponder::timedOut);
    listen(CallEvent::SERVICE_HALTED, &KrvSessionResponder::logHalt);
    listen(CallEvent::SERVICE_AUTHENTICATE_SUCCESS, &KrvSessionResponder::loginSucceeded);
    listen(CallEvent::SERVICE_AUTHENTICATE_ERROR, &KrvSessionResponder::loginFailed);
    listen(CallEvent::SERVICE_LOGOUT_SUCCESS, &KrvSessionResponder::loggedOut);
    listen(CallEvent::SERVICE_LOGOUT_ERROR, &KrvSessionResponder::logoutFailed);
    RemotingManager::gi()->addConnectionEventListener(RemotingManager::FORMAT_ERROR, _gateway,
                                                      Callback(this, &KrvSessionResponder::logFormatError));
}

void KrvSessionResponder::createServiceIfNeeded() {
    if (!std::exchange(_isServiceCreated, true))
        RemotingManager::gi()->createService(_internalID, _gateway, SESSION_SERVICES, SERVICE_SETTINGS);
}

void KrvSessionResponder::call(std::string_view method, const Value& arguments, RemotingReply result, RemotingReply fault) {
    createServiceIfNeeded();
    RemotingManager::gi()->getService(_internalID)->call(method, arguments, std::move(result), std::move(fault));
}

void KrvSessionResponder::authenticate() {
    const auto answered = [self = Ref(this)](const Value& result) {
        if (result.isNothing()) return self->log("no result");
        self->authenticated(result);
    };
    call("authenticate", Value::list(), answered, {this, &KrvSessionResponder::authenticationFailed});
}

void KrvSessionResponder::authenticated(const Value& newUserData) {
    _timeouts = 0;
    // Set before the first event, so listeners of AUTH_SUCCESS already find isConnected() true,
    // though userData is still the old one.
    _isConnected = true;
    dispatch(AUTH_SUCCESS);
    userData = newUserData;
    log("got user data");
    dispatch(GOTUSER_EVENT);
}

void KrvSessionResponder::authenticationFailed(const Value& fault) {
    lastLoginError = fault["code"].toText();
    _timeouts = 0;
    // Empties the user data of a connected session before AUTH_FAULT goes out; loginFailed()
    // leaves session and data as they are.
    doDisconnect();
    dispatch(AUTH_FAULT);
}

void KrvSessionResponder::doLogin(std::string_view userName, std::string_view password) {
    // Kept for timedOut(), which passes these members back in; assigning a string from a view of
    // itself leaves it unchanged.
    _userName = userName;
    _password = password;
    giveUpLogout();
    createServiceIfNeeded();
    RemotingManager::gi()->getService(_internalID)->authenticate(_userName, _password);
}

void KrvSessionResponder::loginSucceeded(const CallEvent& event) { authenticated(event.rawData); }

void KrvSessionResponder::loginFailed(const CallEvent& event) {
    lastLoginError = event.rawData["description"].toText();
    _timeouts = 0;
    dispatch(AUTH_FAULT);
}

// doLogin() goes out under the name "login", so all three ways in are covered.
void KrvSessionResponder::giveUpLogin() { giveUp({"authenticate", "login", "externalLogin"}); }

/// A log-out that has no answer yet would end the session that is about to begin.
void KrvSessionResponder::giveUpLogout() { giveUp({"logout"}); }

void KrvSessionResponder::giveUp(std::initializer_list<const char*> methods) {
    if (!_isServiceCreated) return;
    for (const char* method : methods) RemotingManager::gi()->getService(_internalID)->giveUp(method);
}

void KrvSessionResponder::doLogout() {
    createServiceIfNeeded();
    RemotingManager::gi()->getService(_internalID)->logout();
}

void KrvSessionResponder::loggedOut() {
    // Comes before the event, so listeners find a connected session closed and its user data
    // emptied.
    doDisconnect();
    dispatch(LOGOUT_SUCCESS);
}

void KrvSessionResponder::logoutFailed() { dispatch(LOGOUT_ERROR); }

void KrvSessionResponder::sessionPing() {
    // Serves as result and as fault, and timedOut() sends the same event, so a ping ends in
    // SESSION_PONG in each case.
    const auto ended = [self = Ref(this)](const Value&) { self->dispatch(SESSION_PONG); };
    call("sessionPing", Value::list(), ended, ended);
}

void KrvSessionResponder::registerUser(const Value& arguments, RemotingReply result, RemotingReply fault) {
    call("register", arguments, std::move(result), std::move(fault));
}

void KrvSessionResponder::externalLogin(std::string_view service, std::string_view externalUserID, std::string_view token) {
    log("external login with " + std::string(service) + " as " + std::string(externalUserID));
    // While connected, this call links a service to the running account, and a log-out already
    // asked for stays in force.
    if (!_isConnected) giveUpLogout();
    // The arguments are views that may be gone when the answer comes, so the reply holds its own
    // strings.
    const auto answered = [self = Ref(this), id = std::string(externalUserID), token = std::string(token)](const Value& result) {
        self->externalLoginAnswered(result, id, token);
    };
    call("externalLogin", Value::list({service, externalUserID, token}), answered, {this, &KrvSessionResponder::externalLoginFailed});
}

void KrvSessionResponder::externalLoginAnswered(const Value& result, const std::string& externalUserID, const std::string& token) {
    const std::string_view type = result["type"].text();
    log("external login ended as " + std::string(type));
    if (type == "conflict") {
        // Remembered for mergeAccounts(), which tells by it which side the player chose.
        _currentPlayerID = result["currentPlayer"]["playerID"].toUint();
        return dispatch(EXTERNAL_LOGIN_CONFLICT, Value::object({{"currentPlayer", conflictUser(result["currentPlayer"])},
                                                                {"newPlayer", conflictUser(result["newPlayer"])}}));
    }
    if (type == "auto_merged") return merged(result["userData"]);
    if (type != "login" && type != "register") return;

    userData = result["userData"];
    dispatch(EXTERNAL_LOGIN_TRUE, type);
    if (_isConnected) return; // the service was only linked to the account
    _userName = externalUserID;
    _password = token;
    // Reached only without a session: "register" opens one with the data just received, while
    // "login" asks the listeners to log in again. Either way EXTERNAL_LOGIN_TRUE has gone out
    // first.
    if (type == "login")
        dispatch(EXTERNAL_RELOGIN);
    else
        authenticated(result["userData"]);
}

void KrvSessionResponder::externalLoginFailed(const Value& fault) {
    lastLoginError = fault["description"].toText();
    logFault("external login", fault);
    dispatch(EXTERNAL_LOGIN_FAULT);
}

void KrvSessionResponder::externalLogout(std::string_view service) {
    const auto unlinked = [self = Ref(this), service = std::string(service)](const Value& newUserData) {
        self->userData = newUserData;
        self->dispatch(EXTERNAL_LOGOUT_TRUE, service);
    };
    const auto failed = [self = Ref(this)](const Value& fault) {
        self->logFault("external logout", fault);
        self->dispatch(EXTERNAL_LOGOUT_FAULT);
    };
    call("externalLogout", Value::list({service}), unlinked, failed);
}

void KrvSessionResponder::mergeAccounts(uint32_t targetPlayerID, std::string_view service, std::string_view externalUserID,
                                        std::string_view token) {
    // The service is told a yes or no instead of an id: after a conflict with current player 12,
    // target 12 sends true and target 34 sends false.
    const bool keepsCurrent = targetPlayerID == _currentPlayerID;
    const auto failed = [self = Ref(this)](const Value& fault) {
        self->logFault("merge", fault);
        self->dispatch(EXTERNAL_LOGIN_FAULT);
    };
    call("mergeAccounts", Value::list({service, externalUserID, token, keepsCurrent}), {this, &KrvSessionResponder::merged}, failed);
}

void KrvSessionResponder::merged(const Value& newUserData) {
    // If the session had user_id 12 and the answer says 34, the data isn't taken over, and
    // listeners are told to log in again instead.
    if (newUserData["user_id"] != userData["user_id"]) {
        log("the session belongs to another account now");
        return dispatch(EXTERNAL_RELOGIN);
    }
    userData = newUserData;
    dispatch(EXTERNAL_LOGIN_TRUE);
}

void KrvSessionResponder::doDisconnect() {
    // A login that fails with no session open leaves the service in place; the rest runs once per
    // session.
    if (!std::exchange(_isConnected, false)) return;
    RemotingManager::gi()->disposeService(_internalID);
    _isServiceCreated = false;
    _timeouts = 0;
    userData = Value::object();
}

void KrvSessionResponder::timedOut(const CallEvent& event) {
    if (event.method == "sessionPing") return dispatch(SESSION_PONG);
    // With a limit of 1, the first lost login finds 0, counts to 1 and is sent again; the second
    // finds 1, so the count returns to 0 and TIMEOUT_EVENT goes out. Calls other than these logins
    // are counted too, but fall through to the reset at once.
    if (_timeouts < MAX_TIMEOUTS) {
        ++_timeouts;
        if (event.method == "authenticate") return authenticate();
        if (event.method == "login") return doLogin(_userName, _password);
    }
    _timeouts = 0;
    dispatch(TIMEOUT_EVENT, event.method);
    if (event.method == "mergeAccounts") return dispatch(EXTERNAL_RELOGIN); // the session may belong to another account now
    if (event.method != "externalLogin") return;
    // No fault came with the timeout, so an older error text must not be shown for it.
    lastLoginError.clear();
    dispatch(EXTERNAL_LOGIN_FAULT); // else the player would wait for ever
}

void KrvSessionResponder::log(std::string_view text) const {
    OvLogger::log("KrvSessionResponder[" + _internalID + "] :: " + std::string(text));
}

void KrvSessionResponder::logFault(std::string_view what, const Value& fault) const {
    log(std::string(what) + " failed: " + fault["code"].toText() + " " + fault["description"].toText());
}

void KrvSessionResponder::logRequest(const CallEvent& event) { log(event.method + " sent"); }
void KrvSessionResponder::logHalt() { log("Service halted!"); }
void KrvSessionResponder::logFormatError() { log("AMF format error!"); }
