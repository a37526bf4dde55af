#pragma once

#include "client/missions/MapSubject.h"
#include "client/missions/map/KrBaseMapDamageFloor.h"
#include "client/missions/map/KrBaseMapTurret.h"

/// Turrets, their shots, and floors that burn. They wear the mech down for its next battle, and never destroy it.
class MapHazards final : public MapSubject {
public:
    explicit MapHazards(KrScreenMissionBaseMap& screen) : MapSubject(screen) {}

    // The grid makes them, and they act.
    void addTurret(MapSquare square, const Ref<Clip>& grp);
    void addDamageFloor(MapSquare square, const Ref<Clip>& grp);
    void removeTurret(MapSquare square); ///< its shots fly on

    // Every tick, unless a dialog is open.
    void turretsHandler();
    void turretShotsHandler();
    void damageFloorsHandler();

    void reset() override;

private:
    struct KrBaseMapShot {
        Ref<Clip> grp;
        uint32_t damage;
        Point speed; // pixels a tick
        int32_t framesLeft;
    };
    void createTurretShot(KrBaseMapTurret& turret);
    bool moveShot(KrBaseMapShot& shot) const; // false at its end
    void damagePlayer(uint32_t amount);

    std::vector<Ref<KrBaseMapTurret>> _mapTurrets;
    std::vector<Ref<KrBaseMapDamageFloor>> _mapDamageFloors;
    std::vector<KrBaseMapShot> _mapShots;
    uint32_t _playerDamageFromFloorsCooldown = 0;
};
