#pragma once

#include "client/missions/MapSubject.h"

/// Walks, fights and repairs by itself.
class MapAutopilot final : public MapSubject {
public:
    explicit MapAutopilot(KrScreenMissionBaseMap& screen) : MapSubject(screen) {}

    bool autopilotActive() const;
    void initAutoplayAndGameSpeedPanel();
    void activateUserAutopilot(); ///< every tick, last
};
