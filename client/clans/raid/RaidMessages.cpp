#include "client/clans/raid/KrRaidData.h"
#include "client/game/KrDataManager.h"
#include "client/link/MessageHandlers.h"
#include "client/screens/KrScreensManager.h"

namespace {
void addRaidMessages(MessageHandlers& on) {
    on.answer("KRV_RAID_GET_DATA", [](const Value& message) { KrDataManager::gi()->raidData->updateRaidData(message["raidData"]); });
    on.answer("KRV_RAID_GET_LEADERBOARD",
              [](const Value& message) { KrScreensManager::gi()->tellIfOpened(SCR_RAID_LEADERBOARD, "gotData", message["data"]); });
}
const MessageArea RAID_MESSAGES(addRaidMessages);
}
