#pragma once

#include "client/missions/MapSubject.h"

/// Walks, fights and repairs by itself.
class MapAutopilot final : public MapSubject {
public:
    explicit MapAutopilot(KrScreenMissionBaseMap& screen) : MapSubject(screen) {}

    bool autopilotActive() const;
    void initAutoplayAndGameSpeedPanel();
    void activateUserAutopilot(); ///< every tick, last
    void waitAfterImportantAction() { unbuilt("KrScreenMissionBaseMap.waitAfterImportantAction"); }
    void activateUserAutopilotArrow() { unbuilt("KrAutoplayAndGameSpeedPanel.activateUserAutopilotArrow"); } ///< shows how to stop it
};
