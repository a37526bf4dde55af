/*
 * Carries settings that weren't saved through a new login. keepSettings() puts them into the
 * profile, sendSettings() sends them again, and the server's answer clears them.
 */
#include "client/account/AccountRequests.h"
#include "client/account/LoginData.h"
#include "client/game/GameOptions.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/MessageHandlers.h"
#include "client/link/initialData/InitialDataArea.h"

// What the player has chosen while the link was lost counts, and not what the server still has.

namespace {
std::string& unsavedSettings() { return KrDataManager::gi()->gameOptions->unsavedSettings; }

void keepSettings(const Value&) {
    const KrDataManager& data = *KrDataManager::gi();
    KrPlayerProfile& profile = *data.playersProfile[KrDataManager::ONLINE_PLAYER_ID];
    // Another user's settings are dropped here, before they could reach this profile or be sent in
    // this user's name.
    if (data.loginData->userID != data.gameOptions->unsavedSettingsOwner) unsavedSettings().clear();
    if (!unsavedSettings().empty()) profile.gameSettings = unsavedSettings();
}
const InitialDataArea KEPT_SETTINGS(InitialDataStep::Profile, keepSettings);

void sendSettings(const Value&) {
    if (!unsavedSettings().empty()) KrRemoteManager::gi()->account->lobby_setSettings(unsavedSettings());
}
const InitialDataArea SENT_SETTINGS(InitialDataStep::AfterLogin, sendSettings);

void addSettingsMessages(MessageHandlers& on) {
    on.answer("KRV_LOBBY_SET_SETTINGS", [](const Value&, const Value& question) {
        // Cleared if the answer belongs to the text that is held now; after a later change, the
        // newer text stays until its own answer comes.
        if (question["settings"] == Value(unsavedSettings())) unsavedSettings().clear(); // the player may have changed one since
    });
}
const MessageArea SETTINGS_MESSAGES(addSettingsMessages);
}
