/*
 * Copies the user's battle record out of the server's initial data into the online player's
 * profile, as part of the profile step. The table pairs the names in the message with the members
 * they fill.
 */
#include "client/battle/PlayerBattles.h"
#include "client/common/ServerFields.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/link/initialData/InitialDataArea.h"

namespace {
constexpr ServerField<PlayerBattles> BATTLE_FIELDS[]{
    {"currentSeasonHighestLadderProgress", &PlayerBattles::currentSeasonHighestLadderProgress},
    {"onlineWins", &PlayerBattles::onlineWins},
    {"onlineBattles", &PlayerBattles::onlineBattles},
    {"battlesVSComputer", &PlayerBattles::battlesVSComputer},
    {"winsVSComputer", &PlayerBattles::winsVSComputer},
    {"winLossStreak", &PlayerBattles::winLossStreak},
    {"totalGoldGained", &PlayerBattles::totalGoldGained},
    {"rankingListPosition", &PlayerBattles::rankingListPosition},
};

void readBattles(const Value& message) {
    PlayerBattles& battles = *KrDataManager::gi()->playersProfile[KrDataManager::ONLINE_PLAYER_ID]->battles;
    // These fields lie within playerProfile, whereas the rank is at the top of the message and the
    // ladder wins are under statistics.
    copyFields(message["playerProfile"], battles, BATTLE_FIELDS);
    battles.overallRank = message["overallRank"].toUint();
    battles.ladderWins = required(message, "statistics")["ladderWins"].toUint();
    // Last, so that the total is made from the new wins.
    battles.updateWinsTotal();
}
const InitialDataArea BATTLES(InitialDataStep::Profile, readBattles);
}
