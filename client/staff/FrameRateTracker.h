/*
 * A display clip that counts frames by itself once it is constructed; the getters return what the
 * last frame left behind, and the resets may be called at any time between frames.
 */
#pragma once

#include "runtime/display/Clip.h"

class TextField;

/// Measures display frames a second, and shows them with the memory in use.
class FrameRateTracker final : public Clip {
public:
    FrameRateTracker();
    ~FrameRateTracker() override;
    int32_t getAverageFPS() const { return _averageRate; }
    int32_t getMaxFPS() const { return _maximumRate; }
    int32_t getMinFPS() const { return _minimumRate; }
    void resetMinAndMaxFPS();
    void resetAVG();
    void resetFPS();

private:
    void framePassed();

    Ref<TextField> _rateText, _memoryText;
    double _previousTime = 0;
    // Stored and not computed on demand, so it keeps its last value when resetAVG clears the sums.
    int32_t _averageRate = 0;
    int32_t _maximumRate = 0;
    // Starts high so that the first measured rate replaces it; until then getMinFPS returns this
    // number.
    int32_t _minimumRate = 99999;
    int32_t _totalRate = 0;
    int64_t _totalMemory = 0; // kilobytes
    int32_t _frameCount = 0;
};
