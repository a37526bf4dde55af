#pragma once

#include "client/screens/KrBaseScreen.h"

class FrameRateTracker;

/// Holds the meter of the frame rate; never shown. Slow devices go without particles.
class KrScreenFPSTracker final : public KrBaseScreen {
public:
    KrScreenFPSTracker();
    ~KrScreenFPSTracker() override;
    int32_t getFPS() const;
    void resetMinAndMaxFPS(); ///< at the start of each battle

private:
    Ref<FrameRateTracker> fpsTracker;
};
