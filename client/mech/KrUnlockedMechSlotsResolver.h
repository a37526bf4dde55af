#pragma once

#include <cstdint>

/// Says what opens the second and the third mech.
class KrUnlockedMechSlotsResolver {
public:
    KrUnlockedMechSlotsResolver() = delete;
    static bool areMechSlotsUnlockedByCampaign(); ///< else it's the player's level
    static uint32_t getNumberOfMechsUnlocked();   ///< by the player's level; one during the tutorial

    static constexpr int32_t CANNOT_BE_UNLOCKED_BY_CHAPTER_COMPLETION = -1;
    static int32_t getChapterRequiredToCompleteForMechSlot(uint32_t slot);
};
