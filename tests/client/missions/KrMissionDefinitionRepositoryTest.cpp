/*
 * Checks how the repository reads the server's mission table and what it answers for gaps in it.
 * The JSON is keyed by story and then campaign, and holds a list with one entry for each mode, so
 * (3, 12, 1) is the second entry below. Callers get neutral values for what is unknown: no object
 * for rewards and fragments, 0 for costs, and 1 for the multiplier.
 */
#include "client/missions/KrMissionDefinitionRepository.h"
#include "client/rewards/KrRewardData.h"
#include "client/rewards/KrRewardRange.h"
#include "runtime/value/Json.h"

#include <gtest/gtest.h>

TEST(KrMissionDefinitionRepository, answersAlsoForWhatTheServerLeavesOut) {
    const KrMissionDefinitionRepository missions(readJson(R"({"3": {"12": [
        {"max": {"gold": 500, "boxFragments": {"2": 0, "5": 3}}, "battleCreditsCost": 2.5, "enemyPowerRating": 40,
         "firstClearRewardTokens": 5, "difficultyMultipliers": 1.5, "clanBossTickets": 2},
        {"min": {"gold": 7}, "difficultyMultipliers": 0}]}, "9": {"1": [{"battleCreditsCost": 1}]}})"));

    // The first entry has no "min", yet a range comes back whose lower end is 0.
    EXPECT_EQ(missions.getMissionRewards(3, 12, 0)->min->gold, 0);
    EXPECT_EQ(missions.getMissionRewards(3, 12, 0)->max->gold, 500);
    // A cost of 2.5 is cut to 2.
    EXPECT_EQ(missions.getMissionBattleCreditsCost(3, 12, 0, 1), 2u);
    EXPECT_EQ(missions.getMissionEnemyPowerRating(3, 12, 0), 40u);
    EXPECT_EQ(missions.getMissionFirstClearRewardTokens(3, 12, 0), 5u);
    EXPECT_EQ(missions.getMissionDifficultyMultiplier(3, 12, 0, 1), 1.5);
    EXPECT_EQ(missions.getMissionClanBossTickets(3, 12, 0), 2);
    // Machine 2 is listed with an amount of 0 and is passed over, which leaves machine 5 with 3.
    EXPECT_EQ(missions.getMissionBoxFragmentsData(3, 12, 0)->gachaMachineID, 5);
    EXPECT_EQ(missions.getMissionBoxFragmentsData(3, 12, 0)->amount, 3u);

    EXPECT_EQ(missions.getMissionRewards(3, 12, 1)->min->gold, 7);
    EXPECT_FALSE(missions.getMissionBoxFragmentsData(3, 12, 1));
    struct {
        uint32_t story, campaign, mode;
    } const unknown[] = {{3, 12, 2}, {3, 13, 0}, {0, 12, 0}, {9, 1, 0}};
    for (const auto& [story, campaign, mode] : unknown) {
        EXPECT_FALSE(missions.getMissionRewards(story, campaign, mode));
        EXPECT_EQ(missions.getMissionBattleCreditsCost(story, campaign, mode, 1), 0u);
        EXPECT_FALSE(missions.getMissionBoxFragmentsData(story, campaign, mode));
    }
    // Others divide by it.
    EXPECT_EQ(missions.getMissionDifficultyMultiplier(3, 12, 1, 1), 1);
    EXPECT_EQ(KrMissionDefinitionRepository().getMissionDifficultyMultiplier(3, 12, 0, 1), 1);
}
