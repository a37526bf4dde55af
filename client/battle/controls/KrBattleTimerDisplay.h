#pragma once

#include "runtime/display/Clip.h"

/// The two digits of a turn's clock.
class KrBattleTimerDisplay final : public Clip {
public:
    void setSecondsTotal(uint32_t seconds) { _secondsMax = seconds; }
    void updateTimerDisplay(uint32_t seconds); ///< in the colour of what is left
    void showDigits();
    void showTimeEnded();
    void showDisabled();

private:
    void show(const std::string& tens, const std::string& ones);

    Clip& clock_10s = child("clock_10s");
    Clip& clock_1s = child("clock_1s");
    Clip& mcAlert = child("mcAlert");
    uint32_t _secondsMax = 30;
};
