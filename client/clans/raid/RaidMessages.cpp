#include "client/clans/raid/KrRaidData.h"
#include "client/game/KrDataManager.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/MessageHandlers.h"
#include "client/link/OpenRequests.h"
#include "client/screens/KrScreensManager.h"

namespace {
/// Also that of a new day, for which nobody has asked. A mission that is being played is played to its end.
void gotRaid(const Value& message) {
    KrScreensManager& screens = *KrScreensManager::gi();
    KrRaidData& raid = *KrDataManager::gi()->raidData;
    const uint32_t day = raid.day;
    const bool isInProgress = raid.isRaidInProgress();
    if (isInProgress && (screens.isScreenOpened(SCR_MISSION_BASE_MAP) || screens.isScreenOpened(SCR_BATTLE)))
        return raid.updateRaidData(message["raidData"], false);
    raid.updateRaidData(message["raidData"]);
    const bool isAskedFor = isInProgress && KrRemoteManager::gi()->openRequests->isOpen("KRV_MISSION_CREATE");
    if (isAskedFor && !raid.isRaidInProgress()) raid.missionBegins();
    if (raid.day != day) raid.reset(); // its boards are those of yesterday
    for (const std::string_view screen : {SCR_MAIN_MENU, SCR_RAID_MENU, SCR_RAID_BATTLE, SCR_RAID_LEADERBOARD, SCR_RAID_CLAIM_REWARD})
        screens.tellIfOpened(screen, "newPlayerData");
}

void addRaidMessages(MessageHandlers& on) {
    on.answer("KRV_RAID_GET_DATA", gotRaid);
    on.answer("KRV_RAID_GET_LEADERBOARD",
              [](const Value& message) { KrScreensManager::gi()->tellIfOpened(SCR_RAID_LEADERBOARD, "gotData", message["data"]); });
}
const MessageArea RAID_MESSAGES(addRaidMessages);
}
