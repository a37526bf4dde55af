#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/link/MessageHandlers.h"
#include "client/screens/KrScreensManager.h"

namespace {
void coinsCollected(const Value&) {
    KrScreensManager& screens = *KrScreensManager::gi();
    if (screens.isScreenOpened(SCR_CLAN_MENU)) return screens.tell(SCR_CLAN_MENU, "clanBossCoinsClaimed");
    KrDataManager::gi()->myProfile()->clan_collectBossCoins(); // the player has been thrown out meanwhile, and has them all the same
}
const MessageArea CLAN_BOSS_MESSAGES([](MessageHandlers& on) { on.answer("KRV_CLAN_COLLECT_CLAN_BOSS_COINS", coinsCollected); });
}
