/*
 * Hands the war's part of the initial data to the clan wars manager: the current war, the last one
 * and the reward still to be collected.
 */
#include "client/clans/war/KrClanWarsManager.h"
#include "client/game/KrDataManager.h"
#include "client/link/initialData/InitialDataArea.h"

namespace {
void readClanWar(const Value& message) {
    KrClanWarsManager& wars = *KrDataManager::gi()->clanWarsM;
    wars.setClanWarData(message["clanWarData"], message["lastClanWarData"]);
    wars.setPendingReward(message["clanWarRewardToCollect"]);
}
const InitialDataArea CLAN_WAR(InitialDataStep::Features, readClanWar);
}
