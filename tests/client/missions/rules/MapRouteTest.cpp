/*
 * Checks the route between two squares, given as positions counted from 1. It includes the start,
 * and also the target if that is free; otherwise it stops beside the target and names it as the
 * interaction.
 */
#include "client/missions/rules/MapRoute.h"

#include <gmock/gmock.h>

namespace {
struct RouteCase {
    uint32_t rows, columns;
    const char* layout;
    int from, to;
    std::vector<int> way;
    int interaction = 0;
};

// Among ways of equal length the players' own one is expected, square by square: replays and the server rely on it.
TEST(MapRoute, isTheShortestInTheGamesOwnOrder) {
    // No single direction always goes first: from 8 to 1 the way begins upwards, from 23 to 1 to
    // the left. The way is empty if start and target are the same, if walls cut it off, or if the
    // target lies outside, like 10 in a grid of nine.
    const RouteCase cases[]{
        {3, 3, "", 8, 1, {8, 5, 2, 1}},
        {3, 3, "X1_5", 8, 2, {8, 9, 6, 3, 2}},
        {3, 3, "SA1_1", 8, 1, {8, 5, 2}, 1},
        {3, 3, "SA1_5", 8, 5, {8}, 5},
        {3, 3, "SA1_2|JP_5|L1_1", 8, 2, {8, 9, 6, 3}, 2},
        {5, 5, "", 23, 1, {23, 22, 21, 16, 11, 6, 1}},
        {4, 4, "", 1, 16, {1, 5, 9, 13, 14, 15, 16}},
        {3, 3, "", 8, 8, {}},
        {3, 3, "X1_4_5_6", 8, 2, {}},
        {3, 3, "X1_4_5_6|ME_2", 8, 2, {}},
        {3, 3, "", 8, 10, {}},
    };
    for (const RouteCase& each : cases) {
        const MissionGrid grid(each.rows, each.columns, each.layout);
        const MapRoute route = findRoute(grid, grid.getRowAndColumnByPosition(each.from), grid.getRowAndColumnByPosition(each.to),
                                         [&](MapSquare square) { return grid.codeAt(square).empty(); });
        std::vector<int> way;
        for (const MapSquare square : route.squares) way.push_back(grid.getPositionByRowAndColumn(square));
        EXPECT_EQ(way, each.way) << each.layout << " to " << each.to;
        EXPECT_EQ(route.interaction ? grid.getPositionByRowAndColumn(*route.interaction) : 0, each.interaction) << each.layout;
    }
}
} // namespace
