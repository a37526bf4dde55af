/*
 * Asks _secondsLeft anew at each tick instead of counting down itself, so a late tick doesn't
 * falsify the time. initialize ends a running timer before it makes the next, and refreshes at
 * once because the first tick comes a second later.
 */
#include "client/kit/widgets/KrTimer.h"

#include "client/utils/TimeUtils.h"
#include "runtime/time/Timer.h"

namespace {
const ClipClass<KrTimer> KR_TIMER;
}

KrTimer::KrTimer() { on("removed", this, &KrTimer::stop); }
KrTimer::~KrTimer() = default;

void KrTimer::initialize(std::function<double()> secondsLeft, Handler<> ended, uint32_t extraDelaySeconds, bool daysFormat) {
    stop();
    _secondsLeft = std::move(secondsLeft);
    _ended = std::move(ended);
    _extraDelaySeconds = extraDelaySeconds;
    _daysFormat = daysFormat;
    _timer = make<Timer>(1000);
    _timer->on("timer", this, &KrTimer::refresh);
    _timer->start();
    refresh();
}

/// What it shows stays.
void KrTimer::stop() {
    if (const auto timer = std::exchange(_timer, nullptr)) timer->stop();
}

void KrTimer::setTitle(std::string_view text) {
    if (txtTitle) updateTextAndFormat(*txtTitle, text);
}

void KrTimer::refresh() {
    const double left = std::max(_secondsLeft(), 0.0);
    const double shown = std::max(left + _extraDelaySeconds, 0.0);
    // The extra seconds run down only once the real time is over: with 3 of them, 0 left shows 3,
    // 2, 1 and then 0, which ends it.
    if (left == 0 && _extraDelaySeconds > 0) _extraDelaySeconds--;
    const auto seconds = int32_t(shown);
    updateTextAndFormat(txtTimer, _daysFormat ? TimeUtils::formatTimeLeftWithDays(seconds) : TimeUtils::formatTimeLeft(seconds));
    // The handler is taken out before the call, so that one set by initialize within it is kept.
    if (shown == 0) std::exchange(_ended, {})(); // it may start the timer again
}
