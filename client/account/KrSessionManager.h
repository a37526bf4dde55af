#pragma once

#include "client/account/session/ExternalSessionEvents.h"
#include "client/common/ManagerAccess.h"
#include "runtime/base/Event.h"

#include <optional>

class KrvSession;

/// The session, as the game sees it: a new `KrvSession` each time that the welcome screen is built. Connects to the game server when it has
/// succeeded, and tries again when it hasn't. Passes on `KrvSession::GOT_USER_SESSION` and the events of external logins.
class KrSessionManager final : public EventSource, public ExternalSessionEvents, protected ManagerAccess {
public:
    KrSessionManager();
    ~KrSessionManager() override;
    void initialize();
    void createSession();
    Ref<KrvSession> krvSession;

    void authenticate(); ///< with the session that this device may already have
    void tryToLogin(std::string_view userName, std::string_view password);
    struct TypedLogin {
        std::string userName, password;
    } typedLogin;          ///< until somebody is logged in; without the password once it has been refused
    void keepTypedLogin(); ///< it has succeeded: from now on the device remembers it
    void doExternalLogin(std::string_view service, std::string_view userName, std::string_view password);
    void doExternalLogout(std::string_view service);
    void giveUpLogin(); ///< nothing more is heard of it
    void mergeAccounts(uint32_t targetPlayerID, std::string_view service, std::string_view userName, std::string_view password);
    void logout();
    void forgetSession(); ///< on this device: nobody gets in with it again
    void leaveSession();  ///< the same, unless another game on this device has it now
    void doDisconnect();
    void resetLoggedInIndicator() { _loggedIn = false; }

    bool isExternalLoggedIn(std::string_view service) const;
    std::string lastLoginError() const; ///< "" for none
    void clearLastLoginError();
    Value userData() const; ///< as the session service sent it
    void setUserData(const Value& userData);

    void switchToServer(bool multiplayer);
    bool currentServerIsMultiplayer() const;

private:
    void onAuthSuccess();
    void onAuthFail();
    void onAuthMaintenance(const Event& event);
    void retryLogin();
    void logInAfterPause(const std::string& service);
    void resubmitLogin();

    void passOn(const Event& event);
    void onUserSession(const Event& event);
    void onExternalLogin(const Event& event);
    void onExternalLoginFault(const Event& event);
    void onExternalRelogin(const Event& event);

    void track(std::string_view step, int32_t priority);
    void report(const std::string& line);

    bool _loggedIn = false;
    bool _isLoggingInByName = false;
    double _nextLogin = 0; // by itself, in the loop's milliseconds
    uint64_t _delayedLogin = 0;
    std::optional<int32_t> _blackScreenToken; // while the stored login waits for the black cover to go
};
