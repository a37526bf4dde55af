#pragma once

#include "client/common/Unbuilt.h"

/// Says what opens the second and the third mech.
class KrUnlockedMechSlotsResolver {
public:
    KrUnlockedMechSlotsResolver() = delete;
    static bool areMechSlotsUnlockedByCampaign() { return unbuilt("KrUnlockedMechSlotsResolver.areMechSlotsUnlockedByCampaign"); }
};
