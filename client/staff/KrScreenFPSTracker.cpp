/*
 * Puts one FrameRateTracker at a fixed place and passes calls on to it, so the average and the
 * reset concern the same meter.
 */
#include "client/staff/KrScreenFPSTracker.h"

#include "client/screens/ScreenClass.h"
#include "client/staff/FrameRateTracker.h"

namespace {
const ScreenClass<KrScreenFPSTracker> KR_SCREEN_FPS_TRACKER;
}

KrScreenFPSTracker::KrScreenFPSTracker() : fpsTracker(make<FrameRateTracker>()) {
    member("fpsTracker", fpsTracker);
    handler("getFPS", &KrScreenFPSTracker::getFPS);
    handler("resetMinAndMaxFPS", &KrScreenFPSTracker::resetMinAndMaxFPS);
    fpsTracker->setPosition(480, 7);
    fpsTracker->setChildrenTakeInput(false);
    addChild(fpsTracker);
}
// Defined here because the header only declares FrameRateTracker, while this file has the whole
// type.
KrScreenFPSTracker::~KrScreenFPSTracker() = default;

int32_t KrScreenFPSTracker::getFPS() const { return fpsTracker->getAverageFPS(); }
void KrScreenFPSTracker::resetMinAndMaxFPS() { fpsTracker->resetMinAndMaxFPS(); }
