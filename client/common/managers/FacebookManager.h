#pragma once

#include "client/common/Singleton.h"
#include "runtime/base/Event.h"

class KrSessionManager;
class Store;

/// Logs the player in to the social network on the device, and with that to the game. The device has the network's own program, or else
/// its page is shown.
class FacebookManager final : public EventSource, public Singleton<FacebookManager> {
public:
    static constexpr const char* FB_INIT_SUCCESS = "FacebookManager.init_success";
    static constexpr const char* FB_LOGIN_SUCCESS = "FacebookManager.login_success";
    static constexpr const char* FB_LOGIN_FAIL = "FacebookManager.login_fail";
    static constexpr const char* FB_LOGOUT_SUCCESS = "FacebookManager.logout_success";

    static inline std::string applicationID; ///< a setting: the game's id with the social network

    FacebookManager();
    ~FacebookManager() override;
    void SetSession(const Ref<KrSessionManager>& session) { _session = session; }

    void doFacebookInit();
    void login(bool externalAction = false); ///< with the action also to the game
    void logout(bool externalAction = true); ///< with the action the account is linked to the network no longer
    void externalLoginResolveConflict(uint32_t targetPlayerID);

private:
    void initialized(const Value& session, bool isLoggedIn);
    void loginEnded(const Value& session);
    void loginSucceeded(std::string_view userID, std::string_view token);
    void loginFailed();
    void loggedOut();
    void tokenChanged(const Event& event);
    void sdkLoggedIn(const Event& event);
    void keep(std::string_view userID, std::string_view token);

    Ref<Store> _store; // protected
    Ref<KrSessionManager> _session;
    std::string _uid, _accessToken;
    bool _usesSdk = false;
    bool _isInitialized = false;
    bool _isLoginPending = false;
    bool _isLoggedIn = false;      // a token is known
    bool _isLocalLoggedIn = false; // the player has logged in during this run
    bool _loginsToGame = false, _unlinksAccount = true;
};
