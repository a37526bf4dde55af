/*
 * Checks how ladder progress turns into ranks, stars and season rewards, and how friends are
 * looked up. The tests write tables and profile values straight into the client's data and then
 * call the methods that derive the rest. Derived lists and positions are brought up to date by
 * calls of their own, so the order of writing and calling matters.
 */
#include "client/arena/LadderRanks.h"
#include "client/arena/season/KrLadderSeasonEndRewardData.h"
#include "client/battle/PlayerBattles.h"
#include "client/chat/KrFriendshipData.h"
#include "runtime/value/Json.h"
#include "tests/client/TestGame.h"

namespace {
struct LadderRanksTest : testing::Test {
    LadderRanksTest() { data.initialize(); }
    void setRanks(SparseList<uint32_t> ranks) {
        data.ladderRanks->rankPerLadderProgressList = std::move(ranks);
        // The stars are derived from the table of ranks, so this has to follow the assignment
        // above.
        data.ladderRanks->createLadderProgressData();
    }
    std::vector<uint32_t> stars() const {
        return {data.ladderRanks->totalStarsPerLadderProgressList.begin(), data.ladderRanks->totalStarsPerLadderProgressList.end()};
    }

    TestGame game;
    KrDataManager& data = game.data;
};

TEST_F(LadderRanksTest, spanProgress) {
    // No table has been set yet, so these are the values that hold after initialize alone.
    EXPECT_EQ(data.ladderRanks->getLadderRankByProgress(7), 25u);
    EXPECT_EQ(data.ladderRanks->getLadderProgressBaseByRank(25), 1u);
    EXPECT_EQ(data.ladderRanks->getLadderProgressMaxByRank(25), 3u);

    // The index is the progress: 1 to 3 are rank 25, 4 and 5 are rank 24, and 6 is rank 1. A star
    // is gained with each further step inside a rank but not on entering one, hence 2 stars at
    // both 3 and 4. A rank 1 of one step has the maximum 0, while with a second step it is 7.
    setRanks({0, 25, 25, 25, 24, 24, 1});
    EXPECT_EQ(data.ladderRanks->getLadderProgressBaseByRank(24), 4u);
    EXPECT_EQ(data.ladderRanks->getLadderProgressMaxByRank(25), 3u);
    EXPECT_EQ(data.ladderRanks->getLadderProgressMaxByRank(1), 0u);
    EXPECT_THAT(stars(), testing::ElementsAre(0, 0, 1, 2, 2, 3, 3));
    setRanks({0, 25, 25, 25, 24, 24, 1, 1});
    EXPECT_EQ(data.ladderRanks->getLadderProgressMaxByRank(1), 7u);
    EXPECT_THAT(stars(), testing::ElementsAre(0, 0, 1, 2, 2, 3, 3, 4));
    // Progress 0 counts as rank 25, although the table holds 0 there.
    EXPECT_EQ(data.ladderRanks->getLadderRankByProgress(0), 25u);
    game.profile().ladderProgress = 6;
    EXPECT_TRUE(data.ladderRanks->showRankingListPosition());
}

TEST_F(LadderRanksTest, seasonsEndWithARewardForTheBestRank) {
    SparseList<uint32_t> ranks;
    // Two steps make a rank: progress 1 and 2 give 25, 27 gives 12, 31 gives 10, and 50 gives 1.
    for (uint32_t progress = 1; progress <= 50; ++progress) ranks.set(progress, 25 - (progress - 1) / 2);
    setRanks(ranks);
    data.ladderRanks->setLadderSeasonEndRewardsData(
        readJson(R"([{"groupName": "top", "ladderLevelRequired": 1, "rewardGachaMachineIDs": [4, 5]},
        {"groupName": "all", "ladderLevelRequired": 25, "rewardGachaMachineIDs": []},
        {"groupName": "middle", "ladderLevelRequired": 10, "rewardGachaMachineIDs": [4]}])"));
    // The groups are sorted from the easiest to the hardest, so "top" moves from first to last.
    EXPECT_EQ(data.ladderRanks->ladderSeasonEndRewardsData[2]->groupName, "top");
    EXPECT_EQ(data.ladderRanks->ladderSeasonEndRewardsData[2]->totalInList, 3u);
    // Progress 27 is rank 12 and misses the middle group, which 31 just reaches. Going back from
    // 50 to 27 shows that the mark leaves the old group.
    const std::pair<uint32_t, uint32_t> places[]{{0, 0}, {27, 0}, {31, 1}, {50, 2}, {27, 0}};
    for (const auto& [progress, place] : places) {
        game.profile().battles->currentSeasonHighestLadderProgress = progress;
        data.ladderRanks->updatePlayerPositionInLadderSeasonEndRewards();
        EXPECT_EQ(data.ladderRanks->getPlayerPositionInLadderSeasonEndRewards(), place) << progress;
        EXPECT_EQ(
            std::ranges::count_if(data.ladderRanks->ladderSeasonEndRewardsData, [](const auto& group) { return group->playerIsHere; }), 1);
    }
    // The season's best is still 27 from the loop, so the higher current progress has to decide.
    game.profile().ladderProgress = 31;
    data.ladderRanks->updatePlayerPositionInLadderSeasonEndRewards();
    EXPECT_EQ(data.ladderRanks->getPlayerPositionInLadderSeasonEndRewards(), 1u) << "who hasn't fought in the season yet";

    data.setCurrentTime(1000);
    // An end that is missing or past gives 0 and not a negative number.
    const std::pair<const char*, double> ends[]{{"", 0}, {"999", 0}, {"1500", 500}};
    for (const auto& [end, secondsLeft] : ends) {
        data.ladderRanks->nextWeeklyReset = end;
        EXPECT_EQ(data.ladderRanks->getSecondsLeftToLeagueEnding(), secondsLeft);
    }
}

TEST_F(LadderRanksTest, friendsHaveAccepted) {
    const auto friendship = make<KrFriendshipData>();
    friendship->playerID = 8;
    // The key 1 differs from the playerID 8, so a friend has to be found by the entry's content.
    data.ladderRanks->friendsDB.set(1, friendship);
    EXPECT_FALSE(data.ladderRanks->isMyFriend(8));
    friendship->friendshipStatus = KrFriendshipData::STATUS_ACCEPTED;
    EXPECT_TRUE(data.ladderRanks->isMyFriend(8));
    friendship->battleInvitation = true;
    data.ladderRanks->friendOnline(8, false);
    EXPECT_FALSE(friendship->battleInvitation);
}
}
