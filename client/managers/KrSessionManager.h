#pragma once

#include "client/common/ManagerAccess.h"
#include "client/common/responders/ExternalSessionEvents.h"
#include "runtime/base/Event.h"

class KrvSession;

/// The session, as the game sees it: a new `KrvSession` for each login, whose outcome it acts on. Passes on `KrvSession::GOT_USER_SESSION`
/// and the events of external logins.
class KrSessionManager final : public EventSource, public ExternalSessionEvents, protected ManagerAccess {
public:
    KrSessionManager();
    ~KrSessionManager() override;
    void initialize();
    void createSession();
    void authenticate();

    void tryToLogin(std::string_view userName, std::string_view password);
    void doExternalLogin(std::string_view service, std::string_view userName, std::string_view password);
    void doExternalLogout(std::string_view service);
    void mergeAccounts(uint32_t targetPlayerID, std::string_view service, std::string_view userName, std::string_view password);
    void logout();
    void doDisconnect();
    void resetLoggedInIndicator();
    bool isExternalLoggedIn(std::string_view service) const;

    std::string lastLoginError() const; ///< "" for none
    void clearLastLoginError();
    Value userData() const; ///< as the session service sent it
    void setUserData(const Value& userData);

    void switchToServer(bool multiplayer);
    bool currentServerIsMultiplayer() const;
    Ref<KrvSession> krvSession;

private:
    bool _loggedIn = false;
    int32_t _blackScreenToken = 0;
};
