#pragma once

#include "client/missions/MapSubject.h"

class KrAutoplayAndGameSpeedPanel;

/// Walks, fights and repairs by itself.
class MapAutopilot final : public MapSubject {
public:
    explicit MapAutopilot(KrScreenMissionBaseMap& screen);

    bool autopilotActive() const; ///< always on a hidden map
    void activateUserAutopilot(); ///< every tick, last
    void waitAfterImportantAction();
    void switchOff(); ///< as the player would

    // The panel with its switches.
    void initAutoplayAndGameSpeedPanel();
    void activateUserAutopilotArrow(); ///< shows how to stop it
    void disableButtons();

    void reset() override { _autopilotOptionsExhaustedForMission = false; }

private:
    bool isMapCovered() const;
    bool isMapAtRest() const;
    bool canUserAutopilotRun();
    bool autopilotManageUpgrades();

    KrAutoplayAndGameSpeedPanel& mcAutoplayAndGameSpeedPanel;
    uint32_t _autopilotDelayFramesCounter = 0;
    bool _autopilotOptionsExhaustedForMission = false; // nothing is left to do
};
