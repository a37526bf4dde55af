/*
 * Shows a countdown to the end of the inventory's grace period. activateTimer() starts a timer
 * that calls refresh() every second, and refresh() hides the clip and stops the timer once no time
 * is left. Removal of the clip stops it too.
 */
#include "client/items/inventory/KrInventoryGracePeriodTimer.h"

#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/kit/widgets/KrCountdownTimerText.h"
#include "client/shop/PlayerShop.h"
#include "runtime/time/Timer.h"
#include "runtime/value/Numbers.h"

namespace {
const ClipClass<KrInventoryGracePeriodTimer> KR_INVENTORY_GRACE_PERIOD_TIMER;
}

KrInventoryGracePeriodTimer::KrInventoryGracePeriodTimer() {
    generateSingletonClassesPointers();
    on("removed", this, &KrInventoryGracePeriodTimer::stop);
}
KrInventoryGracePeriodTimer::~KrInventoryGracePeriodTimer() = default;

// Never negative: an end at 1000 gives 60 when the time is 940, and 0 when it is 1010.
int32_t KrInventoryGracePeriodTimer::timeLeft() const {
    return toInt32(std::max(dataM->myProfile()->shop->inventorySizeState.gracePeriodFinishTime - dataM->currentTime(), 0.));
}

void KrInventoryGracePeriodTimer::activateTimer(bool inTwoLines) {
    // A running countdown is kept, along with its line setting, so repeated calls don't stack
    // timers.
    if (timeLeft() > 0 && _timer) return;
    _inTwoLines = inTwoLines;
    if (timeLeft() > 0) {
        _timer = make<Timer>(1000);
        _timer->on("timer", this, &KrInventoryGracePeriodTimer::refresh);
        _timer->start();
    }
    refresh();
}

void KrInventoryGracePeriodTimer::refresh() {
    const int32_t left = timeLeft();
    if (left <= 0) {
        setVisible(false);
        return stop();
    }
    const std::string prefix = getSpecificText("migration_inventoryLimitGracePeriodTimerPrefix"),
                      time = KrCountdownTimerText::getCountdownTimerText(left);
    updateTextAndFormat(txtTimer, prefix + time);
    // The break is put in only if prefix and time have fitted on one row.
    if (_inTwoLines && txtTimer.rowCount() == 1) updateTextAndFormat(txtTimer, prefix + "<BR>" + time);
}

void KrInventoryGracePeriodTimer::stop() {
    // _timer is emptied first, so a further call does nothing and activateTimer() can start a new
    // one.
    if (const auto timer = std::exchange(_timer, nullptr)) timer->stop();
}

void KrInventoryGracePeriodTimer::activateInfoButton(Handler<> open) {
    _open = std::move(open);
    if (btnDetails) btnDetails->on(HIT, this, &KrInventoryGracePeriodTimer::openInfo);
}

void KrInventoryGracePeriodTimer::activateStatus() {
    if (!mcStatus) return;
    mcStatus->stopAt(dataM->isAboveInventoryLimit() ? "bad" : "good");
}
