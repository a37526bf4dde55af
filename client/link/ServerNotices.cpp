/*
 * Handles the server's general announcements: notifications, urgent messages, a coming restart and
 * the end of a skipped tutorial. The constant at the end registers the handlers, which pass the
 * text or time from the message to the profile, the settings or a screen. The restart time is
 * stored before the countdown is opened, because countDownToServerRestart reads it from the
 * settings and can so be called without a message as well.
 */
#include "client/link/ServerNotices.h"

#include "client/account/KrLoginManager.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/game/ProgramSettings.h"
#include "client/link/MessageHandlers.h"
#include "client/screens/KrScreensManager.h"

void countDownToServerRestart() {
    const KrDataManager& data = *KrDataManager::gi();
    // A restart time equal to the current one counts as past. An absent field is stored as 0 and
    // so opens nothing once the clock is above 0.
    if (data.programSettings->serverRestartTimeDisplay <= data.currentTime()) return;
    KrScreensManager::gi()->openRefreshed(SCR_SERVER_RESTART_COUNTDOWN);
}

namespace {
/// Who isn't playing yet gets it with the other data.
void newNotification(const Value& message) {
    const KrDataManager& data = *KrDataManager::gi();
    // A single notification is wrapped in a list of one, the form in which it is handed to the
    // profile.
    if (data.hasPlayerProfile()) data.myProfile()->addNotificationsData(Value::list({message["notificationData"]}));
}

void showNotification(const Value& message) {
    const Ref<KrScreenConfirmation> confirmation = KrScreensManager::gi()->screenConfirmation();
    confirmation->serverNotification_text = message["text"].toText();
    confirmation->displayQuestionOrNotification("serverNotification");
}

void announceRestart(const Value& message) {
    KrDataManager::gi()->programSettings->serverRestartTimeDisplay = message["serverRestartTimeDisplay"].toReal(0);
    countDownToServerRestart();
}

void tutorialSkipped(const Value&) {
    KrLoginManager::gi()->generateLogout();
    KrLoginManager::gi()->leadToLogin();
}

void addServerNotices(MessageHandlers& on) {
    on("KRV_LOBBY_NEW_NOTIFICATION", newNotification);
    on("KRV_PLAYER_NOTIFICATION", showNotification);
    on("KRV_SERVER_MESSAGE",
       [](const Value& message) { KrScreensManager::gi()->screenConfirmation()->displayCustomUrgentMessage(message["text"].toText()); });
    on("SERVER_RESTART_TIME_UPDATE", announceRestart);
    on.answer("KRV_TEMP_SKIP_TUTORIAL", tutorialSkipped);
}
const MessageArea SERVER_NOTICES(addServerNotices);
}
