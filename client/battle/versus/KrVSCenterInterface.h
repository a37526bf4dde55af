#pragma once

#include "client/battle/controls/KrBattleTimerDisplay.h"
#include "client/common/KrBaseClass.h"

/// What stands between two sides that meet: VS, and while mechs are picked, how many there are and how long it may take.
class KrVSCenterInterface final : public KrBaseClass {
public:
    KrVSCenterInterface();
    void showPickMechInterface(uint32_t maxMechs);
    void updateMechsSelected(size_t count);
    void updateClock(uint32_t seconds) { mcClock.updateTimerDisplay(seconds); }
    void pickMechsTimeEnded() { mcClock.showTimeEnded(); }

private:
    Clip& mcVSImage = child("mcVSImage");
    Clip& mcPickPanel = child("mcPickPanel");
    TextField& txtPickMechs = child("txtPickMechs");
    TextField& txtMechsSelected = child("txtMechsSelected");
    KrBattleTimerDisplay& mcClock = child("mcClock");
    const double _clockInitialYPos = mcClock.y();
    uint32_t _maxMechs = 0;
};
