#pragma once

#include "client/common/ManagerAccess.h"
#include "client/effects/ShotCallbacks.h"
#include "runtime/display/Geometry.h"

class Container;

/// The flame thrower, and fire at muzzles and on the floor.
class FlameEffects : protected virtual ManagerAccess {
public:
    FlameEffects();
    ~FlameEffects();

    struct FlameThrower {
        uint32_t defenderID = 0;
        Point from;
        double direction = 1; ///< -1 to the left
        double distance = 200;
        std::string_view fireEffect; ///< "flameFire1" or, in other colours, "flameFireB1", "flameFireC1", "flameFireD1"
    };
    void activateFlameThrower(Container& holder, const FlameThrower& thrower, ShotCallbacks callbacks); ///< one at a time
    void createFlame(Container& holder, std::string_view clipName, Point at, double size, bool flipped, uint32_t ticksPerImage,
                     uint32_t images);
    void createFireEffect(std::string_view clipName, Point at, bool flipped, double rotation, Container& holder);
    /// Runs along the floor, to the left when it is flipped.
    struct StompFire {
        double speed = 60, deceleration = 6;
        uint32_t shrinkStart = 1; ///< in ticks
    };
    void createStompFire(Container& holder, std::string_view clipName, Point at, bool flipped, const StompFire& fire);
    void createStompFire(Container& holder, std::string_view clipName, Point at, bool flipped) {
        createStompFire(holder, clipName, at, flipped, {});
    }
    static std::string_view getStompFireNameByColor(std::string_view colour);

protected:
    void flameThrowerHandler(); ///< every tick
    void stopFlameThrower();

private:
    void createFlameBaseLine(Container& holder, std::string_view clipName, Point at, double width, bool flipped, bool fast);
    void layBase();
    void throwFlame();

    struct Run; // of the flame thrower
    std::unique_ptr<Run> _run;
};
