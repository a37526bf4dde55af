#pragma once

#include <cstdint>
#include <vector>

/// Says what opens the second and the third mech: the player's level, or the server's list of campaign chapters. The better one counts.
class KrUnlockedMechSlotsResolver {
public:
    KrUnlockedMechSlotsResolver() = delete;
    static constexpr int32_t CANNOT_BE_UNLOCKED_BY_CHAPTER_COMPLETION = -1;

    static uint32_t getNumberOfMechsUnlocked(); ///< one during the tutorial
    static bool isMechSlotLocked(uint32_t slot) { return slot > getNumberOfMechsUnlocked(); }
    static bool areMechSlotsUnlockedByCampaign();
    static int32_t getChapterRequiredToCompleteForMechSlot(uint32_t slot); ///< 0 for the first; an error when there is no list

    // After a mission.
    static uint32_t getMechSlotJustUnlockedThroughCampaign(); ///< or 0
    static bool wasNewMechSlotJustUnlockedThroughCampaign() { return getMechSlotJustUnlockedThroughCampaign() != 0; }
    static void activateUnlockMechSlotSequence(); ///< presents the new mech in the main menu

private:
    static std::vector<int32_t> chapters(); // that open the second mech and those after it
};
