/*
 * Checks how a layout text becomes a grid, and how its squares convert between number, row and
 * column, and point.
 */
#include "client/missions/rules/MissionGrid.h"

#include <gmock/gmock.h>

namespace {
TEST(MissionGrid, leavesOutWhatNoMapHas) {
    // The grid has 20 squares, so 21, -1 and x are skipped without losing the 2 before them.
    const MissionGrid grid(5, 4, "CA1_13_16|ME_2_21_-1_x|NO_4||JP_14_|L1_13");
    EXPECT_EQ(grid.codeAt({4, 1}), "L1") << "the later group wins";
    EXPECT_EQ(grid.codeAt({4, 4}), "CA1");
    EXPECT_EQ(grid.codeAt({1, 2}), "ME");
    EXPECT_EQ(grid.codeAt({1, 4}), "");
    EXPECT_EQ(grid.codeAt({6, 1}), "");
    // A size beyond all reason gives an empty grid.
    EXPECT_EQ(MissionGrid(4000000000u, 3, "ME_1").rows(), 0);
    const MissionGrid hidden(3, 3, "ME_5|L1_1_3", [](std::string_view code) { return code == "ME"; });
    EXPECT_EQ(hidden.codeAt({2, 2}), "ME");
    EXPECT_EQ(hidden.codeAt({1, 1}), "");
}

TEST(MissionGrid, remembersWhatStoodThere) {
    MissionGrid grid(3, 3, "ME_5|L1_1_3");
    grid.clear({2, 2});
    EXPECT_EQ(grid.typeAt({2, 2}), "");
    EXPECT_EQ(grid.firstCodeAt({2, 2}), "ME");
    EXPECT_EQ(grid.typeAt({1, 3}), "loot");
}

TEST(MissionGrid, findsSquaresByNumberAndPlace) {
    const MissionGrid grid(5, 4, "");
    // Three full rows of four and two more: 3 * 4 + 2 = 14.
    EXPECT_EQ(grid.getPositionByRowAndColumn({4, 2}), 14);
    EXPECT_EQ(grid.getRowAndColumnByPosition(16), (MapSquare{4, 4}));
    // The origin is the middle of the map: (1 - 2.5) * 75 = -112.5 and (1 - 3) * 75 = -150.
    EXPECT_EQ(grid.centreOf({1, 1}), (Point{-112.5, -150}));
    for (const MapSquare square : grid.squares()) EXPECT_EQ(grid.squareAt(grid.centreOf(square)), square);
    // The left edge is at -150, so the column has to be rounded down; rounding towards zero would
    // put this point in column 1.
    EXPECT_EQ(grid.squareAt({-151, 0}), (MapSquare{3, 0})) << "left of the map";
}

TEST(MissionGrid, countsAnEnemyWithoutAFamilyNowhere) {
    EXPECT_FALSE(MissionGrid::isEnemyCode("B4"));
    EXPECT_TRUE(MissionGrid::isEnemyCode("B3"));
    EXPECT_FALSE(MissionGrid::isMechCode("JP"));
    EXPECT_EQ(MissionGrid(1, 1, "B4_1").typeAt({1, 1}), "enemy");
}
} // namespace
