#pragma once

#include "client/common/ManagerArea.h"

class KrSessionManager;
class KrvClientLaunchVars;
class Store;
class Value;

/// Who is logged in, and how the program was started.
class LoginData final : public ManagerArea {
public:
    LoginData();
    ~LoginData() override;
    void forgetPlayer() override;

    /// Reads the launch parameters and the stored session again: at the start and before each connection.
    void setLaunchVarsPointer();
    Ref<KrvClientLaunchVars> launchVars;
    Ref<Store> krvSessionLocalStore; ///< what the session service has sent; protected
    std::string clientVersion;
    std::string sessionID, uniqueID;
    std::string userName, userEmail;
    uint32_t userID = 0; ///< the account on the server
    std::string avatarLink;
    std::string geoipCountryCode;
    bool specialUser = false;                    ///< the user is one of them
    bool isPlayerIDAdmin(uint32_t userID) const; ///< also those that the server has made admins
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
    bool isLoggedInElsewhere = false; ///< what the login screen is to say

private:
    void readUserData(const Value& userData);
    void useCountry(const std::string& code);
};
