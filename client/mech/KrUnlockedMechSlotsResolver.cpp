#include "client/mech/KrUnlockedMechSlotsResolver.h"

#include "client/game/KrDataManager.h"

bool KrUnlockedMechSlotsResolver::areMechSlotsUnlockedByCampaign() {
    return !KrDataManager::gi()->getGeneralSetting("unlockedMechsByMissionChapters", nullptr).text().empty();
}
