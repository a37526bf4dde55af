#pragma once

#include "client/account/session/ExternalSessionEvents.h"
#include "runtime/base/Event.h"

class KrvSessionResponder;
class Store;

/// One session: logs in to the session service, keeps what that tells about the user, and greets the authentication daemon, which knows
/// the way to the game server. Passes on the events of external logins, and those of a log-out.
class KrvSession final : public EventSource, public ExternalSessionEvents {
public:
    static constexpr const char* GOT_USER_SESSION = "KrvSession.gotSession";      ///< the user data is stored
    static constexpr const char* AUTH_SUCCESS = "KrvSession.authSuccess";         ///< the game server is ready for us
    static constexpr const char* AUTH_MAINTENANCE = "KrvSession.authMaintenance"; ///< a message for the player
    static constexpr const char* AUTH_FAILURE = "KrvSession.authFailure";
    static constexpr const char* FB_INITED = "KrvSession.fbInited"; ///< the social network can be used

    explicit KrvSession(bool allowFacebook = true);
    ~KrvSession() override;

    void authenticate(); ///< with the session that this device may already have
    void doLogin(std::string_view userName, std::string_view password);
    void doLogout();
    void forgetSession(); ///< on this device: nobody gets in with it again
    void leaveSession();  ///< the same, unless another game on this device has it now
    void doDisconnect();
    void giveUpLogin();
    void doExternalLogin(std::string_view service, std::string_view userName, std::string_view password);
    void doExternalLogout(std::string_view service);
    void mergeAccounts(uint32_t targetPlayerID, std::string_view service, std::string_view userName, std::string_view password);
    bool isExternalLoggedIn(std::string_view service) const; ///< the account is linked to it
    std::string lastLoginError;                              ///< "" for none

    const Value& userData() const; ///< as the session service sent it
    void setUserData(const Value& userData);

    void switchToServer(bool multiplayer);
    bool currentServerIsMultiplayer() const { return _currentServerIsMultiplayer; }
    void doFacebookInit();

private:
    void gotUserData();
    void userDataChanged(const Event& event);
    void storeUserData();
    void authenticationFailed();
    void externalLoginFault(const Event& event);
    void passOn(const Event& event);
    void facebookInited();

    void askDaemon(bool multiplayer);
    void greetDaemon();
    void processAnswers();
    void processAuthCmd(const Value& message);
    void daemonClosed(const Event& event);
    void endGreeting();

    Ref<Store> _store; // protected
    Ref<KrvSessionResponder> _service;
    bool _facebookAllowed;
    bool _currentServerIsMultiplayer = false;
    bool _isMultiplayerAskedFor = false; // of the greeting that comes next
};
