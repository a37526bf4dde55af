#pragma once

#include "runtime/base/Object.h"

#include <cstdint>

/// The gold that a completed mission yields from time to time.
class KrWorldMapHarvestData final : public Object {
public:
    int32_t missionSlot = 0;
    uint32_t cooldown = 0; ///< seconds
    uint32_t gold = 0;
};
