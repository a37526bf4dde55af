#pragma once

#include "client/common/Unbuilt.h"

#include <cstdint>

/// The mission that a player is led to right after the login.
class KrNavigatePlayerToRecommendedMissionResolver {
public:
    KrNavigatePlayerToRecommendedMissionResolver() = delete;
    static int32_t targetMissionSlot() { ///< -1 for none
        unbuilt("KrNavigatePlayerToRecommendedMissionResolver.targetMissionSlot");
        return -1;
    }
    static uint32_t targetMissionStoryID() { return 0; }
    static uint32_t targetMissionMode() { return 0; }
};
