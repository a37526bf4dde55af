#pragma once

#include "runtime/base/Object.h"

/// How a mech stands in the running mission.
class KrMissionMechStats final : public Object {
public:
    int32_t hp = 0;
    int32_t hpMax = 0;
    int32_t energy = 0;
    int32_t energyRegeneration = 0;
    int32_t heat = 0;
    int32_t heatCooling = 0;
    int32_t bullets = 0;
    int32_t rockets = 0;
};
