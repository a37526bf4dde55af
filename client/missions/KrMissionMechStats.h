#pragma once

#include "runtime/base/Object.h"

/// How a mech stands in the running mission, and what it has when it is whole.
class KrMissionMechStats final : public Object {
public:
    double hp = 0;
    double hpMax = 0;
    double energy = 0; ///< the capacity, as heat
    double energyRegeneration = 0;
    double heat = 0;
    double heatCooling = 0;
    double bullets = 0;
    double rockets = 0;

    bool missionOriginValuesCreated = false; ///< `hpMax` and the next ones
    bool hasHpBonus = false;                 ///< it is in `hpMax`
    double energyOrigin = 0;
    double energyRegenerationOrigin = 0;
    double heatOrigin = 0;
    double heatCoolingOrigin = 0;
    double bulletsOrigin = 0;
    double rocketsOrigin = 0;
};
