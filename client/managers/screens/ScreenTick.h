#pragma once

#include "client/common/ManagerAccess.h"

class Timer;

/// The program's one loop: every tick steps the open screens. Counts of frames in the game are counts of ticks, 35 a second.
class ScreenTick : protected virtual ManagerAccess {
public:
    ScreenTick();
    ~ScreenTick();

    void resourcesLoaded(); ///< by the asset loader: makes the first screens, starts ticks, clock and touches
    bool resourcesAreLoaded() const { return _resourcesLoaded; }
    void socketConnectionFailed();

    void setOnEnterFrameType(std::string_view mode); ///< "frame", or "timer1", "timer2", "timer3", "timer10" with their speeds
    void startOnEnterFrameTimer(double ticksPerSecond);
    void stopOnEnterFrameTimer();
    void startCurrentTimeTimer(); ///< the one-second clock

    double fpsMax() const; ///< frames a second
    double fpsMin() const;
    double fpsAvg() const;

private:
    void tick();
    void secondPassed();

    bool _resourcesLoaded = false;
    std::string _onEnterFrameType = "frame";
    Ref<Timer> _onEnterFrameTimer;
    Ref<Timer> _currentTimeTimer;
    uint32_t _refreshBattleStatisticsCounter = 0;
};
