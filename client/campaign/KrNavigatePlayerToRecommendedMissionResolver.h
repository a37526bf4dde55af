#pragma once

#include <cstdint>

/// The mission that a new player is led to right after the login, as far as the server wants it.
class KrNavigatePlayerToRecommendedMissionResolver {
public:
    KrNavigatePlayerToRecommendedMissionResolver() = delete;
    static bool isEnabled();
    static int32_t targetMissionSlot(); ///< -1 for none
    static uint32_t targetMissionStoryID() { return 0; }
    static uint32_t targetMissionMode() { return 0; }
};
