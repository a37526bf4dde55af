#include "client/account/KrLoginManager.h"
#include "client/account/KrSessionManager.h"
#include "client/account/LoginData.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/link/MessageHandlers.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ReturnToLogin.h"
#include "client/screens/ScreenTick.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/utils/OvLogger.h"
#include "runtime/time/Timer.h"

namespace {
/// The server is about to close the link.
void quit(const Value& message) {
    const std::string text = message["internalMessage"].toText();
    OvLogger::log("Quit Message: ");
    OvLogger::log("Message: " + text);
    OvLogger::log("Retry: " + message["retryLogin"].toText());
    if (message["retryLogin"].is(false)) KrLoginManager::gi()->disableAutoRetryLogin();
    if (message["displayMessage"].toBool()) KrLoginManager::gi()->setNextDisconnectDescriptionMessage(text);
}

/// Two games that log in again by themselves would take the link from each other without an end.
void loggedInElsewhere(const Value&) {
    LoginData& data = *KrDataManager::gi()->loginData;
    data.isLoggedInElsewhere = true;
    KrLoginManager::gi()->disconnect();
    data.sessionManager()->leaveSession();
    KrLoginManager::gi()->leadToLogin();
}

/// The notice's button leads to the login. So does time, for other questions may come in its place.
void notLoggedIn(const Value&) {
    constexpr double LONGEST_NOTICE = 10;
    const auto login = KrLoginManager::gi();
    login->generateLogout();
    KrScreensManager::gi()->screenConfirmation()->displayQuestionOrNotification("notLoggedIn");
    after(LONGEST_NOTICE, login, [] {
        const bool isStillThere = KrLoginManager::gi()->loginState() == KrLoginManager::STATE_LOGGING_OUT;
        if (isStillThere) KrScreensManager::gi()->returnToLogin->forceBackToLoginScreen();
    });
}

/// The server has the player's name, and after a tutorial on the device also what was won there.
void nameAccepted(const Value&) {
    KrScreensManager& screens = *KrScreensManager::gi();
    screens.removeScreen(SCR_CONFIRMATION);
    if (KrTutorialManager& tutorial = *KrTutorialManager::gi(); tutorial.completingLocalTutorialForRegisteredUser()) {
        tutorial.localTutorialForRegisteredUserCompleted();
        screens.tell(SCR_MISSION_WORLD_MAP, "refreshScreen");
    } else if (screens.getScreen(SCR_WELCOME_BACKGROUND)) {
        KrLoginManager::gi()->gotPlayerData();
        screens.screenTick->startCurrentTimeTimer();
    } else {
        screens.returnToLogin->forceBackToLoginScreen();
    }
}

void addAccountMessages(MessageHandlers& on) {
    on.lastWords("KRV_QUIT_MESSAGE", quit);
    on.lastWords("KRV_ERROR_ALREADY_LOGGED_IN", loggedInElsewhere);
    on.lastWords("KRV_ERROR_NOT_LOGGED_IN", notLoggedIn);
    on.answer("KRV_LOBBY_CHANGE_NAME", {"KRV_LOBBY_CHANGE_NAME", "KRV_GET_INITIAL_DATA_AFTER_TUTORIAL"}, nameAccepted);
    on.answer("KRV_LOBBY_BUY_CHANGE_NAME", [](const Value&) { KrScreensManager::gi()->tell(SCR_CHANGE_NAME, "nameChanged"); });
    on("KRV_LOBBY_SET_LAST_NEWS_ID", [](const Value& message) {
        if (message["status"].toBool()) OvLogger::log("lastNewsID updated");
    });
}
const MessageArea ACCOUNT_MESSAGES(addAccountMessages);
}
