#pragma once

#include "client/common/Unbuilt.h"

#include <cstdint>

/// Adds the bonuses of the player's skills to a mech's statistics.
class KrMechStatsResolver {
public:
    KrMechStatsResolver() = delete;
    static int32_t getHPMax(int32_t base, uint32_t) {
        unbuilt("KrMechStatsResolver.getHPMax");
        return base;
    }
};
