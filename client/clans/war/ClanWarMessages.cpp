#include "client/clans/war/KrClanWarsManager.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/link/MessageHandlers.h"
#include "client/screens/KrScreensManager.h"

namespace {
/// Who is refused has an old picture of the war.
void joinedWar(const Value& message) {
    if (!message.has("error")) return KrDataManager::gi()->clanWarsM->joinWarSuccess(message["warData"]);
    KrScreensManager::gi()->screenConfirmation()->displayCustomMessage(
        "<BR>" + message["error"].toText(), [](bool) { KrScreensManager::gi()->tellIfOpened(SCR_CLAN_MENU, "refreshClanData"); });
}
const MessageArea CLAN_WAR_MESSAGES([](MessageHandlers& on) { on.answer("KRV_CLAN_WAR_JOIN", joinedWar); });
}
