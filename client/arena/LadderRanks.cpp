/*
 * Answers questions about the ladder from tables held in memory. The rank for each progress is the
 * source: once it is filled, createLadderProgressData must run to derive where each rank begins
 * and ends and how many stars lead there. The season's end serves both the countdown and the mark
 * that its results were told. Reward groups are sorted when they arrive, and the player's place
 * among them is marked afterwards. The rest keeps counts of users and looks up friends and clan
 * members.
 */
#include "client/arena/LadderRanks.h"

#include "client/arena/KrPlayerRankingListData.h"
#include "client/arena/season/KrLadderSeasonEndRewardData.h"
#include "client/battle/PlayerBattles.h"
#include "client/chat/KrFriendshipData.h"
#include "client/clans/KrClanMemberData.h"
#include "client/clans/KrClanRankingListData.h"
#include "client/clans/PlayerClan.h"
#include "client/common/ServerLists.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/game/LocalStores.h"
#include "runtime/value/Numbers.h"

namespace {
constexpr uint32_t LOWEST_RANK = 25;
// Indexed by rank, with a filler at 0 as there is no such rank: rank 1 gives 62, rank 25 gives 1.
constexpr std::array<uint32_t, 26> RANK_ICONS{0, 62, 61, 60, 59, 57, 56, 42, 41, 40, 35, 34, 33, 26, 25, 24, 13, 9, 8, 7, 6, 5, 4, 3, 2, 1};

constexpr std::string_view TOLD_UNTIL = "lastSeasonToldUntil"; // the end of the one that has begun since

// Of the lowest rank, while there is no table.
constexpr uint32_t FIRST_PROGRESS = 1, LAST_PROGRESS = 3;

uint32_t progressOf(const std::map<uint32_t, uint32_t>& progressByRank, uint32_t rank, uint32_t withoutTable) {
    // With no table the caller's fallback holds; with a table, a rank missing from it gives 0.
    if (progressByRank.empty()) return withoutTable;
    const auto found = progressByRank.find(rank);
    return found != progressByRank.end() ? found->second : 0;
}
}

LadderRanks::LadderRanks() = default;
LadderRanks::~LadderRanks() = default;

// The rank table and what is derived from it stay, and so do the reward groups.
void LadderRanks::forgetPlayer() {
    rankingList_allTime = rankingList_weekly = rankingList_online = {};
    clansAroundMyLadderProgress = {};
    friendsDB = {};
    nextWeeklyReset.clear();
}

// Ranks.

void LadderRanks::createLadderProgressData() {
    // Emptied first, so that it can run again with a changed table; emplace below would otherwise
    // keep the old beginnings.
    ladderProgressBasePerRank.clear();
    ladderProgressMaxByRank.clear();
    totalStarsPerLadderProgressList.clear();
    uint32_t stars = 0;
    // With the ranks 25, 25, 25, 24, 24 for progress 1 to 5, rank 25 begins at 1 and ends at 3,
    // rank 24 begins at 4 and ends at 5, and the star totals are 0, 1, 2, 2, 3.
    for (uint32_t progress = 1; progress < rankPerLadderProgressList.size(); ++progress) {
        const uint32_t rank = rankPerLadderProgressList[progress];
        // emplace succeeds only for a rank not yet seen, which makes this progress the rank's
        // first.
        const bool isFirst = ladderProgressBasePerRank.emplace(rank, progress).second;
        if (!isFirst) { // the first of a rank has no star
            ++stars;
            const uint32_t nextRank = rankPerLadderProgressList[progress + 1]; // 0 behind the last one
            // A smaller number is a better rank, so this progress is the last of its rank. A rank
            // with a single progress never gets here and has no entry.
            if (nextRank < rank) ladderProgressMaxByRank[rank] = progress;
        }
        totalStarsPerLadderProgressList.set(progress, stars);
    }
}

uint32_t LadderRanks::getLadderRankByProgress(uint32_t progress) const {
    // Progress 0 counts as the lowest rank, as does any progress while there is no table.
    return rankPerLadderProgressList.isEmpty() || progress == 0 ? LOWEST_RANK : rankPerLadderProgressList[progress];
}

uint32_t LadderRanks::getLadderProgressBaseByRank(uint32_t rank) const {
    return progressOf(ladderProgressBasePerRank, rank, FIRST_PROGRESS);
}

uint32_t LadderRanks::getLadderProgressMaxByRank(uint32_t rank) const { return progressOf(ladderProgressMaxByRank, rank, LAST_PROGRESS); }

LadderRanks::Stars LadderRanks::starsWithinRank(uint32_t progress) const {
    const uint32_t rank = getLadderRankByProgress(progress), first = getLadderProgressBaseByRank(rank);
    // A rank with a single progress has no maximum and would give 0; raised to its first progress,
    // it has no stars instead of an underflow.
    const uint32_t last = std::max(getLadderProgressMaxByRank(rank), first);
    // For a rank from 1 to 3, progress 2 gives two stars in total, one of them full.
    return {.total = last - first, .full = std::clamp(progress, first, last) - first};
}

uint32_t LadderRanks::getLowestLadderRank() const { return getLadderRankByProgress(FIRST_PROGRESS); }

bool LadderRanks::showRankingListPosition() const {
    // Only rank 1 has a position to show, and not while a replay runs.
    return dataM->gameType != KrDataManager::GAME_TYPE_REPLAY && getLadderRankByProgress(uint32_t(dataM->myProfile()->ladderProgress)) == 1;
}

// Ranks outside 1 to 25 get the icon of rank 25.
uint32_t LadderRanks::getLadderRankIconNumber(uint32_t rank) { return rank > 0 && rank < RANK_ICONS.size() ? RANK_ICONS.at(rank) : 1; }
std::string LadderRanks::rankPicture(uint32_t rank) { return "Grp_rank" + std::to_string(getLadderRankIconNumber(rank)); }

// Seasons.

double LadderRanks::getSecondsLeftToLeagueEnding() const {
    // A time that can't be read counts as 0 and a past one never gives a negative result. With the
    // end at 1000, the answer is 60 at 940 and 0 at 1005.
    return std::max(std::trunc(parseNumber(nextWeeklyReset).value_or(0)) - dataM->currentTime(), 0.0);
}

// The mark is the season's end itself, so it lapses without being cleared as soon as a new end
// arrives.
void LadderRanks::lastSeasonTold() { dataM->localStores->setUnseen(TOLD_UNTIL, nextWeeklyReset); }

bool LadderRanks::isLastSeasonTold() const {
    // While the end is unknown, nothing counts as told.
    return !nextWeeklyReset.empty() && dataM->localStores->unseen(TOLD_UNTIL).toText() == nextWeeklyReset;
}

void LadderRanks::setLadderSeasonEndRewardsData(const Value& groups) {
    ladderSeasonEndRewardsData.clear();
    for (const Value& group : groups.items()) {
        const auto reward = make<KrLadderSeasonEndRewardData>();
        // The ID is the place in which the group arrived; the sorting below changes positions but
        // not IDs.
        reward->ID = uint32_t(ladderSeasonEndRewardsData.size());
        reward->totalInList = uint32_t(groups.items().size());
        reward->groupName = group["groupName"].toText();
        reward->ladderLevelRequired = group["ladderLevelRequired"].toUint();
        for (const Value& id : group["rewardGachaMachineIDs"].items()) reward->rewardGachaMachineIDs.push_back(id.toInt());
        ladderSeasonEndRewardsData.push_back(reward);
    }
    // The highest rank number, thus the easiest group, comes first.
    // updatePlayerPositionInLadderSeasonEndRewards depends on this order.
    std::ranges::stable_sort(ladderSeasonEndRewardsData, std::greater(), [](const auto& reward) { return reward->ladderLevelRequired; });
}

void LadderRanks::updatePlayerPositionInLadderSeasonEndRewards() {
    const auto profile = dataM->myProfile();
    uint32_t& highest = profile->battles->currentSeasonHighestLadderProgress;
    // A negative progress is raised to 0 before the conversion, which would turn it into a huge
    // number. The result is written back into the profile through the reference.
    highest = std::max({highest, uint32_t(std::max(profile->ladderProgress, 0)), FIRST_PROGRESS}); // also before the season's first battle
    const uint32_t rank = getLadderRankByProgress(highest);
    const auto& groups = ladderSeasonEndRewardsData;
    size_t place = 0;
    // Moves on until the rank meets this group's requirement but not the next one's. With groups
    // for 25, 20 and 15, rank 22 stays at the first, while 20 and 18 stop at the second.
    while (place + 1 < groups.size() && (rank > groups[place]->ladderLevelRequired || rank <= groups[place + 1]->ladderLevelRequired))
        ++place;
    for (size_t i = 0; i < groups.size(); ++i) groups[i]->playerIsHere = i == place;
}

// Gives 0 both for the first group and when none is marked, so the marking has to be done
// beforehand.
uint32_t LadderRanks::getPlayerPositionInLadderSeasonEndRewards() const {
    const auto group = std::ranges::find_if(ladderSeasonEndRewardsData, [](const auto& reward) { return reward->playerIsHere; });
    return group != ladderSeasonEndRewardsData.end() ? uint32_t(group - ladderSeasonEndRewardsData.begin()) : 0;
}

// Others.

void LadderRanks::updateUsersStatistics(const Value& online, uint32_t inLadder, uint32_t inInvitations, uint32_t vsComputer,
                                        uint32_t searching) {
    // Emptied because emplace would keep the old count of a level that is already there.
    usersOnline.clear();
    for (const auto& [level, players] : numberedValues(online)) usersOnline.emplace(level, players.toUint());
    usersInBattle_ladder = inLadder;
    usersInBattle_invitation = inInvitations;
    usersInBattle_computer = vsComputer;
    usersSearching = searching;
}

bool LadderRanks::isMyFriend(uint32_t playerID) const {
    // The table is keyed by friendship, not by player, so it has to be gone through. A request
    // that isn't accepted yet doesn't make a friend.
    return std::ranges::any_of(friendsDB, [playerID](const auto& entry) {
        return entry.second->playerID == playerID && entry.second->friendshipStatus == KrFriendshipData::STATUS_ACCEPTED;
    });
}

void LadderRanks::friendOnline(uint32_t playerID, bool online) {
    for (const auto& [id, friendship] : friendsDB) {
        if (friendship->playerID != playerID) continue;
        friendship->isOnline = online;
        // An invitation to battle can't outlast the friend's presence; coming online leaves it as
        // it is.
        if (!online) friendship->battleInvitation = false;
        return;
    }
}

bool LadderRanks::isMyClanMember(uint32_t playerID) const {
    const auto profile = dataM->myProfile();
    return profile->clan->isInClan() && profile->clan->getClanMemberByPlayerID(playerID);
}
