/*
 * Resets the raid data and fills it anew from the initial data message.
 */
#include "client/clans/raid/KrRaidData.h"
#include "client/common/ServerFields.h"
#include "client/common/ServerLists.h"
#include "client/game/KrDataManager.h"
#include "client/link/initialData/InitialDataArea.h"
#include "client/tutorial/KrTutorialManager.h"

namespace {
void readRaid(const Value& message) {
    KrDataManager& data = *KrDataManager::gi();
    data.raidData->reset();
    // The message must contain raidData only if the raid is enabled, which it isn't by default,
    // and no tutorial is active.
    const bool needsRaid = isOne(data.getGeneralSetting("raidEnabled", 0)) && !KrTutorialManager::gi()->isTutorialActive();
    data.raidData->updateRaidData(needsRaid ? required(message, "raidData") : message["raidData"]);
}
const InitialDataArea RAID(InitialDataStep::Profile, readRaid);
}
