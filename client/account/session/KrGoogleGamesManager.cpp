/*
 * Signs the player in on the platform, gets a token and hands it to the game's session, whose
 * answer decides how the sign-in ends. The path is logIn, signedIn, tokenUpdated,
 * externalLoginEnded, each started by an event from the step before. _alreadyCallingSignIn marks a
 * sign-in begun by logIn, which tells its events from those of a sign-in started elsewhere.
 * Failures gather in signInFailed, and log-outs in logOutEnded. SetSession has to come before
 * logIn, since the later steps use the session without testing it.
 */
#include "client/account/session/KrGoogleGamesManager.h"

#include "client/account/KrSessionManager.h"
#include "client/account/session/KrvSession.h"
#include "client/account/session/LoginServices.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/screens/KrScreensManager.h"
#include "client/texts/TextFile.h"
#include "client/utils/OvLogger.h"
#include "runtime/device/PlatformSignIn.h"

namespace {
constexpr int32_t STATUS_INTERNAL_ERROR = 8, STATUS_CANCELLED = 12501;
// Whichever of these comes first ends the wait, so they are listened to and dropped as a group.
constexpr std::array LOGIN_OUTCOMES{ExternalSessionEvents::EXTERNAL_LOGIN_TRUE, ExternalSessionEvents::EXTERNAL_LOGIN_FAULT,
                                    ExternalSessionEvents::EXTERNAL_LOGIN_CONFLICT, ExternalSessionEvents::EXTERNAL_RELOGIN};

std::map<std::string, std::string> readAchievements() {
    std::map<std::string, std::string> achievements;
    // If a key occurs twice, emplace keeps the first entry.
    for (const auto& entry : TextFile("assets/achievements.txt").entries) achievements.emplace(entry.key, entry.text);
    return achievements;
}
}

KrGoogleGamesManager::KrGoogleGamesManager() {
    // The listeners are in place before setUp, so events raised during it aren't missed.
    PlatformSignIn& service = PlatformSignIn::current();
    service.on(PLATFORM_SIGNED_IN, this, &KrGoogleGamesManager::signedIn);
    service.on(PLATFORM_SIGNED_OUT, this, &KrGoogleGamesManager::logOutEnded);
    service.on(PLATFORM_SIGN_IN_FAILED, this, &KrGoogleGamesManager::signInError);
    service.on(PLATFORM_TOKEN_UPDATED, this, &KrGoogleGamesManager::tokenUpdated);
    service.on(PLATFORM_TOKEN_FAILED, this, &KrGoogleGamesManager::tokenFailed);
    service.setUp(oauthClientID);
}
KrGoogleGamesManager::~KrGoogleGamesManager() = default;

void KrGoogleGamesManager::SetSession(const Ref<KrSessionManager>& session) {
    // Takes this object's listeners off the old session, so that only the new one is heard. The
    // new session must not be null.
    if (_session) _session->removeListenersOf(this);
    _session = session;
    _session->on(KrvSession::GOT_USER_SESSION, this, &KrGoogleGamesManager::gotUserSession);
}

bool KrGoogleGamesManager::isSupported() const { return PlatformSignIn::current().isSupported(); }
bool KrGoogleGamesManager::isSignedIn() const { return isSupported() && PlatformSignIn::current().isSignedIn(); }
bool KrGoogleGamesManager::isExternalLoggedIn() const { return _session && _session->isExternalLoggedIn(LoginServices::GOOGLE_PLAY); }

// Signing in: on the device, then with its token to the game.

void KrGoogleGamesManager::logIn() {
    if (!isSupported()) return OvLogger::log("GoogleGames not supported");
    // A second call during a sign-in is only logged; the first goes on undisturbed.
    if (std::exchange(_alreadyCallingSignIn, true)) return OvLogger::log("GoogleGames alreadyCallingSignIn");
    // A player already signed in on the device is first tried without a dialog.
    _isCallingSilentSignIn = isSignedIn();
    if (_isCallingSilentSignIn)
        PlatformSignIn::current().signInSilently();
    else
        PlatformSignIn::current().signIn();
}

void KrGoogleGamesManager::signedIn(const Event& event) {
    // Sign-ins that logIn didn't start, such as the one from gotUserSession, end here without a
    // token request.
    if (!_alreadyCallingSignIn) return;
    // A silent sign-in without a server code is followed by an ordinary one. The exchange has
    // cleared the flag by then, so the second answer goes on to the token even if its code is
    // empty too, and the two can't alternate forever.
    if (std::exchange(_isCallingSilentSignIn, false) && event.data["serverAuthCode"].toText().empty())
        PlatformSignIn::current().signIn();
    else
        PlatformSignIn::current().requestToken(oauthClientSecret);
}

void KrGoogleGamesManager::tokenUpdated(const Event& event) {
    _currentToken = event.data["accessToken"].toText();
    _currentGamesID = event.data["userID"].toText();
    _alreadyCallingSignIn = false;
    // Listened to before the request is made, so that even an immediate answer is heard.
    for (const char* type : LOGIN_OUTCOMES) _session->on(type, this, &KrGoogleGamesManager::externalLoginEnded);
    _session->doExternalLogin(LoginServices::GOOGLE_PLAY, _currentGamesID, _currentToken);
}

void KrGoogleGamesManager::externalLoginEnded(const Event& event) {
    // Dropped before the outcome is handled, so the next login doesn't reach this method twice.
    // EXTERNAL_RELOGIN ends the wait too, but nothing is dispatched for it here.
    for (const char* type : LOGIN_OUTCOMES) _session->off(type, this, &KrGoogleGamesManager::externalLoginEnded);
    if (event.type == EXTERNAL_LOGIN_TRUE) dispatch(SIGN_IN_SUCCEEDED);
    if (event.type == EXTERNAL_LOGIN_FAULT) signInFailed("Failed to log in to Game with Google Play");
    // Passed on with both players' data. The token and games ID stay as they are, because
    // externalLoginResolveConflict needs them for the merge.
    if (event.type == EXTERNAL_LOGIN_CONFLICT) dispatch(event.type, event.data);
}

void KrGoogleGamesManager::externalLoginResolveConflict(uint32_t targetPlayerID) {
    _session->mergeAccounts(targetPlayerID, LoginServices::GOOGLE_PLAY, _currentGamesID, _currentToken);
}

void KrGoogleGamesManager::signInError(const Event& event) {
    // Errors of a sign-in that logIn didn't start are dropped, so the player sees no message for
    // something not asked for.
    if (!std::exchange(_alreadyCallingSignIn, false)) return;
    const int32_t status = event.data["status"].toInt();
    if (status == STATUS_CANCELLED) _session->clearLastLoginError();
    // Cancelling gives an empty text, which signInFailed takes as a sign to show no message; the
    // failure is still dispatched.
    signInFailed(status == STATUS_CANCELLED        ? ""
                 : status == STATUS_INTERNAL_ERROR ? "Internal error, please contact support"
                                                   : event.data["text"].toText());
}

void KrGoogleGamesManager::tokenFailed(const Event& event) {
    if (std::exchange(_alreadyCallingSignIn, false)) signInFailed(event.data["text"].toText());
}

void KrGoogleGamesManager::signInFailed(const std::string& message) {
    // The device is signed out as well, so the next logIn starts with an ordinary sign-in rather
    // than a silent one. Listeners hear SIGNED_OUT before SIGN_IN_FAILED.
    logOutLocal();
    logOutEnded();
    dispatch(SIGN_IN_FAILED);
    if (!message.empty()) KrScreensManager::gi()->screenConfirmation()->displayCustomMessage(message);
}

/// The account is linked, but the device has forgotten the player. Nothing else comes of this sign-in.
void KrGoogleGamesManager::gotUserSession() {
    // Calls the platform directly instead of logIn, so _alreadyCallingSignIn stays false and
    // signedIn and signInError ignore the result.
    if (isExternalLoggedIn() && isSupported() && !isSignedIn()) PlatformSignIn::current().signIn();
}

// Signing out. Only the player's wish ends the account's link to the service: it may be the only way into it.

void KrGoogleGamesManager::logOutLocal() {
    if (isSignedIn()) PlatformSignIn::current().signOut();
}

void KrGoogleGamesManager::logOut() {
    logOutLocal();
    // An unlinked account needs no answer from the game. With a linked one, the request goes out
    // and unlinked waits for its result.
    if (!isExternalLoggedIn()) return logOutEnded();
    _session->on(EXTERNAL_LOGOUT_TRUE, this, &KrGoogleGamesManager::unlinked);
    _session->on(EXTERNAL_LOGOUT_FAULT, this, &KrGoogleGamesManager::unlinked);
    _session->doExternalLogout(LoginServices::GOOGLE_PLAY);
}

void KrGoogleGamesManager::unlinked(const Event& event) {
    _session->off(EXTERNAL_LOGOUT_TRUE, this, &KrGoogleGamesManager::unlinked);
    _session->off(EXTERNAL_LOGOUT_FAULT, this, &KrGoogleGamesManager::unlinked);
    // After a fault the link still stands, so no end of the log-out is reported from here.
    if (event.type == EXTERNAL_LOGOUT_TRUE) logOutEnded();
}

void KrGoogleGamesManager::logOutEnded() {
    _currentToken.clear();
    // Lets logIn work again, whether the sign-in failed or the player has signed out.
    _alreadyCallingSignIn = false;
    dispatch(SIGNED_OUT);
}

// Achievements. The store isn't told of them yet.

void KrGoogleGamesManager::unlockAchievement(uint32_t questID) {
    if (!isSignedIn()) return;
    // Read from the file once, on the first call with a signed-in player, and kept for the rest of
    // the run.
    static const std::map<std::string, std::string> achievements = readAchievements();
    const std::string id = std::to_string(questID);
    OvLogger::log("KrGoogleGamesManager :: unlockAchievement " + id);
    if (!achievements.contains(id)) OvLogger::log("KrGoogleGamesManager :: cannot find gplay achievementId for " + id);
}
