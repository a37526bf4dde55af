#pragma once

#include "runtime/base/Object.h"

/// A mech in the running battle.
class KrMechBattleData final : public Object {
public:
    int32_t energyRegeneration = 0;
    int32_t heatCooling = 0;
    int32_t resist1 = 0, resist2 = 0, resist3 = 0;
};
