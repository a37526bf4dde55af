#pragma once

/// Says what opens the second and the third mech.
class KrUnlockedMechSlotsResolver {
public:
    KrUnlockedMechSlotsResolver() = delete;
    static bool areMechSlotsUnlockedByCampaign(); ///< else it's the player's level
};
