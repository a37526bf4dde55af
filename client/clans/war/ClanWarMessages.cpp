/*
 * Passes the server's messages about the war on to the manager and the screens. An accepted join
 * goes to the manager and a refused one to a dialog. An update reaches the manager first, so that
 * the war screens find the new state when they are told of it.
 */
#include "client/clans/war/KrClanWarsManager.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/link/MessageHandlers.h"
#include "client/screens/KrScreensManager.h"

namespace {
/// Who is refused has an old picture of the war.
void joinedWar(const Value& message) {
    if (!message.has("error")) return KrDataManager::gi()->clanWarsM->joinWarSuccess(message["warData"]);
    // The clan menu is refreshed when the dialog calls back, whatever the player answered.
    KrScreensManager::gi()->screenConfirmation()->displayCustomMessage(
        "<BR>" + message["error"].toText(), [](bool) { KrScreensManager::gi()->tellIfOpened(SCR_CLAN_MENU, "refreshClanData"); });
}

/// Others have joined or attacked.
void warChanged(const Value& message) {
    KrDataManager::gi()->clanWarsM->gotNews(message);
    for (const std::string_view screen : {SCR_CLAN_WAR_PREPARATION, SCR_CLAN_WAR_BATTLE, SCR_CLAN_WAR_BASE, SCR_CLAN_WAR_INSPECT_PLAYER})
        KrScreensManager::gi()->tellIfOpened(screen, "newPlayerData");
}

const MessageArea CLAN_WAR_MESSAGES([](MessageHandlers& on) {
    on.answer("KRV_CLAN_WAR_JOIN", joinedWar);
    on("KRV_CLAN_WAR_UPDATE", warChanged);
});
}
