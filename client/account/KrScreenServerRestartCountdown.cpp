/*
 * Shows a ticking countdown to the restart time held in the program settings. A refresh draws the
 * title and time and starts a one-second timer, whose ticks redraw the time until the screen is
 * removed or the restart time becomes 0.
 */
#include "client/account/KrScreenServerRestartCountdown.h"

#include "client/game/KrDataManager.h"
#include "client/game/ProgramSettings.h"
#include "client/kit/widgets/KrCountdownTimerText.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenBitmaps.h"
#include "client/screens/ScreenClass.h"
#include "client/screens/ScreenNavigation.h"
#include "runtime/time/Timer.h"

namespace {
const ScreenClass<KrScreenServerRestartCountdown> KR_SCREEN_SERVER_RESTART_COUNTDOWN;
constexpr double UPDATE_INTERVAL = 1000;
constexpr std::string_view TIME_IS_UP = "00:00";
constexpr double BELOW_BARS_OF_BATTLE = 132; // and below what players say there
}

KrScreenServerRestartCountdown::KrScreenServerRestartCountdown() {
    // Ties the timer to the display, so that removal stops it whichever way the screen goes.
    on("removed", this, &KrScreenServerRestartCountdown::removeTimer);
    setTakesInput(false);
    setChildrenTakeInput(false);
}

void KrScreenServerRestartCountdown::refreshScreen() {
    // A refresh may come while a timer runs; without this, two would tick.
    removeTimer();
    txtTitle.setText("SERVER WILL RESTART IN:");
    screensM->screenBitmaps->createTextBitmap("serverRestartCountdown_title", txtTitle, "", *this);
    updateTimerText();
    if (!isOnDisplay()) return; // called off meanwhile
    _timer = make<Timer>(UPDATE_INTERVAL);
    _timer->on("timer", this, &KrScreenServerRestartCountdown::updateTimerText);
    _timer->start();
}

/// Blinks when the time is up. In a battle it would lie over the way out.
void KrScreenServerRestartCountdown::updateTimerText() {
    if (dataM->programSettings->serverRestartTimeDisplay == 0) return removeMe();
    // Set again on every tick, so the text moves when a battle opens or closes.
    setY(screensM->screenNavigation->isBattleOpened() ? BELOW_BARS_OF_BATTLE : 0);
    std::string text = KrCountdownTimerText::getCountdownTimerText(dataM->programSettings->serverRestartTimeDisplay - dataM->currentTime());
    // Ordinary ticks leave the flag true, so after a countdown the first 00:00 is hidden, the next
    // shown, and so on.
    const bool isHidden = text == TIME_IS_UP && _hideTextNextFrame;
    if (isHidden) text.clear();
    _hideTextNextFrame = !isHidden;
    txtTimer.setText(text);
    screensM->screenBitmaps->createTextBitmap("serverRestartCountdown_timer", txtTimer, "", *this);
}

void KrScreenServerRestartCountdown::removeTimer() {
    if (const auto timer = std::exchange(_timer, nullptr)) timer->stop();
}

/// The data have opened it, unless the server has restarted.
void KrScreenServerRestartCountdown::newPlayerData() {
    // A restart time of 0 passes this test too.
    if (dataM->programSettings->serverRestartTimeDisplay <= dataM->currentTime()) removeMe();
}
