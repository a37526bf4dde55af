/*
 * Checks how raid data from the server is turned into enemy counts, mission state, rewards and a
 * leaderboard. The tests change single fields of one sample raid and pass it to updateRaidData,
 * which applies it at once or holds it back until updateRaidPendingData. Time until the next
 * mission and the refresh of the leaderboard depend on the clock.
 */
#include "client/clans/raid/KrRaidData.h"

#include "client/quests/KrQuestsManager.h"
#include "runtime/value/Json.h"
#include "tests/client/game/TestProfile.h"

using testing::ElementsAre;

namespace {
struct KrRaidDataTest : PlayerProfileTest {
    KrRaidDataTest() { game.data.generalSettings.set("raidEnabled", 1); }
    // Each change replaces a whole top-level field of the sample, so nested values must be given
    // complete.
    static Value raid(std::initializer_list<std::pair<std::string_view, Value>> changes = {}) {
        Value raid = readJson(R"({"currentLevelHighestScore": 0, "currentLevel": 2, "missionStatus": "x", "raidDay": 4, "mapLayout":
            {"themeID": 5, "layout": {"layout": "JP_3_8_9|SB1_4|TK_2|B1_7_11|J1_5"}}, "enemies": {"JP": [{"itemID": 1, "slotName": "torso"}],
            "TK": [{"itemID": 2, "slotName": "torso"}], "BS": [[{"itemID": 3, "slotName": "torso"}], [{"itemID": 4, "slotName": "torso"}]]}})");
        for (const auto& [name, value] : changes) raid.set(name, value);
        return raid;
    }
    static Value row(uint32_t playerID, uint32_t rank) { return Value::object({{"playerID", playerID}, {"rank", rank}}); }
    KrRaidData data;
};
}

TEST_F(KrRaidDataTest, countsEnemiesByTheirGroups) {
    data.updateRaidData(raid());
    // Each number after a group's name is one enemy: JP_3_8_9 gives 3, TK_2 gives 1 and B1_7_11
    // gives 2. SB1_4 and J1_5 are left out.
    EXPECT_THAT(data.previewEnemiesCount, ElementsAre(3, 1, 2)) << "neither a structure nor other jeeps count";
    std::vector<uint32_t> torsos;
    for (const auto& mech : data.previewMechStructures) torsos.push_back(mech->torso);
    EXPECT_THAT(torsos, ElementsAre(1, 2, 3, 4));
    EXPECT_EQ(data.mechsPerPlayer, 1u);
    EXPECT_EQ(data.raidDaysLeft(), 2u);
}

TEST_F(KrRaidDataTest, promisesNoMissionForTheDayOfRest) {
    constexpr int32_t SECONDS_OF_A_DAY = 86'400;
    game.data.questsManager = make<KrQuestsManager>();
    const int32_t restOfDay = game.data.questsManager->dailyQuestsSecLeft();
    data.updateRaidData(raid());
    EXPECT_EQ(data.secondsToNextMission(), restOfDay);
    // Day 5 is followed by the day of rest, so a full day is added to what remains of today.
    data.updateRaidData(raid({{"raidDay", 5}}));
    EXPECT_EQ(data.secondsToNextMission(), restOfDay + SECONDS_OF_A_DAY);
}

TEST_F(KrRaidDataTest, takesWhatAMissionBringsWhenItsMapIsLeft) {
    data.updateRaidData(raid());
    data.missionBegins();
    EXPECT_TRUE(data.isRaidInProgress());
    constexpr bool APPLY_NOW = false;
    // The new status would end the mission, but it is only kept for later, so the raid stays in
    // progress until the pending data is applied.
    data.updateRaidData(raid({{"raidDay", 5}, {"missionStatus", "v"}}), APPLY_NOW);
    EXPECT_TRUE(data.isRaidInProgress());
    data.updateRaidPendingData();
    EXPECT_FALSE(data.isRaidInProgress());
    data.missionBegins();
    EXPECT_EQ(data.missionStatus, "r");
    data.missionGivenUp(); // the server has refused it
    EXPECT_FALSE(data.isRaidInProgress());
}

TEST_F(KrRaidDataTest, offersOnlyCurrenciesForTheLastRaid) {
    // Experience and boxes alone don't count as a reward to collect, while tokens do.
    data.updateRaidData(raid({{"lastRaidReward", readJson(R"({"xp": 50, "boxes": [1]})")}}));
    EXPECT_FALSE(data.hasPendingReward());
    data.updateRaidData(raid({{"lastRaidReward", readJson(R"({"tokens": 5})")}}));
    EXPECT_TRUE(data.hasPendingReward());
    game.data.generalSettings.set("raidEnabled", 0);
    EXPECT_FALSE(data.hasPendingReward());
    game.data.generalSettings.set("raidEnabled", 1);
    data.forgetPlayer();
    EXPECT_FALSE(data.hasPendingReward()) << "it was another player's";
}

TEST_F(KrRaidDataTest, comparesPlacesWithThoseSeenLast) {
    Loop& loop = Loop::current();
    const auto download = [&](const Value& rows) {
        // A reset soon after the last download keeps the leaderboard, as the check further down
        // shows, so the loop first moves on far enough for it to be dropped.
        loop.advance(11'000);
        data.resetCurrentWeekLeaderboardData();
        EXPECT_FALSE(data.currentWeekLeaderboard);
        data.setLeaderboardData(rows);
    };
    download(Value::list({row(1, 5), row(2, 6), row(3, 7)}));
    // There are no earlier places to compare with, so nobody has moved yet.
    EXPECT_EQ(data.currentWeekLeaderboard->at(0).progression, 0);
    data.resetCurrentWeekLeaderboardData();
    EXPECT_TRUE(data.currentWeekLeaderboard) << "it was asked for a moment ago";
    download(Value::list({row(3, 5), row(2, 6), row(1, 7)}));
    std::vector<int32_t> progressions;
    for (const auto& player : *data.currentWeekLeaderboard) progressions.push_back(player.progression);
    // Player 3 climbs two places, from 7 to 5, and gets 1; player 1 falls two and gets -1. Only
    // the direction is kept, not the distance.
    EXPECT_THAT(progressions, ElementsAre(1, 0, -1));
}
