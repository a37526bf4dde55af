#pragma once

#include "client/common/ManagerArea.h"
#include "client/common/RecordTable.h"
#include "client/common/SparseList.h"
#include "runtime/value/Value.h"

class KrClanRankingListData;
class KrFriendshipData;
class KrLadderSeasonEndRewardData;
class KrPlayerRankingListData;

/// The ladder: ranks from 25 up to 1, seasons, ranking lists, and who is online.
class LadderRanks final : public ManagerArea {
public:
    LadderRanks();
    ~LadderRanks() override;
    void forgetPlayer() override;

    SparseList<uint32_t> rankPerLadderProgressList; ///< ranks by progress, from 1; empty before the first login
    std::map<uint32_t, uint32_t> ladderProgressBasePerRank, ladderProgressMaxByRank;
    SparseList<uint32_t> totalStarsPerLadderProgressList;
    void createLadderProgressData(); ///< the three from the first
    uint32_t getLadderRankByProgress(uint32_t progress) const;
    uint32_t getLadderProgressBaseByRank(uint32_t rank) const;
    uint32_t getLadderProgressMaxByRank(uint32_t rank) const;
    struct Stars {
        uint32_t total, full;
    };
    Stars starsWithinRank(uint32_t progress) const; ///< of the rank that it has reached
    uint32_t getLowestLadderRank() const;
    bool showRankingListPosition() const;
    static uint32_t getLadderRankIconNumber(uint32_t rank);
    uint32_t rankIconOf(uint32_t ladderProgress) const { return getLadderRankIconNumber(getLadderRankByProgress(ladderProgress)); }
    static std::string rankPicture(uint32_t rank); ///< in the library "general"

    std::string nextWeeklyReset; ///< when the season ends, in the server's seconds; "" when unknown
    double getSecondsLeftToLeagueEnding() const;
    void lastSeasonTold(); ///< the player has seen what it has brought, and needn't again, also after a restart
    bool isLastSeasonTold() const;
    std::vector<Ref<KrLadderSeasonEndRewardData>> ladderSeasonEndRewardsData;
    void setLadderSeasonEndRewardsData(const Value& groups);
    void updatePlayerPositionInLadderSeasonEndRewards();
    uint32_t getPlayerPositionInLadderSeasonEndRewards() const;

    // By player or clan id.
    using Players = RecordTable<KrPlayerRankingListData, uint32_t>;
    using Clans = RecordTable<KrClanRankingListData, uint32_t>;
    Players rankingList_allTime, rankingList_weekly, rankingList_online;
    Clans clansRankingList, clansAroundMyLadderProgress;

    std::map<uint32_t, uint32_t> usersOnline; ///< players by level
    uint32_t usersInBattle_ladder = 0, usersInBattle_invitation = 0, usersInBattle_computer = 0, usersSearching = 0;
    void updateUsersStatistics(const Value& usersOnline, uint32_t inLadder, uint32_t inInvitations, uint32_t vsComputer,
                               uint32_t searching);

    RecordTable<KrFriendshipData, uint32_t> friendsDB; ///< by friendship
    bool isMyFriend(uint32_t playerID) const;
    void friendOnline(uint32_t playerID, bool online);
    bool isMyClanMember(uint32_t playerID) const;
};
