#pragma once

#include "client/missions/MapSubject.h"

/// Turrets, their shots, and floors that burn.
class MapHazards final : public MapSubject {
public:
    explicit MapHazards(KrScreenMissionBaseMap& screen) : MapSubject(screen) {}

    void removeTurret(MapSquare square);

    // Every tick.
    void turretsHandler();
    void turretShotsHandler();
    void damageFloorsHandler();
};
