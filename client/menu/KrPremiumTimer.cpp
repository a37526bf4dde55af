/*
 * Counts down the time left of a premium account and hides itself when none is left. The timer's
 * presence is the state: `start` makes it, its ticks call `refresh`, and `stop` gives it up when
 * the time has run out or the screen is removed.
 */
#include "client/menu/KrPremiumTimer.h"

#include "client/game/KrDataManager.h"
#include "client/shop/ShopTables.h"
#include "client/utils/TimeUtils.h"
#include "runtime/time/Timer.h"

namespace {
const ClipClass<KrPremiumTimer> KR_PREMIUM_TIMER;
}

KrPremiumTimer::KrPremiumTimer() {
    generateSingletonClassesPointers();
    on("removed", this, &KrPremiumTimer::notifyRemoved);
    on("removed", this, &KrPremiumTimer::stop);
    sub(MESSAGE_PREMIUM_PACKAGE_BOUGHT, &KrPremiumTimer::start);
    setVisible(false);
    refreshScreen();
}
KrPremiumTimer::~KrPremiumTimer() = default;

void KrPremiumTimer::refreshScreen() {
    if (dataM->shopTables->isPremiumAccountActive()) start();
}

void KrPremiumTimer::start() {
    // A purchase and a refresh may both ask for a start; a second timer would double the ticks.
    if (_timer) return;
    _timer = make<Timer>(1000);
    _timer->on("timer", this, &KrPremiumTimer::refresh);
    _timer->start();
    setVisible(true);
    // Comes last, because it calls `stop` if the time is already up, and showing the clip
    // afterwards would undo that.
    refresh();
}

void KrPremiumTimer::stop() {
    // The field is emptied first, so a second stop finds no timer.
    if (const auto timer = std::exchange(_timer, nullptr)) timer->stop();
    setVisible(false);
}

void KrPremiumTimer::refresh() {
    const double left = dataM->shopTables->premiumAccountTime - dataM->currentTime();
    if (left <= 0) return stop();
    updateTextAndFormat(txtTimer, TimeUtils::formatTimeLeftWithDays(int32_t(left)));
}
