#include "client/clans/war/KrClanWarsManager.h"
#include "client/game/KrDataManager.h"
#include "client/link/MessageHandlers.h"

namespace {
void joinedWar(const Value& message) { KrDataManager::gi()->clanWarsM->joinWarSuccess(message["warData"]); }
const MessageArea CLAN_WAR_MESSAGES([](MessageHandlers& on) { on.answer("KRV_CLAN_WAR_JOIN", joinedWar); });
}
