#pragma once

#include <cstdint>

/// Says what opens the second and the third mech.
class KrUnlockedMechSlotsResolver {
public:
    KrUnlockedMechSlotsResolver() = delete;
    static bool areMechSlotsUnlockedByCampaign(); ///< else it's the player's level
    static uint32_t getNumberOfMechsUnlocked();   ///< by the player's level; one during the tutorial
};
