/*
 * Checks how a clan's flag is read from text and how the winners of past weeks are turned into
 * medals for players and clans.
 */
#include "client/clans/ClanMarks.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace {
using testing::ElementsAre;

TEST(ClanMarks, aFlagHasFiveParts) {
    EXPECT_THAT(ClanMarks::getClanFlagData("27_11_1_2_18"), testing::Optional(ElementsAre(27, 11, 1, 2, 18)));
    // Too few or too many parts, empty ones, zero, a negative number and letters are all refused.
    for (const char* text : {"", "1_2_3_4", "1_2_3_4_5_6", "1_0_3_4_5", "1_2__4_5", "1_2_3_4_", "1_2_3_4_-5", "a_2_3_4_5"})
        EXPECT_FALSE(ClanMarks::getClanFlagData(text)) << text;
}

TEST(ClanMarks, pastWeeksGiveMedals) {
    ClanMarks marks;
    marks.createWeeklyWinnersData(Value::list({
        Value::object({{"topList", "7,8"}, {"topClans", "1,2,3"}}), // there were no clans yet
        Value::object({{"topList", "8,,7,9"},
                       {"clanRank1PlayerIDs", "7,8"},
                       {"clanRank2PlayerIDs", "9"},
                       {"clanRank3PlayerIDs", ""},
                       {"topClans", "5,4,3,2"}}),
    }));
    // The index is the place, and 0 stays unused. Player 7 was first, then third behind an empty
    // entry that still takes up second place: 0, 1, 0, 1. Fourth place gives nothing.
    EXPECT_THAT(marks.weeklySoloWinners[7].places, ElementsAre(0, 1, 0, 1));
    EXPECT_THAT(marks.weeklySoloWinners[8].places, ElementsAre(0, 1, 1, 0));
    EXPECT_FALSE(marks.weeklySoloWinners.contains(9));
    EXPECT_THAT(marks.weeklyClanWinners[8].places, ElementsAre(0, 1, 0, 0));
    EXPECT_THAT(marks.weeklyClanWinners[9].places, ElementsAre(0, 0, 1, 0));
    EXPECT_EQ(marks.weeklyTopClans.size(), 3u);
    EXPECT_THAT(marks.weeklyTopClans[3].places, ElementsAre(0, 0, 0, 1));
    marks.createWeeklyWinnersData({});
    EXPECT_TRUE(marks.weeklySoloWinners.empty());
}
}
