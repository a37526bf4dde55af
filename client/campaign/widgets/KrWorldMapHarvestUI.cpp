/*
 * Counts down to a claim, with a ring that fills and a button at the end. initialize has to set
 * the slot before activateTimer starts a timer of one second, whose ticks work out the time left
 * from the clock and redraw. A click counts only at zero and once per activateTimer, and hands the
 * slot to the handler.
 */
#include "client/campaign/widgets/KrWorldMapHarvestUI.h"

#include "client/utils/TextUtils.h"
#include "client/utils/TimeUtils.h"
#include "runtime/input/PointerEvent.h"
#include "runtime/time/Timer.h"

namespace {
constexpr uint32_t MARGIN = 2; // seconds that the server may be behind
}

KrWorldMapHarvestUI::KrWorldMapHarvestUI() {
    TextUtils::outline(txtTimer);
    bar.showEmptyCover();
    mcClaimHitArea.on(POINTER_CLICK, this, &KrWorldMapHarvestUI::claimHitAreaClickedSub);
    on("removed", this, &KrWorldMapHarvestUI::removeMe);
}
KrWorldMapHarvestUI::~KrWorldMapHarvestUI() = default;

void KrWorldMapHarvestUI::initialize(int32_t missionSlot, std::string_view claimText) {
    _missionSlot = missionSlot;
    updateTextAndFormat(txtClaim, claimText);
}

void KrWorldMapHarvestUI::activateTimer(uint32_t cooldown, uint32_t secondsLeft, Handler<int32_t> claimed) {
    if (_missionSlot == MISSION_SLOT_EMPTY) throw std::logic_error("KrWorldMapHarvestUI must run initialize beofre activateTimer");
    stopTimer();
    // The margin goes to both numbers, so the ring stays in proportion: 3600 and 60 become 3602
    // and 62. With nothing left there is no wait to add to.
    const uint32_t margin = secondsLeft > 0 ? MARGIN : 0;
    _totalSeconds = cooldown + margin;
    _secondsLeft = secondsLeft + margin;
    _end = Loop::current().date() + 1000. * _secondsLeft;
    _claimed = std::move(claimed);
    _isClaimDisabled = false;
    bar.hideEmptyCover();
    showClaimButton(false);
    refresh();
    _timer = make<Timer>(1000);
    _timer->on("timer", this, &KrWorldMapHarvestUI::secondPassed);
    _timer->start();
}

/// The device may have slept meanwhile.
void KrWorldMapHarvestUI::secondPassed() {
    // The tick that reaches zero only draws it; the button comes with the next.
    if (_secondsLeft == 0) {
        stopTimer();
        showClaimButton(true);
    } else {
        // Values below zero are cut off before the cast: 90 seconds asleep with 62 left give -28,
        // thus 0.
        _secondsLeft = uint32_t(std::max(std::round((_end - Loop::current().date()) / 1000), 0.));
        if (_secondsLeft == 0) _isClaimDisabled = false;
    }
    refresh();
}

void KrWorldMapHarvestUI::claimHitAreaClickedSub() {
    if (_isClaimDisabled || _secondsLeft > 0) return;
    _isClaimDisabled = true;
    stopTimer();
    _claimed(_missionSlot);
}

void KrWorldMapHarvestUI::showClaimButton(bool isShown) {
    txtClaim.setVisible(isShown);
    mcClaimBackground.setVisible(isShown);
    txtTimer.setVisible(!isShown);
}

void KrWorldMapHarvestUI::refresh() {
    // A total of 0 counts as full, which avoids a division by zero.
    bar.fillBar(_totalSeconds > 0 ? double(_totalSeconds - _secondsLeft) / _totalSeconds : 1);
    updateTextAndFormat(txtTimer, TimeUtils::formatTimeLeftWithDays(int32_t(_secondsLeft)));
}

void KrWorldMapHarvestUI::stopTimer() {
    if (const auto timer = std::exchange(_timer, nullptr)) timer->stop();
}

void KrWorldMapHarvestUI::removeMe() {
    mcClaimHitArea.removeListenersOf(this);
    stopTimer();
}
