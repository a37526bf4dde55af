#include "client/arena/KrLadderSeasonEndRewardData.h"
#include "client/chat/KrFriendshipData.h"
#include "runtime/value/Json.h"
#include "tests/client/TestGame.h"

namespace {
struct LadderRanksTest : testing::Test {
    LadderRanksTest() { data.initialize(); }
    void setRanks(SparseList<uint32_t> ranks) {
        data.rankPerLadderProgressList = std::move(ranks);
        data.createLadderProgressData();
    }
    std::vector<uint32_t> stars() const {
        return {data.totalStarsPerLadderProgressList.begin(), data.totalStarsPerLadderProgressList.end()};
    }

    TestGame game;
    KrDataManager& data = game.data;
};

TEST_F(LadderRanksTest, spanProgress) {
    EXPECT_EQ(data.getLadderRankByProgress(7), 25u);
    EXPECT_EQ(data.getLadderProgressBaseByRank(25), 1u);
    EXPECT_EQ(data.getLadderProgressMaxByRank(25), 3u);

    setRanks({0, 25, 25, 25, 24, 24, 1});
    EXPECT_EQ(data.getLadderProgressBaseByRank(24), 4u);
    EXPECT_EQ(data.getLadderProgressMaxByRank(25), 3u);
    EXPECT_EQ(data.getLadderProgressMaxByRank(1), 0u);
    EXPECT_THAT(stars(), testing::ElementsAre(0, 0, 1, 2, 2, 3, 3));
    setRanks({0, 25, 25, 25, 24, 24, 1, 1});
    EXPECT_EQ(data.getLadderProgressMaxByRank(1), 7u);
    EXPECT_THAT(stars(), testing::ElementsAre(0, 0, 1, 2, 2, 3, 3, 4));
    EXPECT_EQ(data.getLadderRankByProgress(0), 25u);
    game.profile().ladderProgress = 6;
    EXPECT_TRUE(data.showRankingListPosition());
}

TEST_F(LadderRanksTest, seasonsEndWithARewardForTheBestRank) {
    SparseList<uint32_t> ranks;
    for (uint32_t progress = 1; progress <= 50; ++progress) ranks.set(progress, 25 - (progress - 1) / 2);
    setRanks(ranks);
    data.setLadderSeasonEndRewardsData(readJson(R"([{"groupName": "top", "ladderLevelRequired": 1, "rewardGachaMachineIDs": [4, 5]},
        {"groupName": "all", "ladderLevelRequired": 25, "rewardGachaMachineIDs": []},
        {"groupName": "middle", "ladderLevelRequired": 10, "rewardGachaMachineIDs": [4]}])"));
    EXPECT_EQ(data.ladderSeasonEndRewardsData[2]->groupName, "top");
    EXPECT_EQ(data.ladderSeasonEndRewardsData[2]->totalInList, 3u);
    const std::pair<uint32_t, uint32_t> places[]{{0, 0}, {27, 0}, {31, 1}, {50, 2}, {27, 0}};
    for (const auto& [progress, place] : places) {
        game.profile().currentSeasonHighestLadderProgress = progress;
        data.updatePlayerPositionInLadderSeasonEndRewards();
        EXPECT_EQ(data.getPlayerPositionInLadderSeasonEndRewards(), place) << progress;
        EXPECT_EQ(std::ranges::count_if(data.ladderSeasonEndRewardsData, [](const auto& group) { return group->playerIsHere; }), 1);
    }

    data.setCurrentTime(1000);
    const std::pair<const char*, double> ends[]{{"", 0}, {"999", 0}, {"1500", 500}};
    for (const auto& [end, secondsLeft] : ends) {
        data.nextWeeklyReset = end;
        EXPECT_EQ(data.getSecondsLeftToLeagueEnding(), secondsLeft);
    }
}

TEST_F(LadderRanksTest, friendsHaveAccepted) {
    const auto friendship = make<KrFriendshipData>();
    friendship->playerID = 8;
    data.friendsDB.set(1, friendship);
    EXPECT_FALSE(data.isMyFriend(8));
    friendship->friendshipStatus = KrFriendshipData::STATUS_ACCEPTED;
    EXPECT_TRUE(data.isMyFriend(8));
    friendship->battleInvitation = true;
    data.friendOnline(8, false);
    EXPECT_FALSE(friendship->battleInvitation);
}
}
