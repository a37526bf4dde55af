#pragma once

#include "client/common/ManagerAccess.h"
#include "runtime/display/Geometry.h"

class Container;

/// Explosions of every size.
class ExplosionEffects : protected virtual ManagerAccess {
public:
    struct Explosion {
        uint32_t count = 3;
        double spread = 50; ///< pixels, as the next two
        double size = 30, growth = 20;
        double firstFactor = 2; ///< how much larger the first puff is
        uint32_t growthTicks = 7, shrinkTicks = 2;
    };
    void createExplosion(Point at, Container& holder, const Explosion& explosion);
    void createExplosion(Point at, Container& holder) { createExplosion(at, holder, {}); }
    void createMegaExplosion(Container& holder, Point at, bool normalSpeed = true, bool fallout = false);
    void createFallout(Container& holder, Point at); ///< only the cloud that stays after a bomb
    void createEnergyExplosion(Container& holder, Point at, bool normalSpeed = true, bool fallout = false);
    void createOrbExplosionSub(Container& holder, Point at);
    void createChickenExplosion(Container& holder, Point at);
};
