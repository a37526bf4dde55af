/*
 * Keeps the state of the social network login and carries it over to the game's session. Start-up
 * picks the network's program on the device if it is supported, or else the web page; both routes
 * meet in initialized, loginSucceeded and loggedOut. A login called before start-up has ended is
 * held back and repeated from initialized. User ID and token go to the protected store, and the
 * game's session hears of a login or log-out only if the external action was asked for.
 */
#include "client/account/session/FacebookManager.h"

#include "client/account/KrSessionManager.h"
#include "client/account/session/KrvSessionManager.h"
#include "client/account/session/KrvSessionResponder.h"
#include "client/account/session/LoginServices.h"
#include "client/utils/OvLogger.h"
#include "client/utils/StoreUtils.h"
#include "runtime/device/SocialLogin.h"
#include "runtime/store/Store.h"
#include "runtime/time/Loop.h"

namespace {
constexpr std::string_view STORE_NAME = "facebookSO";
constexpr double SECONDS_UNTIL_PENDING_LOGIN = 0.01;

// The session service knows these two as "not told".
constexpr const char *UID_OF_STORED_TOKEN = "NoUID", *UID_OF_PROGRAM = "NoUIDHere";
}

FacebookManager::FacebookManager() : _store(Store::openProtected(STORE_NAME)) {
    OvLogger::log("FacebookManager :: created");
    // On the first run the store has no "created" entry, so the full record is written with an
    // empty token and user ID.
    if (!_store->data.has("created")) {
        _store->data = Value::object({{"created", Value::date(Loop::current().date())}, {"access_token", nullptr}, {"uid", nullptr}});
        StoreUtils::flush(*_store, STORE_NAME);
    }
    // A stored token alone doesn't count as logged in: _loggedIn is set in keepToken, once the
    // network has given a token.
    _accessToken = _store->data["access_token"].toText();
    _uid = _store->data["uid"].toText(UID_OF_STORED_TOKEN);
    doFacebookInit();
}
FacebookManager::~FacebookManager() = default;

void FacebookManager::SetSession(const Ref<KrSessionManager>& session) { _session = session; }

bool FacebookManager::isSupported() { return SocialLogin::current().isSupported() || SocialWebLogin::current().isSupported(); }

void FacebookManager::doFacebookInit() {
    SocialLogin& program = SocialLogin::current();
    // The page answers later, so the callback holds a Ref that keeps this object alive until then.
    // The program's token can be asked for directly, and initialized runs before this method
    // returns.
    if (!program.isSupported())
        return SocialWebLogin::current().setUp(
            applicationID, [self = Ref(this)](const Value& session) { self->initialized(session["accessToken"].toText()); });
    program.setUp();
    program.on(SOCIAL_LOGGED_IN, this, &FacebookManager::programLoggedIn);
    program.on(SOCIAL_LOGIN_CANCELLED, this, &FacebookManager::loginFailed);
    program.on(SOCIAL_LOGIN_FAILED, this, &FacebookManager::loginFailed);
    program.on(SOCIAL_TOKEN_CHANGED, this, &FacebookManager::tokenChanged);
    initialized(program.accessToken());
}

void FacebookManager::initialized(const std::string& token) {
    _isInitialized = true;
    // A token found at start-up makes the player logged in, but doesn't dispatch FB_LOGIN_SUCCESS;
    // a later login() does that without asking the network again.
    if (!token.empty()) keepToken(token);
    dispatch(FB_INIT_SUCCESS);
    // Repeats the waiting login with the action it was called with. By now _isInitialized is true,
    // so login() clears the pending flag and goes on.
    if (_isLoginPending) after(SECONDS_UNTIL_PENDING_LOGIN, this, [this] { login(_externalLoginAction); });
}

// Logging in.

void FacebookManager::login(bool externalAction) {
    _externalLoginAction = externalAction;
    _isLoginPending = !_isInitialized;
    if (_isLoginPending) return;
    if (_loggedIn)
        loginSucceeded(_uid, _accessToken);
    else if (SocialLogin::current().isSupported())
        SocialLogin::current().login({"public_profile", "email"});
    else
        SocialWebLogin::current().login({this, &FacebookManager::pageLoginEnded});
}

void FacebookManager::pageLoginEnded(Value session) {
    if (session.isNothing()) return loginFailed();
    loginSucceeded(session["userID"].toText(), session["accessToken"].toText());
}

// The program's event is used for its token only, so a fixed text takes the place of the user ID.
void FacebookManager::programLoggedIn(const Event& event) { loginSucceeded(UID_OF_PROGRAM, event.data["accessToken"].toText()); }

void FacebookManager::tokenChanged(const Event& event) {
    // A change to no token is how the program reports a log-out. A new token counts as another
    // login under the same user ID, and goes to the game again if the last login() asked for that.
    if (event.data["accessToken"].isNothing()) return loggedOut();
    loginSucceeded(_uid, event.data["accessToken"].toText());
}

void FacebookManager::loginSucceeded(const std::string& userID, const std::string& token) {
    _uid = userID;
    // Set before keepToken, whose flush writes the user ID and the token together.
    _store->data.set("uid", _uid);
    keepToken(token);
    _isLocalLoggedIn = true;
    dispatch(FB_LOGIN_SUCCESS);
    if (_externalLoginAction) KrvSessionManager::gi()->getSession()->externalLogin(LoginServices::FACEBOOK, _uid, _accessToken);
}

void FacebookManager::keepToken(const std::string& token) {
    _accessToken = token;
    _store->data.set("access_token", token);
    StoreUtils::flush(*_store, STORE_NAME);
    _loggedIn = true;
}

void FacebookManager::loginFailed() { dispatch(FB_LOGIN_FAIL); }

void FacebookManager::externalLoginResolveConflict(uint32_t targetPlayerID) {
    // Uses the user ID and token of the last login, so it has to come before a log-out, which
    // clears both. SetSession must have been called.
    _session->mergeAccounts(targetPlayerID, LoginServices::FACEBOOK, _uid, _accessToken);
}

// Logging out.

void FacebookManager::logout(bool externalAction) {
    _externalLogoutAction = externalAction;
    // Without a login in this run there is nothing to end at the network, and the local state is
    // cleared at once.
    if (!_isLocalLoggedIn)
        loggedOut();
    else if (SocialLogin::current().isSupported())
        SocialLogin::current().logout(); // and the token changes
    else
        SocialWebLogin::current().logout({this, &FacebookManager::loggedOut});
}

/// The device may also log out by itself. That never ends the account's link to the network, which may be the only way into it.
void FacebookManager::loggedOut() {
    _accessToken.clear();
    _uid.clear();
    _loggedIn = _isLocalLoggedIn = false;
    const bool isLinked = _session && _session->isExternalLoggedIn(LoginServices::FACEBOOK);
    // The exchange comes first in the condition, so the wish is used up even if the account isn't
    // linked. A later log-out by the device then can't end the link.
    if (std::exchange(_externalLogoutAction, false) && isLinked)
        KrvSessionManager::gi()->getSession()->externalLogout(LoginServices::FACEBOOK);
    dispatch(FB_LOGOUT_SUCCESS);
}
