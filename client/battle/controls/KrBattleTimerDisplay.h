#pragma once

#include "client/common/KrBaseClass.h"

/// The two digits of a turn's clock.
class KrBattleTimerDisplay final : public KrBaseClass {
public:
    void setSecondsTotal(uint32_t seconds) { _secondsMax = seconds; }
    void updateTimerDisplay(uint32_t seconds); ///< in the colour of what is left
    void showDigits();
    void showTimeEnded();
    void showDisabled();

private:
    uint32_t _secondsMax = 0;
};
