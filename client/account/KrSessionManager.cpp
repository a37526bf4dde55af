/*
 * Stands between the game and the current KrvSession: requests are handed down to it, and its
 * events come back to handlers here. createSession() has to run before most requests, as they use
 * the session unchecked. A success leads to the connection with the game server; a failure or
 * maintenance disconnects and ends in retryLogin(), which logs in again by itself or shows the
 * login form. A typed login is held in memory until a user session arrives, and is stored on the
 * device only if it was the way in. Events of external logins are passed on to the listeners of
 * this object.
 */
#include "client/account/KrSessionManager.h"

#include "client/account/InstallationData.h"
#include "client/account/KrLoadingTimer.h"
#include "client/account/KrLoginManager.h"
#include "client/account/LoginData.h"
#include "client/account/session/KrGoogleGamesManager.h"
#include "client/account/session/KrvSession.h"
#include "client/account/session/LoginServices.h"
#include "client/common/KrvClientLaunchVars.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/events/KrPubSub.h"
#include "client/game/KrDataManager.h"
#include "client/game/LocalStores.h"
#include "client/link/KrRemoteManager.h"
#include "client/screens/KrScreenBlack.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ReturnToLogin.h"
#include "client/services/Analytics.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/utils/OvLogger.h"
#include "runtime/time/Timer.h"

namespace {
// The one error after which retryLogin() submits a login again by itself. After any other, the
// same data would probably be refused again, so the player gets the form.
constexpr const char* SESSION_EXPIRED = "AMFPHP_AUTH_MISMATCH";
constexpr int FRAMES_UNTIL_RESUBMIT = 5;
}

KrSessionManager::KrSessionManager() = default;
KrSessionManager::~KrSessionManager() = default;

void KrSessionManager::initialize() {
    generateSingletonClassesPointers();
    KrGoogleGamesManager::gi()->SetSession(this);
}

void KrSessionManager::createSession() {
    OvLogger::log("KrSessionManager :: createSession()");
    // The old session may still be waiting for an answer, which would otherwise reach the handlers
    // here along with those of the new one.
    if (krvSession) krvSession->giveUpLogin();
    krvSession = make<KrvSession>(!KrvClientLaunchVars().disableFB);
    krvSession->on(KrvSession::AUTH_SUCCESS, this, &KrSessionManager::onAuthSuccess);
    krvSession->on(KrvSession::AUTH_FAILURE, this, &KrSessionManager::onAuthFail);
    krvSession->on(KrvSession::AUTH_MAINTENANCE, this, &KrSessionManager::onAuthMaintenance);
    krvSession->on(EXTERNAL_LOGIN_FAULT, this, &KrSessionManager::onExternalLoginFault);
    krvSession->on(EXTERNAL_RELOGIN, this, &KrSessionManager::onExternalRelogin);
    krvSession->on(KrvSession::GOT_USER_SESSION, this, &KrSessionManager::onUserSession);
    krvSession->on(EXTERNAL_LOGIN_TRUE, this, &KrSessionManager::onExternalLogin);
    // These need no work here. The other external events and the user session have handlers of
    // their own, which pass them on as well.
    for (const char* type : {EXTERNAL_LOGIN_CONFLICT, EXTERNAL_LOGOUT_TRUE, EXTERNAL_LOGOUT_FAULT})
        krvSession->on(type, this, &KrSessionManager::passOn);
}

// What the session is asked for.

void KrSessionManager::authenticate() {
    track("Start", 5);
    OvLogger::log("KrSessionManager :: authenticate()");
    krvSession->authenticate();
}

void KrSessionManager::tryToLogin(std::string_view userName, std::string_view password) {
    OvLogger::log("KrSessionManager :: tryToLogin()");
    // Tells onUserSession() that the session came from a typed name and password, so that these
    // may be stored.
    _isLoggingInByName = true;
    krvSession->doLogin(userName, password);
}

void KrSessionManager::keepTypedLogin() {
    // The exchange empties typedLogin, so the password doesn't stay in memory and a second call
    // stores nothing. An empty user name leaves the stored login as it was.
    if (const auto [userName, password] = std::exchange(typedLogin, {}); !userName.empty())
        dataM->localStores->saveLastLogin(userName, password);
}

void KrSessionManager::doExternalLogin(std::string_view service, std::string_view userName, std::string_view password) {
    krvSession->doExternalLogin(service, userName, password);
}

void KrSessionManager::giveUpLogin() { krvSession->giveUpLogin(); }

void KrSessionManager::doExternalLogout(std::string_view service) { krvSession->doExternalLogout(service); }

void KrSessionManager::mergeAccounts(uint32_t targetPlayerID, std::string_view service, std::string_view userName,
                                     std::string_view password) {
    krvSession->mergeAccounts(targetPlayerID, service, userName, password);
}

void KrSessionManager::logout() { krvSession->doLogout(); }

void KrSessionManager::forgetSession() {
    krvSession->forgetSession();
    tutorialM->keepGuestOnDevice();
}

void KrSessionManager::leaveSession() {
    krvSession->leaveSession();
    tutorialM->keepGuestOnDevice();
}

void KrSessionManager::doDisconnect() {
    // Otherwise a later session, won in another way, would be taken for the success of the typed
    // login.
    _isLoggingInByName = false;
    if (krvSession) krvSession->doDisconnect(); // links may end before there is one
}

bool KrSessionManager::isExternalLoggedIn(std::string_view service) const { return krvSession && krvSession->isExternalLoggedIn(service); }
std::string KrSessionManager::lastLoginError() const { return krvSession->lastLoginError; }
void KrSessionManager::clearLastLoginError() { krvSession->lastLoginError.clear(); }
Value KrSessionManager::userData() const { return krvSession->userData(); }
void KrSessionManager::setUserData(const Value& userData) { krvSession->setUserData(userData); }
void KrSessionManager::switchToServer(bool multiplayer) { krvSession->switchToServer(multiplayer); }
bool KrSessionManager::currentServerIsMultiplayer() const { return krvSession->currentServerIsMultiplayer(); }

// How it went.

void KrSessionManager::onAuthSuccess() {
    track("Success", 2);
    OvLogger::log("KrSessionManager :: onAuthSuccess()");
    // Set after a failure and after maintenance too: it says that the first attempt is over, not
    // that a connection exists.
    dataM->loginData->firstSocketConnectionEstablished = true;
    remoteM->establishSocketConnection();
    // The indicator stays set until resetLoggedInIndicator() is called, so a second success before
    // that is reported. The connection is established in either case.
    if (std::exchange(_loggedIn, true)) report("KrSessionManager :: onAuthSuccess was triggered again for an unknown reason");
}

void KrSessionManager::onAuthFail() {
    track("Fail", 2);
    report("KrSessionManager :: onAuthFail(" + lastLoginError() + ")");
    // Ends the links but leaves typedLogin alone, which retryLogin() still needs.
    doDisconnect();
    dataM->loginData->firstSocketConnectionEstablished = true;
    retryLogin();
}

void KrSessionManager::onAuthMaintenance(const Event& event) {
    track("Maintenance", 2);
    OvLogger::log("KrSessionManager :: onAuthMaintenance: " + event.data.toText());
    doDisconnect();
    dataM->loginData->firstSocketConnectionEstablished = true;
    KrLoadingTimer::gi()->hideLoading();
    // The next attempt waits until the player has closed the message; which answer he gives
    // doesn't matter.
    screensM->screenConfirmation()->displayCustomMessage(event.data.text(), [self = Ref(this)](bool) { self->retryLogin(); });
}

/// With the service that the player used last, if it needs no typing; else on the login screen, where the stored login is submitted when
/// only the session had expired.
void KrSessionManager::retryLogin() {
    KrLoadingTimer::gi()->hideLoading();
    const std::string service = dataM->installationData->lastLoginService();
    if (!service.empty() && KrLoginManager::doesServiceLoginWithoutUserIntervention(service)) {
        KrLoadingTimer::gi()->showLoading();
        return logInAfterPause(service);
    }
    // A stored login counts only with both its parts, as it couldn't be submitted without either.
    const bool isLoginStored =
        !dataM->localStores->getLocalStoreLastLoginUsername().empty() && !dataM->localStores->getLocalStoreLastPassword().empty();
    const bool isTyped = !typedLogin.password.empty();
    // With an expired session and a typed password or a complete stored login this is true. With a
    // wrong password the error is a different one, and the form waits for the player.
    const bool isResubmitted = (isTyped || isLoginStored) && lastLoginError() == SESSION_EXPIRED;
    if (!isTyped) typedLogin = {}; // the form shows the stored one

    screensM->returnToLogin->resetClient();
    // The background has to be open before it can be told to show the login screen.
    screensM->addIfNotOpened(SCR_WELCOME_BACKGROUND);
    screensM->tell(SCR_WELCOME_BACKGROUND, "showInitialLoginScreen", lastLoginError());
    if (!isResubmitted) return;
    // Relies on the message above having opened the login screen. The form is hidden because it is
    // about to be submitted without the player; resubmitLogin() shows it again.
    screensM->getScreen(SCR_WELCOME_LOGIN)->setVisible(false);
    // Under the black cover the login waits for the message that the cover has gone, otherwise
    // just for a few frames. The token prevents a second subscription when another retry comes
    // during that wait.
    if (!screensM->screenBlack()->isActive())
        afterFrames(FRAMES_UNTIL_RESUBMIT, this, [this] { resubmitLogin(); });
    else if (!_blackScreenToken)
        _blackScreenToken = KrPubSub::sub(MESSAGE_BLACK_SCREEN_INACTIVE, this, &KrSessionManager::resubmitLogin);
}

/// The first time at once. Where each login ends in the next one, the services aren't asked without a pause.
void KrSessionManager::logInAfterPause(const std::string& service) {
    constexpr double PAUSE = 5000;
    const double now = Loop::current().now();
    // A first call at 20000 runs at once and sets _nextLogin to 25000. A second at 21000 gets the
    // time 25000, so it waits 4 seconds and moves _nextLogin on to 30000.
    const double time = std::max(now, _nextLogin);
    _nextLogin = time + PAUSE;
    if (time == now) return loginM->doExternalLogin(service);
    // The loop counts in milliseconds, the timer in seconds. A newer request replaces the one
    // still waiting, and the check at the end drops the login if another way in has succeeded
    // during the pause.
    cancel(std::exchange(_delayedLogin, after((time - now) / 1000, this, [this, service] {
                             if (!loginM->isConnected()) loginM->doExternalLogin(service);
                         })));
}

void KrSessionManager::resubmitLogin() {
    // Reached from the frame delay without a token and from the message with one. Unsubscribing
    // keeps the next black screen from submitting the form again.
    if (const auto token = std::exchange(_blackScreenToken, {})) KrPubSub::remove(*token);
    const auto login = screensM->getScreen(SCR_WELCOME_LOGIN);
    if (!login) return; // another login has begun meanwhile
    // The form was hidden by retryLogin() and must be visible again in case this login fails too.
    login->setVisible(true);
    login->call("loginClicked");
}

// What others hear of it.

void KrSessionManager::passOn(const Event& event) { dispatch(event.type, event.data); }

void KrSessionManager::onUserSession(const Event& event) {
    // Has to come before typedLogin is cleared, which happens here for every way of logging in.
    if (std::exchange(_isLoggingInByName, false)) keepTypedLogin();
    typedLogin = {};
    // Torvane was noted as the last service, but the session isn't logged in with it. Left like
    // that, retryLogin() would go by a service that this player has no login for yet.
    const bool isStillGuest =
        dataM->installationData->lastLoginService() == LoginServices::TORVANE && !isExternalLoggedIn(LoginServices::TORVANE);
    if (isStillGuest) dataM->installationData->setLastLoginService(LoginServices::GENERATED_USER); // the server hasn't heard of his choice
    // Passed on last, so that listeners find the stored login and service already up to date.
    passOn(event);
}

/// A new account is that of the guest who plays here. So is the one that he is led to at the end of the tutorial.
void KrSessionManager::onExternalLogin(const Event& event) {
    // For "register" the tutorial manager isn't asked at all, as the first condition already
    // decides.
    const bool isGuests = event.data == Value("register") || tutorialM->addGuestDataToNextConnection();
    if (isGuests) dataM->localStores->nameHeirOfGuest(userData()["username"].toText());
    passOn(event);
}

void KrSessionManager::onExternalLoginFault(const Event& event) {
    // The form may be closed when another service was used; then only the listeners hear of the
    // fault.
    screensM->tellIfOpened(SCR_WELCOME_LOGIN, "loginFailed", lastLoginError());
    passOn(event);
}

void KrSessionManager::onExternalRelogin(const Event& event) {
    // Listeners hear of it before the client is taken back to the login screen.
    passOn(event);
    OvLogger::log("KrSessionManager :: onExternalRelogin()");
    screensM->returnToLogin->forceBackToLoginScreenSub();
}

void KrSessionManager::track(std::string_view step, int32_t priority) { dataM->analytics->trackEvent(priority, "Auth", step); }

// The line is logged in any case; the debugger screen gets it only while it is open.
void KrSessionManager::report(const std::string& line) {
    OvLogger::log(line);
    screensM->tellIfOpened(SCR_DEBUGGER, "addTrace", line);
}
