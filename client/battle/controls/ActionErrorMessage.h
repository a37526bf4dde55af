#pragma once

#include "client/screens/ScreenSubject.h"

class Clip;
class KrScreenBattleInterfaceBottom;

/// Says in the middle of the upper bar why something can't be done, or warns. The keys are those of texts.
class ActionErrorMessage final : public ScreenSubject {
public:
    explicit ActionErrorMessage(KrScreenBattleInterfaceBottom& bar);
    void activateActionErrorMessage(const std::string& key);
    void deactivateActionErrorMessage();
    void resetActionErrorMessage(); ///< it is gone at once
    void step();                    ///< a tick

    // Warnings that end by themselves.
    void setHeatCriticalAlertCountdown(int32_t ticks) { _heatCriticalAlert = ticks; }
    void setHeatCriticalAlertCountdownToMax() { _heatCriticalAlert = ALERT_FRAMES; }
    void setShuttingDownAlertCountdown(int32_t ticks) { _shuttingDownAlert = ticks; }
    void setShuttingDownAlertCountdownToMax() { _shuttingDownAlert = ALERT_FRAMES; }

private:
    static constexpr int32_t ALERT_FRAMES = 65;
    void countDown(int32_t& ticks, std::string_view warning);
    Clip* message() const;

    KrScreenBattleInterfaceBottom& bar;
    std::string _key; // "" for none
    int32_t _lingers = 0, _heatCriticalAlert = 0, _shuttingDownAlert = 0;
};
