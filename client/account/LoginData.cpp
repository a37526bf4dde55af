/*
 * Fills the login data from the launch variables and from the protected store they name, then
 * answers who counts as an admin. setLaunchVarsPointer drives the reading and may run repeatedly;
 * readUserData unpacks the stored session, and useCountry turns its country code into a default
 * chat language. What was read is then passed on to the local stores and to analytics through the
 * data manager.
 */
#include "client/account/LoginData.h"

#include "client/KrClient.h"
#include "client/account/KrSessionManager.h"
#include "client/account/PlayerAccount.h"
#include "client/chat/KrChatData.h"
#include "client/common/KrvClientLaunchVars.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/game/LocalStores.h"
#include "client/screens/KrScreensManager.h"
#include "client/services/Analytics.h"
#include "client/staff/StaffSettings.h"
#include "client/texts/KrLanguageManager.h"
#include "runtime/store/Store.h"

LoginData::LoginData() = default;
LoginData::~LoginData() = default;

Ref<KrSessionManager> LoginData::sessionManager() const { return KrScreensManager::gi()->clientPointer->sessionManager; }

void LoginData::setLaunchVarsPointer() {
    launchVars = make<KrvClientLaunchVars>();
    krvSessionLocalStore = Store::openProtected(launchVars->soName);
    clientVersion = launchVars->version;
    // Holds until readUserData finds a country in the stored session.
    geoipCountryCode = "en";
    if (const Value& userData = krvSessionLocalStore->data["userData"]; !userData.isNothing()) readUserData(userData);
    // Has to follow readUserData, which sets the userID looked up here.
    specialUser = StaffSettings::ours().userIDs.contains(userID);
}

void LoginData::forgetPlayer() {
    userID = 0;
    avatarLink.clear();
    register_termsOfUseChecked = tutorialSkipped = false;
}

void LoginData::readUserData(const Value& userData) {
    const Value& session = userData["session"];
    if (const Value& country = session["SERVER"]["GEOIP_COUNTRY_CODE"]; !country.isNothing()) useCountry(country.toText());
    if (!session.isNothing()) {
        sessionID = session["session_id"].toText();
        uniqueID = session["unique_id"].toText();
        userName = session["username"].toText();
        if (const Value& avatar = userData["avatar_data"]; !avatar.isNothing()) avatarLink = avatar["avatar_link"].toText();
        userID = userData["user_id"].toUint();
        userEmail = userData["user_email"].toText();
    }
    dataM->localStores->saveUsernameData();
    dataM->analytics->trackSetUserID(std::to_string(userID));
}

void LoginData::useCountry(const std::string& code) {
    geoipCountryCode = code;
    if (!dataM->chatData) return; // the first calls come before it; a later one does this
    const uint32_t languageID = KrLanguageManager::getLanguageIDByCode(code);
    // The chat has its own numbers: German becomes 1 and Spanish 2. With another language the
    // chat's default stays as it was.
    if (languageID == KrLanguageManager::LANGUAGE_GERMAN) dataM->chatData->chatDefaultLanguageID = 1;
    if (languageID == KrLanguageManager::LANGUAGE_SPANISH) dataM->chatData->chatDefaultLanguageID = 2;
}

bool LoginData::isPlayerIDAdmin(uint32_t id) const {
    // The order matters: myProfile() is reached only for the user's own ID and once a profile
    // exists. For other IDs the staff list alone decides.
    const bool isOwnAdmin = id == userID && dataM->hasPlayerProfile() && dataM->myProfile()->account->isAdmin;
    return isOwnAdmin || StaffSettings::ours().userIDs.contains(id);
}
