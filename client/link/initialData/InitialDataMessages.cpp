/*
 * Connects the server's messages about the initial data with InitialData and with the screens that
 * question the player. Each finished phase triggers the request for the next one and moves the
 * loading text on, until the data themselves arrive and go to gotInitialData. A question about the
 * beta or the gold interrupts this chain, and its answer resumes it with the request for phase 4.
 * The handlers keep no state of their own; whether a load is running is asked of InitialData.
 */
#include "client/account/KrLoadingTimer.h"
#include "client/account/KrLoginManager.h"
#include "client/game/KrPlayerData.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/link/MessageHandlers.h"
#include "client/link/initialData/InitialData.h"
#include "client/rewards/KrRewardData.h"
#include "client/screens/KrScreensManager.h"
#include "client/services/KrNotificationsManager.h"
#include "client/texts/KrLanguageManager.h"
#include "client/texts/TextChanges.h"

namespace {
KrSocketManager& socketM() { return *KrRemoteManager::gi()->socketM; }
KrScreensManager& screensM() { return *KrScreensManager::gi(); }

// The server prepares the data in three phases, and is asked for each next one.

void showPhase(std::string_view phase) {
    const std::string text = KrLanguageManager::gi()->getText("confirmation_retrievingData");
    KrLoadingTimer::gi()->showLoading(TextChanges::replaceStringInText(text, "%VALUE%", phase));
    KrLoadingTimer::gi()->removeLostConnectionMessage();
}

void phase1Done(const Value& message) {
    const Value& general = message["general"];
    // Without general data the check is skipped and the load goes on. If the client is too old,
    // phase 2 is never requested, so the chain ends here; checkVersions has already hidden the
    // loading text and shown its notice.
    if (!general.isNothing() && !socketM().initialData->checkVersions(general)) return KrLoadingTimer::gi()->removeLostConnectionMessage();
    socketM().initialData->getInitialData_setupPhase2();
    showPhase("1 / 3");
}

void phase2Done(const Value&) {
    KrNotificationsManager::gi()->setupRedeemable(); // the game may have slept until then
    const Ref<KrNotificationData> notification = KrNotificationsManager::gi()->getRedeemableNotification();
    // Without a redeemable notification, both IDs are sent as 0.
    socketM().initialData->getInitialData_setupPhase3(true, notification ? notification->id : 0, notification ? notification->boostID : 0);
    showPhase("2 / 3");
}

void phase3Done(const Value& message) {
    socketM().initialData->getInitialData_setupPhase4();
    KrNotificationsManager& notifications = *KrNotificationsManager::gi();
    // The server's answer decides about the notification offered in phase 3: it is either
    // confirmed or redeemed with false.
    message["hasNotificationBox"].toBool() ? notifications.serverAgrees() : notifications.redeemNotification(false);
    showPhase("3 / 3");
}

/// Unasked, they would change the data under a battle or a replay.
template<void phaseDone(const Value&)> void whenAsked(const Value& message) {
    // True from the request until the data arrive, so a phase message outside that time has no
    // effect.
    if (socketM().initialData->isAskingForData()) phaseDone(message);
}

// Questions to the player in between.

void askToOptIn(const Value&) {
    // The loading notice would stand in the way of the question; goOn shows it again after the
    // answer.
    KrLoadingTimer::gi()->hideLoading();
    screensM().addScreen(SCR_BETA_OPT_IN);
}

void askForGoldConversion(const Value& message) {
    KrLoadingTimer::gi()->hideLoading();
    // The screen has to be added before it can be told its data.
    screensM().addScreen(SCR_ECONOMY_GOLD_CONVERSION);
    screensM().tell(SCR_ECONOMY_GOLD_CONVERSION, "setData", message["oldGold"], message["conversionData"]);
}

// Requests the same phase as phase3Done, so after an answer the load continues at phase 4 and
// doesn't start anew.
void goOn(const Value&) {
    KrLoadingTimer::gi()->showLoading();
    socketM().initialData->getInitialData_setupPhase4();
}

void goldConverted(const Value& message) {
    goOn(message);
    screensM().removeScreen(SCR_ECONOMY_GOLD_CONVERSION);
}

void addInitialDataMessages(MessageHandlers& on) {
    on("KRV_SETUP_PHASE_1_IS_DONE", whenAsked<phase1Done>);
    on("KRV_SETUP_PHASE_2_IS_DONE", whenAsked<phase2Done>);
    on("KRV_SETUP_PHASE_3_IS_DONE", whenAsked<phase3Done>);
    // The handler's name alone tells the format: false here for plain items, true below for
    // compact ones.
    on("KRV_ITEM_DATA", [](const Value& message) { socketM().initialData->keepItemsForNextLoad(message["items"], false); });
    on("KRV_COMPACT_ITEM_DATA", [](const Value& message) { socketM().initialData->keepItemsForNextLoad(message["items"], true); });
    on("KRV_GET_INITIAL_DATA", [](const Value& message) {
        // An answer without a positive status isn't taken over, so the game state stays as it was.
        if (message["status"].toBool()) socketM().initialData->gotInitialData(message);
    });
    on("KRV_SETTINGS_UPDATE_REQUIRED", [](const Value&) { KrLoginManager::gi()->settingsUpdateRequired = true; });
    on("KRV_BETA_OPT_IN_REQUIRED", askToOptIn);
    on.answer("KRV_BETA_OPT_IN", goOn);
    on("KRV_GOLD_CONVERSION_REQUIRED", askForGoldConversion);
    on.answer("KRV_CONVERT_GOLD_TO_NEW_ECONOMY", goldConverted);
    // The player can choose again.
    on.answer("KRV_CANNOT_COMPLETE_NEW_ECONOMY_GOLD_CONVERSION", {"KRV_CONVERT_GOLD_TO_NEW_ECONOMY"},
              [](const Value&) { screensM().removeScreen(SCR_CONFIRMATION); });
}
// Its constructor registers the handlers when the program starts; nothing else refers to it.
const MessageArea INITIAL_DATA_MESSAGES(addInitialDataMessages);
}
