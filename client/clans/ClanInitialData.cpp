#include "client/clans/KrClanMemberData.h"
#include "client/clans/PlayerClan.h"
#include "client/clans/raid/KrRaidData.h"
#include "client/clans/war/KrClanWarsManager.h"
#include "client/common/ServerFields.h"
#include "client/common/ServerLists.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/link/initialData/InitialDataArea.h"
#include "client/tutorial/KrTutorialManager.h"

namespace {
void readClan(const Value& message) {
    PlayerClan& clan = *KrDataManager::gi()->playersProfile[KrDataManager::ONLINE_PLAYER_ID]->clan;
    clan.clan_tryingToJoinClanID = message["requestedToJoinClanID"].toUint();
    clan.clan_bossBattlesDoneToday = message["clanBossBattlesToday"].toUint();
    clan.clan_bossCoinsToCollect = message["clanCoinsAvailableToCollect"].toUint();
    clan.initClanBossData(message["clanBossData"], message["clanBossPreviewData"]);
    if (!message["myClanData"].isNothing()) clan.updateClanData(message["myClanData"]);
}
const InitialDataArea CLAN(InitialDataStep::Profile, readClan);

void readRaid(const Value& message) {
    KrDataManager& data = *KrDataManager::gi();
    data.raidData->reset();
    const bool needsRaid = isOne(data.getGeneralSetting("raidEnabled", 0)) && !KrTutorialManager::gi()->isTutorialActive();
    data.raidData->updateRaidData(needsRaid ? required(message, "raidData") : message["raidData"]);
}
const InitialDataArea RAID(InitialDataStep::Profile, readRaid);

void doGetInitialData_clanRequests(const Value& message) {
    auto& players = KrDataManager::gi()->playersProfile[KrDataManager::ONLINE_PLAYER_ID]->clan->clan_playersRequestedToJoin;
    players.clear();
    for (const Value& entry : message["clanPlayerRequests"].items()) players.emplace_back(make<KrClanMemberData>())->SetData(entry);
}
const InitialDataArea CLAN_REQUESTS(InitialDataStep::ClanRequests, doGetInitialData_clanRequests);

void readClanWar(const Value& message) {
    KrClanWarsManager& wars = *KrDataManager::gi()->clanWarsM;
    wars.setClanWarData(message["clanWarData"], message["lastClanWarData"]);
    wars.setPendingReward(message["clanWarRewardToCollect"]);
}
const InitialDataArea CLAN_WAR(InitialDataStep::Features, readClanWar);
}
