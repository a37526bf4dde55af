#pragma once

#include "client/common/ManagerAccess.h"
#include "runtime/base/Answer.h"
#include "runtime/display/Geometry.h"

class Container;

/// Sparks, debris, and the charge that some weapons gather before they fire.
class SparkEffects : protected virtual ManagerAccess {
public:
    SparkEffects();
    ~SparkEffects();

    struct Sparks {
        std::string_view type = "spark"; ///< "spark", "debrie", or a clip of its own
        Point at;
        uint32_t countPerWave = 20, waves = 4; ///< one wave a tick
        uint32_t lifeTicks = 40;
        std::string_view direction = "horizontal"; ///< "horizontalWider", "up", "down", "left", "right"
        std::string_view colour = "";
        bool reactsToFloor = true;
        double floorDepth = 0; ///< on maps the floor lies up to that many pixels below the point; else the holder's 0 is the floor
        double scale = 1;
    };
    void createSparksMC(Container& holder, const Sparks& sparks);
    void createDebries(Point at, uint32_t count, std::string_view direction, Container& holder); ///< "up" or "horizontal"
    void createGetHitSparks(Point at, Container& holder, uint32_t count, double scale = 1);

    struct EnergyCharge {
        Point at;
        double radius = 70;
        uint32_t countPerWave = 10, waves = 20;
        double speed = 7;
        std::string_view colour;
        double centreSize = 140;
    };
    void createEnergyChargeMC(Container& holder, const EnergyCharge& charge, Answer<> ended = {});

private:
    struct Recordings; // ways that sparks have flown, for others to follow
    Ref<Recordings> _recordings;
};
