#pragma once

#include "client/common/ManagerAccess.h"

#include <memory>

class KrSessionManager;
class KrvClientLaunchVars;

/// Who is logged in, and how the program was started.
class LoginData : protected virtual ManagerAccess {
public:
    LoginData();
    ~LoginData();

    /// Reads the launch parameters and the stored session again: at the start and before each connection.
    void setLaunchVarsPointer();
    Ref<KrvClientLaunchVars> launchVars;
    std::string clientVersion;
    std::string sessionID, uniqueID;
    std::string userName, userEmail;
    uint32_t userID = 0; ///< the account on the server
    std::string avatarLink;
    std::string geoipCountryCode;
    bool specialUser = false; ///< one of the staff
    bool isPlayerIDAdmin(uint32_t userID) const;
    Ref<KrSessionManager> sessionManager() const;

    // Where the login screens stand.
    bool welcomeScreenInitialized = false;
    bool login_userTriedToLogin = false;
    bool logOutClicked = false;
    bool lastLoginFromFacebook = false;
    bool firstSocketConnectionEstablished = false;
    bool useNoConnectionMode = false;
    bool noConnectionModeActive = false;
    bool register_termsOfUseChecked = false;
    bool tutorialSkipped = false;
};
