/*
 * Shows a waiting indicator and limits how long it may stay. showLoading sets the title and
 * usually starts a one-shot timer, updateProgress adds a percentage and starts that timer afresh,
 * and hideLoading takes the indicator away and resets everything. If the timer runs out first, the
 * link is given up, or in a running game just the login. The login state decides which screen
 * serves as indicator, so it has to be set before showLoading is called.
 */
#include "client/account/KrLoadingTimer.h"

#include "client/account/KrLoginManager.h"
#include "client/account/KrSessionManager.h"
#include "client/account/LoginData.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/screens/KrScreenBlack.h"
#include "client/screens/KrScreensManager.h"
#include "client/utils/TextUtils.h"
#include "runtime/time/Timer.h"

namespace {
constexpr double FIRST_PATIENCE = 10000, LATER_PATIENCE = 40000;
constexpr uint32_t LARGEST_FRAME_WITHOUT_PROGRESS = 10000;
constexpr int32_t TITLE_SIZE = 17;
}

KrLoadingTimer::KrLoadingTimer() {
    generateSingletonClassesPointers();
    setLanguageManagerScreenName("welcome");
}
KrLoadingTimer::~KrLoadingTimer() = default;

void KrLoadingTimer::showLoading(std::string_view title, bool withWatchdog) {
    _isLoading = true;
    _title = title.empty() ? getScreenText("connecting") : title;
    showTitle();
    if (withWatchdog) activateRefreshClientTimer();
    if (!screensM->isScreenOpened(SCR_WELCOME_NEW_EXISITNG)) return;
    // Told first, while the screen is still there to receive it.
    screensM->tell(SCR_WELCOME_NEW_EXISITNG, "removeMechs");
    screensM->removeScreen(SCR_WELCOME_NEW_EXISITNG);
}

void KrLoadingTimer::updateProgress(uint32_t bytesReceived, uint32_t bytesTotal) {
    if (!_isLoading) return;
    // The limit also keeps a total of 0 from being divided by. 50000 of 200000 bytes give 25,
    // while a message of 8000 bytes shows the bare title. The product is computed in 64 bits, as
    // 32 would overflow from about 43 million bytes on.
    _progress = bytesTotal > LARGEST_FRAME_WITHOUT_PROGRESS ? int32_t(uint64_t(bytesReceived) * 100 / bytesTotal) : NO_PROGRESS;
    showTitle();
    // Waiting that was begun without a watchdog doesn't get one here.
    if (_refreshClientTimer) activateRefreshClientTimer();
}

void KrLoadingTimer::showTitle() {
    const std::string text = _progress == NO_PROGRESS ? _title : _title + " (" + std::to_string(_progress) + "%)";
    const std::string_view state = loginM->loginState();
    if (state == LoginState::STATE_SETTINGS_UPDATE || state == LoginState::STATE_SWITCH_SERVER) {
        screensM->screenBlack()->setText(text);
    } else if (state == LoginState::STATE_SILENT_LOGGING_IN) {
        // This screen is given neither title nor percentage.
        screensM->openRefreshed(SCR_RECONNECTING);
    } else {
        screensM->screenConfirmation()->displayCustomLoading(TextUtils::getTextFont(TITLE_SIZE) + text);
    }
}

void KrLoadingTimer::hideLoading() {
    if (!_isLoading) return;
    // Questions and messages use the same screen, so it is closed only while it shows the loading.
    if (screensM->screenConfirmation()->getQuestionOrNotificationType() == "customLoading") screensM->removeScreen(SCR_CONFIRMATION);
    screensM->removeScreen(SCR_RECONNECTING);
    deactivateRefreshClientTimer();
}

void KrLoadingTimer::activateRefreshClientTimer() {
    // Otherwise the former timer could still run out and end the new wait early.
    if (_refreshClientTimer) _refreshClientTimer->stop();
    _refreshClientTimer = make<Timer>(_firstLoading ? FIRST_PATIENCE : LATER_PATIENCE, 1);
    _refreshClientTimer->on("timer", this, &KrLoadingTimer::expired);
    _refreshClientTimer->start();
}

void KrLoadingTimer::deactivateRefreshClientTimer() {
    if (const auto timer = std::exchange(_refreshClientTimer, nullptr)) timer->stop();
    _isLoading = false;
    _progress = NO_PROGRESS;
    _title.clear();
}

void KrLoadingTimer::expired() {
    // Comes before the message below, which uses the same screen as the indicator.
    hideLoading();
    // Set before the disconnect flow, which may log in again and so call showLoading: that wait
    // already gets the longer patience, as do all later ones.
    _firstLoading = false;
    if (!loginM->isInGame()) return loginM->doDisconnectFlow();
    dataM->loginData->sessionManager()->giveUpLogin(); // only a service was to be linked, and the player goes on with something else
    screensM->screenConfirmation()->displayCustomMessage(getSpecificText("connectionLost_networkError"));
}

void KrLoadingTimer::removeLostConnectionMessage() { screensM->removeScreen(SCR_LOST_CONNECTION); }
