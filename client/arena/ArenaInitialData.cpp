/*
 * Carries the arena's share of the server's initial data into the objects that KrDataManager
 * holds. The readers are plain functions that take the whole message; the InitialDataArea constant
 * below a reader ties it to a loading step, and nothing here calls one directly. They share no
 * state but the data manager, and they empty a table before filling it, so that loading again
 * leaves no old entries behind.
 */
#include "client/arena/KrPlayerRankingListData.h"
#include "client/arena/LadderRanks.h"
#include "client/arena/lobby/KrPVPWinningRewardPredictionData.h"
#include "client/arena/skills/KrPlayerSkillsManager.h"
#include "client/clans/KrClanRankingListData.h"
#include "client/common/ServerFields.h"
#include "client/common/ServerLists.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/link/initialData/InitialDataArea.h"
#include "client/texts/TextChanges.h"

namespace {
void readSeasonAndSkills(const Value& message) {
    KrDataManager& data = *KrDataManager::gi();
    const Value& general = message["general"];
    data.ladderRanks->setLadderSeasonEndRewardsData(required(general, "seasonEndRewardsData"));
    data.playerSkillsManager->parseData(general["playerSkillsDB"]);
}
const InitialDataArea SEASON_AND_SKILLS(InitialDataStep::Settings, readSeasonAndSkills);

// Fills a table that leads from a progress number to the rank it belongs to.
// createLadderProgressData() runs after the loop, so it finds the complete new table and not a
// half-filled one.
void readLadder(const Value& message) {
    KrDataManager& data = *KrDataManager::gi();
    data.ladderRanks->rankPerLadderProgressList.clear();
    for (const auto& [progress, rank] : numberedValues(required(message["general"], "rankPerLadderProgressList")))
        data.ladderRanks->rankPerLadderProgressList.set(progress, rank.toUint());
    data.ladderRanks->createLadderProgressData();
    data.ladderRanks->nextWeeklyReset = message["nextWeeklyReset"].toText();
}
const InitialDataArea LADDER(InitialDataStep::MoreSettings, readLadder);

void doGetInitialData_userStatstics(const Value& message) {
    const Value& counts = message["usersStatistics"];
    // Without counts in the message the earlier ones stay, instead of falling to zero.
    if (counts.isNothing()) return;
    KrDataManager::gi()->ladderRanks->updateUsersStatistics(counts["usersOnline"], counts["usersInBattleBySearching"].toUint(),
                                                            counts["usersInBattleByInvitation"].toUint(),
                                                            counts["usersInBattleVSComputer"].toUint(), counts["usersSearching"].toUint());
}
const InitialDataArea USER_STATISTICS(InitialDataStep::UserStatistics, doGetInitialData_userStatstics);

// Pairs a field of the server's row with the member it fills. "rank" stands here twice on purpose
// of the copy: a fresh row has the same overallRank and overallRankLast, so a place of 7 gives 7
// and 7, which is no movement. The name is absent because it has to pass through
// getCensoredString() first.
constexpr ServerField<KrPlayerRankingListData> RANKING_FIELDS[]{
    {"playerID", &KrPlayerRankingListData::playerID},
    {"online", &KrPlayerRankingListData::isOnline},
    {"ladderProgress", &KrPlayerRankingListData::ladderProgress},
    {"level", &KrPlayerRankingListData::level},
    {"clanID", &KrPlayerRankingListData::clanID},
    {"winLossStreak", &KrPlayerRankingListData::winLossStreak},
    {"rank", &KrPlayerRankingListData::overallRank},
    {"rank", &KrPlayerRankingListData::overallRankLast},
    {"onlineBattles", &KrPlayerRankingListData::onlineBattles},
    {"onlineWins", &KrPlayerRankingListData::onlineWins},
    {"geo", &KrPlayerRankingListData::geo},
    {"rankedValue", &KrPlayerRankingListData::arenaPoints},
};

void doGetInitialData_rankingLists(const Value& message) {
    KrDataManager& data = *KrDataManager::gi();
    data.ladderRanks->rankingList_allTime.clear();
    for (const Value& row : message["topRankings"].items()) {
        const auto player = make<KrPlayerRankingListData>();
        copyFields(row, *player, RANKING_FIELDS);
        player->playerName = TextChanges::getCensoredString(row["name"].toText());
        // The key is the player's id, not the place in the list; the place is kept in overallRank.
        data.ladderRanks->rankingList_allTime.set(player->playerID, player);
    }
    // The clans' list is just emptied here; no clan rows are taken from this message.
    data.ladderRanks->clansRankingList.clear();
}
const InitialDataArea RANKING_LISTS(InitialDataStep::RankingLists, doGetInitialData_rankingLists);

void readPrediction(const Value& message) {
    KrDataManager::gi()->pvpWinningRewardPredictionData->updateData(message["pvpWinningRewardPrediction"]);
}
const InitialDataArea PREDICTION(InitialDataStep::Features, readPrediction);

void readSkillLevels(const Value& message) {
    KrPlayerProfile& profile = *KrDataManager::gi()->playersProfile[KrDataManager::ONLINE_PLAYER_ID];
    // Emptied first, so that a skill which the message leaves out does not keep its old level.
    profile.skills.clear();
    for (const auto& [skillID, level] : numberedValues(message["skillsData"])) profile.skills.set(skillID, level.toUint());
}
const InitialDataArea SKILL_LEVELS(InitialDataStep::Features, readSkillLevels);
}
