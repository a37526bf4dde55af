#pragma once

#include "client/account/LoginState.h"
#include "client/account/session/LoginAsFlowTypes.h"
#include "client/common/ManagerAccess.h"

class Event;

/// Logging in with a chosen service, and linking it to the account. Services are ids of `LoginServices`.
class ExternalLogins : public LoginState, protected ManagerAccess {
public:
    /// Without a user name the service asks the player, as far as it has to.
    void doExternalLogin(std::string_view service, std::string_view userName = "", std::string_view password = "");
    void doExternalLogout(std::string_view service); ///< the account is linked to it no longer
    static bool doesServiceLoginWithoutUserIntervention(std::string_view service);
    static bool isServiceAvailable(std::string_view service); ///< on this device
    void tellThatServiceIsMissing(std::string_view service);
    bool isInGame() const; ///< the game link is up: another login only links a service, and whatever comes of it, the game goes on
    void initializeExternalLoginSystemIfNeeded();
    void logInNextTimeWith(std::string_view service);

    // The service belongs to another account: the player chooses one of the two, or neither.
    void externalLoginResolveConflict(uint32_t playerID);
    void externalLoginCancelConflict();

    // The choice of services.
    void startLoginAsFlow(std::string_view flowType);
    void endLoginAsFlow() { _loginAsFlowType = LoginAsFlowTypes::NONE; }
    const std::string& loginAsFlowType() const { return _loginAsFlowType; }
    bool isGuestOrSaveLoginAsFlow() const;

private:
    void askForOwnAccount();
    void startPlatformLogin();
    void onExternalSignInSucceeded();
    std::string serviceOfNextLogin() const;
    void onExternalSignInFailed();
    void onExternalSignedOut(const Event& event);
    void onExternalLoginRelogin();
    void rememberLogin();
    void onExternalLoginConflict(const Event& event);

    void showServiceFailure();
    void showLoginForm();
    void refreshAccountsScreen();

    struct Transaction {
        std::string service, userName, password;
    } _transaction; // in progress, or the last one
    std::string _loginAsFlowType;
    bool _didInitializeExternalLoginSystem = false;
};
