/*
 * Shows the time left until the location's end date, beside a ring that turns and a glow that
 * pulses without end. A timer refreshes the text until the date is reached, then stops and leaves
 * the closing text.
 */
#include "client/campaign/widgets/KrWorldMapPortal.h"

#include "client/campaign/KrWorldMapLocationData.h"
#include "client/game/KrDataManager.h"
#include "client/utils/ImageUtils.h"
#include "client/utils/TextUtils.h"
#include "client/utils/TimeUtils.h"
#include "runtime/time/Tween.h"

KrWorldMapPortal::KrWorldMapPortal(const KrWorldMapLocationData& location) : _endDate(location.endDate()), _timer(make<Timer>(1000)) {
    generateSingletonClassesPointers();
    TextUtils::outline(txtTimer);
    tween(mcInner, this).seconds(10).ease(Ease::linear).to(ROTATION, -360).repeat(-1);
    tween(mcGlow, this).seconds(5).ease(Ease::linear).to(ALPHA, 0.6).repeat(-1, true);
    _timer->on("timer", this, &KrWorldMapPortal::refreshTimer);
    _timer->start();
    // The text would otherwise stay unset until the timer's first tick.
    refreshTimer();
}
KrWorldMapPortal::~KrWorldMapPortal() = default;

void KrWorldMapPortal::refreshTimer() {
    const double left = _endDate - dataM->currentTime();
    // With nothing left the text no longer changes, so no further ticks are needed.
    if (left <= 0) _timer->stop();
    updateTextAndFormat(txtTimer,
                        left <= 0 ? getSpecificText("missionWorldMap_portalClosing") : TimeUtils::formatTimeLeftWithDays(toInt32(left)));
    ImageUtils::swapTextFieldWithBitMap(txtTimer, *this);
}
