#pragma once

#include "client/common/ManagerAccess.h"
#include "client/effects/ShotCallbacks.h"
#include "runtime/display/Geometry.h"

#include <vector>

class Container;

/// Shots that fly: bullets, grenades, rockets and shells.
class ShotEffects : protected virtual ManagerAccess {
public:
    struct Flight {
        uint32_t attackerID = 0, defenderID = 0;
        std::string_view clip, muzzleEffect, impactEffect, sound;
        bool flipped = false;            ///< to the left
        double distance = 0, offset = 0; ///< of the hit; below the start
        double speed = 0, acceleration = 0;
        uint32_t delayStep = 0; ///< ticks between two shots
    };

    /// One from each point.
    void createProjectileShots(Container& holder, const Flight& flight, uint32_t firstDelay, const std::vector<Point>& from,
                               ShotCallbacks callbacks);
    void createMegaProjectile(Container& holder, const Flight& flight, std::string_view trailEffect, const std::vector<Point>& from,
                              ShotCallbacks callbacks);

    struct Barrage {
        uint32_t columns = 1, rows = 1;
        Point spacing; ///< between columns
        Point from;
    };
    void createRocketBarrage(Container& holder, const Flight& flight, const Barrage& barrage, ShotCallbacks callbacks);
    /// Up, and down on the target.
    void createArtilleryBarrage(Container& holder, const Flight& flight, const Barrage& barrage, Point target, bool diagonal,
                                ShotCallbacks callbacks);
};
