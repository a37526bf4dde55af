#pragma once

#include "client/missions/MapSubject.h"
#include "runtime/display/Clip.h"

/// Turrets, their shots, and floors that burn.
class MapHazards final : public MapSubject {
public:
    explicit MapHazards(KrScreenMissionBaseMap& screen) : MapSubject(screen) {}

    // The grid makes them, and they act.
    void addTurret(MapSquare, const Ref<Clip>&) { unbuilt("KrScreenMissionBaseMap.addTurret"); }
    void addDamageFloor(MapSquare, const Ref<Clip>&) { unbuilt("KrScreenMissionBaseMap.addDamageFloor"); }
    void removeTurret(MapSquare square);

    // Every tick.
    void turretsHandler();
    void turretShotsHandler();
    void damageFloorsHandler();
};
