#pragma once

#include "client/common/Singleton.h"
#include "runtime/base/Event.h"

class KrSessionManager;
class Store;

/// Logs the player in to the social network, and with that to the game. Uses the network's own program on the device, or else its page.
class FacebookManager final : public EventSource, public Singleton<FacebookManager> {
public:
    static constexpr const char* FB_INIT_SUCCESS = "FacebookManager.init_success";
    static constexpr const char* FB_LOGIN_SUCCESS = "FacebookManager.login_success";
    static constexpr const char* FB_LOGIN_FAIL = "FacebookManager.login_fail";
    static constexpr const char* FB_LOGOUT_SUCCESS = "FacebookManager.logout_success";

    static inline std::string applicationID; ///< a setting: who the game is for the network

    FacebookManager();
    ~FacebookManager() override;
    void SetSession(const Ref<KrSessionManager>& session);

    static bool isSupported(); ///< by the device, in its program or on a page
    void doFacebookInit();
    void login(bool externalAction = false); ///< with the action also to the game
    void logout(bool externalAction = true); ///< with the action the account is linked to the network no longer
    void externalLoginResolveConflict(uint32_t targetPlayerID);

private:
    void initialized(const std::string& token);
    void pageLoginEnded(Value session);
    void loginSucceeded(const std::string& userID, const std::string& token);
    void loginFailed();
    void loggedOut();
    void programLoggedIn(const Event& event);
    void tokenChanged(const Event& event);
    void keepToken(const std::string& token);

    Ref<Store> _store; // protected
    Ref<KrSessionManager> _session;
    std::string _uid, _accessToken;
    bool _isInitialized = false;
    bool _isLoginPending = false; // until it is initialized
    bool _loggedIn = false;
    bool _isLocalLoggedIn = false; // in this run
    bool _externalLoginAction = false, _externalLogoutAction = false;
};
