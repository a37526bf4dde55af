/*
 * Fills the online player's PlayerClan from the initial data: one reader takes the state of the
 * clan at the Profile step, the other the requests to join at the ClanRequests step. Both go
 * through playersProfile without a check, so that profile and its clan must exist before.
 */
#include "client/clans/KrClanMemberData.h"
#include "client/clans/PlayerClan.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/link/initialData/InitialDataArea.h"

namespace {
void readClan(const Value& message) {
    PlayerClan& clan = *KrDataManager::gi()->playersProfile[KrDataManager::ONLINE_PLAYER_ID]->clan;
    clan.clan_tryingToJoinClanID = message["requestedToJoinClanID"].toUint();
    clan.clan_bossBattlesDone.set(message["clanBossBattlesToday"].toUint());
    clan.clan_bossCoinsToCollect = message["clanCoinsAvailableToCollect"].toUint();
    clan.initClanBossData(message["clanBossData"], message["clanBossPreviewData"]);
    // Without myClanData, what the clan already holds stays as it is.
    if (!message["myClanData"].isNothing()) clan.updateClanData(message["myClanData"]);
}
const InitialDataArea CLAN(InitialDataStep::Profile, readClan);

void doGetInitialData_clanRequests(const Value& message) {
    auto& players = KrDataManager::gi()->playersProfile[KrDataManager::ONLINE_PLAYER_ID]->clan->clan_playersRequestedToJoin;
    // Emptied first, since the entries are appended and a second message would otherwise double
    // them.
    players.clear();
    for (const Value& entry : message["clanPlayerRequests"].items()) players.emplace_back(make<KrClanMemberData>())->SetData(entry);
}
const InitialDataArea CLAN_REQUESTS(InitialDataStep::ClanRequests, doGetInitialData_clanRequests);
}
