/*
 * Takes the mechs as unlocked by the campaign when a single general setting holds text.
 */
#include "client/managers/battle/KrUnlockedMechSlotsResolver.h"

#include "client/managers/data/KrDataManager.h"

bool KrUnlockedMechSlotsResolver::areMechSlotsUnlockedByCampaign() {
    return !KrDataManager::gi()->getGeneralSetting("unlockedMechsByMissionChapters", nullptr).text().empty();
}
