#pragma once

#include "client/missions/rules/MissionGrid.h"
#include "runtime/display/Clip.h"

/// A turret of a base map. It fires its cannons one after the other, in one direction, at whoever stands in their line.
class KrBaseMapTurret final : public Object {
public:
    static constexpr std::string_view DIRECTION_DOWN = "down", DIRECTION_LEFT = "left", DIRECTION_RIGHT = "right";

    /// Its picture marks the muzzles: `mcFire1` to `mcFire3`.
    KrBaseMapTurret(MapSquare square, std::string_view direction, Ref<Clip> grp);
    void onEnterFrameTrigger(); ///< cools down
    bool canFire() const { return _firingGlobalCooldown == 0 && _firingCannonCooldown == 0; }
    bool isInFiringRange(Point mech) const; ///< however far away
    Point muzzle() const;                   ///< of the cannon that fires next, on the map
    void turretFired();

    const MapSquare square;
    const std::string_view direction;

private:
    const Ref<Clip> _grp;
    uint32_t _cannons = 1, _currentCannon = 1;
    uint32_t _firingGlobalCooldown = 0, _firingCannonCooldown = 0; // ticks left
};
