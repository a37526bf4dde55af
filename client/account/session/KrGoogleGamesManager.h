#pragma once

#include "client/account/session/ExternalSessionEvents.h"
#include "client/common/Singleton.h"
#include "runtime/base/Event.h"

class KrSessionManager;

/// Signs the player in with the games service of the device's platform, and with that to the game. Also hears of achievements.
class KrGoogleGamesManager final : public EventSource, public Singleton<KrGoogleGamesManager>, public ExternalSessionEvents {
public:
    static constexpr const char* SIGN_IN_FAILED = "SIGN_IN_FAILED";
    static constexpr const char* SIGN_IN_SUCCEEDED = "SIGN_IN_SUCCEEDED";
    static constexpr const char* SIGNED_OUT = "SIGNED_OUT";

    // Settings: who the game is for the sign-in service.
    static inline std::string oauthClientID, oauthClientSecret;

    KrGoogleGamesManager();
    ~KrGoogleGamesManager() override;
    void SetSession(const Ref<KrSessionManager>& session);

    bool isSupported() const;
    void logIn();
    void logOut();      ///< the account is linked to the service no longer
    void logOutLocal(); ///< only on the device
    void externalLoginResolveConflict(uint32_t targetPlayerID);

    void unlockAchievement(uint32_t questID);

private:
    bool isSignedIn() const;
    bool isExternalLoggedIn() const;

    void signedIn(const Event& event);
    void tokenUpdated(const Event& event);
    void externalLoginEnded(const Event& event);
    void signInError(const Event& event);
    void tokenFailed(const Event& event);
    void signInFailed(const std::string& message);
    void gotUserSession();
    void unlinked(const Event& event);
    void logOutEnded();

    Ref<KrSessionManager> _session;
    bool _alreadyCallingSignIn = false; // by `logIn`
    bool _isCallingSilentSignIn = false;
    std::string _currentToken, _currentGamesID; // of the last sign-in
};
