#pragma once

#include "client/common/ManagerArea.h"

class FrameRateTracker;
class Timer;

/// The start of the screens, and the game's clock: every tick steps those that are open. Counts of frames in the game are counts of ticks,
/// 35 a second.
class ScreenTick final : public ManagerArea {
public:
    ScreenTick();
    ~ScreenTick() override;

    void resourcesLoaded(); ///< by the asset loader: makes the first screens, starts ticks and touches
    bool resourcesAreLoaded() const { return _resourcesLoaded; }
    void socketConnectionFailed();

    void setOnEnterFrameType(std::string_view mode); ///< "frame", or "timer1", "timer2", "timer3", "timer10" with their speeds
    void startOnEnterFrameTimer(double ticksPerSecond);
    void stopOnEnterFrameTimer();
    void startCurrentTimeTimer(); ///< the one-second clock

    double fpsMax() const; ///< display frames a second
    double fpsMin() const;
    double fpsAvg() const;

private:
    void createPreLoginScreens(std::string_view reason);
    void tick();
    void stepScreens();
    void refreshBattleStatistics();
    void secondPassed();
    const FrameRateTracker* frameRateTracker() const;

    bool _resourcesLoaded = false;
    bool _preloginScreensCreated = false;
    Ref<Timer> _onEnterFrameTimer;
    Ref<Timer> _currentTimeTimer;
    uint32_t _refreshBattleStatisticsCounter = 0;
};
