/*
 * Runs logins through the game's own accounts, Google Play, Facebook or the device's generated
 * user, and carries the outcome to the session, the stored login and the screens. doExternalLogin
 * notes the attempt in _transaction and starts the service; the outcome comes later, as an event.
 * The handlers learn from _transaction which attempt they deal with, so a new attempt replaces the
 * old one for them. The same path serves a player who logs in and one who links a service while he
 * plays. Whether the link to the server stands tells the two apart.
 */
#include "client/account/ExternalLogins.h"

#include "client/account/InstallationData.h"
#include "client/account/KrLoadingTimer.h"
#include "client/account/KrLoginManager.h"
#include "client/account/KrSessionManager.h"
#include "client/account/LoginData.h"
#include "client/account/session/FacebookManager.h"
#include "client/account/session/KrGoogleGamesManager.h"
#include "client/account/session/KrLoginServicesManager.h"
#include "client/account/session/LoginServices.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/texts/TextChanges.h"
#include "runtime/time/Timer.h"

// Logging in.

void ExternalLogins::doExternalLogin(std::string_view service, std::string_view userName, std::string_view password) {
    // The listeners have to be in place before a service starts, or a quick outcome would be
    // missed.
    initializeExternalLoginSystemIfNeeded();
    _transaction = {std::string(service), std::string(userName), std::string(password)};
    const bool asksPlayer = userName.empty() && !doesServiceLoginWithoutUserIntervention(service);
    // The state stays as it is while the player has yet to type his login, and while he is in the
    // game. A silent login keeps its state too, because onExternalSignInFailed asks for it. Google
    // Play without a user name, out of the game and not silent, goes to STATE_LOGGING_IN.
    if (!asksPlayer && !isInGame() && loginState() != STATE_SILENT_LOGGING_IN) setLoginState(STATE_LOGGING_IN);
    // A user name means that the login is complete, so it goes straight to the session whatever
    // the service. Without one, each service starts in its own way; the generated user sends the
    // device's ID where others have a password.
    if (!userName.empty())
        dataM->loginData->sessionManager()->doExternalLogin(service, userName, password);
    else if (service == LoginServices::TORVANE)
        askForOwnAccount();
    else if (service == LoginServices::GOOGLE_PLAY)
        startPlatformLogin();
    else if (service == LoginServices::FACEBOOK)
        FacebookManager::gi()->login(true);
    else if (service == LoginServices::GENERATED_USER)
        dataM->loginData->sessionManager()->doExternalLogin(service, "", dataM->installationData->deviceId());
}

bool ExternalLogins::isInGame() const { return isConnected() && remoteM->socketM->isConnected(); }

// Services without a test here, such as the game's own accounts and the generated user, count as
// available.
bool ExternalLogins::isServiceAvailable(std::string_view service) {
    if (service == LoginServices::GOOGLE_PLAY) return KrGoogleGamesManager::gi()->isSupported();
    if (service == LoginServices::FACEBOOK) return FacebookManager::isSupported();
    return true;
}

void ExternalLogins::tellThatServiceIsMissing(std::string_view service) {
    const std::string text = getSpecificText("loginAs_serviceNotAvailable");
    const std::string_view name = KrLoginServicesManager::getServiceDisplayName(service);
    screensM->screenConfirmation()->displayCustomMessage(TextChanges::replaceStringInText(text, "%SERVICE%", name));
}

bool ExternalLogins::doesServiceLoginWithoutUserIntervention(std::string_view service) { return service != LoginServices::TORVANE; }

void ExternalLogins::askForOwnAccount() {
    showLoginForm();
    // The loading sign and an open question would otherwise stay while the player is to type.
    KrLoadingTimer::gi()->hideLoading();
    screensM->removeScreen(SCR_CONFIRMATION);
}

void ExternalLogins::startPlatformLogin() {
    // This notice is closed by the handlers of the outcome, which remove SCR_CONFIRMATION on
    // success and on failure.
    screensM->screenConfirmation()->displayQuestionOrNotification("pleaseWait");
    if (KrGoogleGamesManager::gi()->isSupported()) return KrGoogleGamesManager::gi()->logIn();
    // An error left from an earlier attempt would be shown by showServiceFailure as if it belonged
    // to this one.
    dataM->loginData->sessionManager()->clearLastLoginError();
    // The first login starts before the welcome screen is open, which then shows the way on.
    afterFrames(1, KrLoginManager::gi(), [this] { onExternalSignInFailed(); });
}

// The generated user has no branch, so nothing happens for it.
void ExternalLogins::doExternalLogout(std::string_view service) {
    if (service == LoginServices::TORVANE) dataM->loginData->sessionManager()->doExternalLogout(service);
    if (service == LoginServices::GOOGLE_PLAY) KrGoogleGamesManager::gi()->logOut();
    if (service == LoginServices::FACEBOOK) FacebookManager::gi()->logout();
}

// How it went.

void ExternalLogins::initializeExternalLoginSystemIfNeeded() {
    // The exchange returns the old flag while setting it: false on the first call, true on later
    // ones. The listeners are thus added once, and an outcome isn't handled twice.
    if (std::exchange(_didInitializeExternalLoginSystem, true)) return;
    const auto listen = [this](EventSource& source, const char* type, auto method) {
        source.addListener(type, Callback(KrLoginManager::gi(), this, method));
    };
    const Ref<KrSessionManager> session = dataM->loginData->sessionManager();
    listen(*session, KrSessionManager::EXTERNAL_LOGIN_TRUE, &ExternalLogins::onExternalSignInSucceeded);
    // The session, Google Play and Facebook each report failures of their own, and all three come
    // to one handler, which finds the service in _transaction.
    listen(*session, KrSessionManager::EXTERNAL_LOGIN_FAULT, &ExternalLogins::onExternalSignInFailed);
    listen(*KrGoogleGamesManager::gi(), KrGoogleGamesManager::SIGN_IN_FAILED, &ExternalLogins::onExternalSignInFailed);
    listen(*FacebookManager::gi(), FacebookManager::FB_LOGIN_FAIL, &ExternalLogins::onExternalSignInFailed);
    listen(*session, KrSessionManager::EXTERNAL_LOGIN_CONFLICT, &ExternalLogins::onExternalLoginConflict);
    listen(*session, KrSessionManager::EXTERNAL_LOGOUT_TRUE, &ExternalLogins::onExternalSignedOut);
    listen(*session, KrSessionManager::EXTERNAL_RELOGIN, &ExternalLogins::onExternalLoginRelogin);
    FacebookManager::gi()->SetSession(session);
}

void ExternalLogins::onExternalSignInSucceeded() {
    rememberLogin();
    // With the socket connected, the player was in the game already and has only linked a service,
    // so he goes back to STATE_CONNECTED and the loading sign goes. Otherwise the way into the
    // game is still ahead, and the sign is shown.
    const bool isLinkOnly = remoteM->socketM->isConnected();
    if (isLinkOnly) setLoginState(STATE_CONNECTED);
    screensM->removeScreen(SCR_CONFIRMATION);
    screensM->removeScreen(SCR_WELCOME_LOGIN_AS);
    refreshAccountsScreen();
    screensM->tellIfOpened(SCR_WELCOME_LOGIN, "loginSuccess");
    isLinkOnly ? KrLoadingTimer::gi()->hideLoading() : KrLoadingTimer::gi()->showLoading();
    endLoginAsFlow();
}

/// The server knows the device's own login only as long as the account has no other.
std::string ExternalLogins::serviceOfNextLogin() const {
    // For the generated user with Facebook as the first linked service, the next login is
    // Facebook. With no linked service it stays the generated user, and other services are
    // returned unchanged.
    const auto linked = dataM->getConnectedServices();
    return _transaction.service != LoginServices::GENERATED_USER || linked.empty() ? _transaction.service : linked.front();
}

void ExternalLogins::onExternalSignInFailed() {
    // Read before the next line can overwrite the state; the test for the lost connection below
    // needs it.
    const bool wasSilent = loginState() == STATE_SILENT_LOGGING_IN;
    // Who is still connected has only failed to link a service, and keeps his state.
    if (!isConnected()) setLoginState(STATE_DISCONNECTED);
    KrLoadingTimer::gi()->hideLoading();
    screensM->removeScreen(SCR_CONFIRMATION);
    // For the game's own account the form opens again with the error in it. Other services have no
    // form here, so their error comes as a message.
    if (_transaction.service == LoginServices::TORVANE) {
        showLoginForm();
        screensM->tell(SCR_WELCOME_LOGIN, "showLoginError", dataM->loginData->sessionManager()->lastLoginError());
    } else {
        showServiceFailure();
        // Who is in the game can't go on, and has to see it. Over the messages that others show now.
        const bool isNewPlayer = _transaction.service == LoginServices::GENERATED_USER;
        if ((wasSilent || isNewPlayer) && !screensM->isScreenOpened(SCR_WELCOME_BACKGROUND))
            after(0, KrLoginManager::gi(), &KrLoginManager::showLostConnection);
    }
    refreshAccountsScreen();
    // After a failure the choice has to take touches again, or no other service could be tried.
    if (const auto choice = screensM->getScreen(SCR_WELCOME_NEW_EXISITNG)) choice->isInteractive = true;
}

void ExternalLogins::showServiceFailure() {
    // An empty error gives no message, and the player just gets the screens to choose from again.
    if (const std::string error = dataM->loginData->sessionManager()->lastLoginError(); !error.empty())
        screensM->screenConfirmation()->displayCustomMessage("Could not sign in : " + error);
    if (screensM->isScreenOpened(SCR_WELCOME_BACKGROUND)) screensM->openRefreshed(SCR_WELCOME_NEW_EXISITNG);
    if (isGuestOrSaveLoginAsFlow()) screensM->openRefreshed(SCR_WELCOME_LOGIN_AS); // it closed when the service was chosen
}

void ExternalLogins::onExternalSignedOut(const Event& event) {
    // The event's data names the service. If Facebook was used last and Google Play signs out,
    // Facebook stays the service for the next login.
    if (event.data == Value(dataM->installationData->lastLoginService())) dataM->installationData->setLastLoginService("");
    refreshAccountsScreen();
}

// Only the stored login is renewed; the state and the screens stay as they are.
void ExternalLogins::onExternalLoginRelogin() { rememberLogin(); }

/// A guest who gets another login while he plays no longer needs the device's.
void ExternalLogins::logInNextTimeWith(std::string_view service) {
    // Both conditions matter: outside the game the new login needn't belong to the guest's
    // account, so his data are kept.
    const bool isGuest = dataM->isGeneratedUser() && isInGame();
    if (isGuest && service != LoginServices::GENERATED_USER) dataM->installationData->forgetGuest();
    dataM->installationData->setLastLoginService(service);
}

void ExternalLogins::rememberLogin() {
    logInNextTimeWith(serviceOfNextLogin());
    // Only the game's own accounts have a login that was typed in.
    if (_transaction.service == LoginServices::TORVANE) dataM->loginData->sessionManager()->keepTypedLogin();
}

// The service belongs to another account.

void ExternalLogins::onExternalLoginConflict(const Event& event) {
    // Nothing is decided yet: the screen gets both accounts to choose from, and _transaction keeps
    // the login for the answer. The screen is added before it is told, so that it is there to take
    // the data.
    KrLoadingTimer::gi()->hideLoading();
    if (screensM->isScreenOpened(SCR_WELCOME_LOGIN)) screensM->removeScreen(SCR_WELCOME_LOGIN);
    screensM->addScreen(SCR_SELECT_ACCOUNT);
    screensM->tell(SCR_SELECT_ACCOUNT, "setData", event.data["currentPlayer"], event.data["newPlayer"]);
}

/// Who gives his game up is in none until the answer is there. If it never comes, the next login leads to the account that he has chosen.
void ExternalLogins::externalLoginResolveConflict(uint32_t playerID) {
    // These names refer to _transaction itself and are no copies.
    const auto& [service, userName, password] = _transaction;
    KrLoadingTimer::gi()->showLoading();
    // Playing as 7 and choosing 9 stores the new login before the accounts are merged; choosing 7
    // stores nothing here.
    if (service == LoginServices::TORVANE && playerID != dataM->loginData->userID) rememberLogin();
    if (service == LoginServices::TORVANE) dataM->loginData->sessionManager()->mergeAccounts(playerID, service, userName, password);
    if (service == LoginServices::GOOGLE_PLAY) KrGoogleGamesManager::gi()->externalLoginResolveConflict(playerID);
    if (service == LoginServices::FACEBOOK) FacebookManager::gi()->externalLoginResolveConflict(playerID);
}

/// Only the device signs out, so that another account can be chosen. The player's own stays linked to whatever it is.
void ExternalLogins::externalLoginCancelConflict() {
    screensM->removeScreen(SCR_CONFIRMATION);
    if (_transaction.service == LoginServices::GOOGLE_PLAY) KrGoogleGamesManager::gi()->logOutLocal();
    if (_transaction.service == LoginServices::FACEBOOK) FacebookManager::gi()->logout(false);
    // From the welcome screen the player gets the choice of services again. In the game only the
    // login form closes, if it is open.
    if (screensM->isScreenOpened(SCR_WELCOME_BACKGROUND))
        screensM->openRefreshed(SCR_WELCOME_LOGIN_AS);
    else if (screensM->isScreenOpened(SCR_WELCOME_LOGIN))
        screensM->removeScreen(SCR_WELCOME_LOGIN);
}

// The choice of services.

void ExternalLogins::startLoginAsFlow(std::string_view flowType) {
    // Kept beyond the screen's closing, as showServiceFailure needs it to decide whether to open
    // the choice again.
    _loginAsFlowType = flowType;
    screensM->openRefreshed(SCR_WELCOME_LOGIN_AS);
}

bool ExternalLogins::isGuestOrSaveLoginAsFlow() const {
    return _loginAsFlowType == LoginAsFlowTypes::GUEST || _loginAsFlowType == LoginAsFlowTypes::SAVE_PROGRESS;
}

// Screens.

void ExternalLogins::showLoginForm() {
    screensM->openRefreshed(SCR_WELCOME_LOGIN, true); // for an account of the game's own
}

// Does nothing while that screen is closed, so the handlers can call it without a test.
void ExternalLogins::refreshAccountsScreen() { screensM->tellIfOpened(SCR_PROFILE_ACCOUNTS, "refreshButtonsAndStatus"); }
