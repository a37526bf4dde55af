/*
 * Checks the way enemies walk up and down around their home square. A patrol is made from a grid,
 * a home and a starting point, and each step() moves it on by one tick and tells where it is and
 * whether it walks. The tests measure how far it gets, how long it rests at the ends, and whether
 * it keeps clear of the entrance on the maps of missions.json.
 */
#include "client/missions/rules/EnemyPatrol.h"
#include "client/missions/map/MapEnemies.h"
#include "localserver/LocalServer.h"
#include "runtime/base/Chance.h"

#include <gmock/gmock.h>
#include <sstream>

namespace {
struct PatrolCase {
    uint32_t rows, columns;
    const char* layout; // the jeep stands on the first square of it
    std::string_view direction;
    double reach;
    std::string_view facing;
};

TEST(EnemyPatrol, takesTheFreeSquaresOnBothSides) {
    // Squares are 75 wide, so 150 is two squares to each side, and no more even where three are
    // free, as for JP_4. The shorter side counts for both: X1_2 leaves one free square on the
    // left, hence 75. With one side closed, as on the left of JP_8, the patrol turns vertical, and
    // with both directions closed it stays at home.
    const PatrolCase cases[]{
        {1, 7, "JP_4", "horizontal", 150, "right"},   {1, 7, "JP_4|X1_2", "horizontal", 75, "right"},
        {5, 3, "JP_8|X1_7", "vertical", 150, "down"}, {5, 3, "JP_11|X1_10", "vertical", 75, "down"},
        {5, 3, "JP_5|X1_4", "vertical", 75, "up"},    {5, 3, "JP_7", "vertical", 150, "down"}, // outside is never free
        {3, 3, "JP_5|X1_4|X1_2", "none", 0, "down"},
    };
    for (const PatrolCase& each : cases) {
        const MissionGrid grid(each.rows, each.columns, each.layout);
        const auto squares = grid.squares();
        // Taken without a check for the end, so each layout needs a JP.
        const MapSquare home = *std::ranges::find_if(squares, [&](MapSquare square) { return grid.codeAt(square) == "JP"; });
        EnemyPatrol patrol(grid, home, grid.centreOf(home));
        EXPECT_EQ(patrol.direction(), each.direction) << each.layout;
        EXPECT_EQ(patrol.begin().facing, each.facing) << each.layout;
        double farthest = 0;
        for (int tick = 0; tick < 600; tick++) {
            const Point at = patrol.step(2).at, centre = grid.centreOf(home);
            farthest = std::max(farthest, std::hypot(at.x - centre.x, at.y - centre.y));
        }
        // Compared exactly, so a patrol that overshoots the centre of its last square by a
        // fraction fails.
        EXPECT_EQ(farthest, each.reach) << each.layout;
    }
}

TEST(EnemyPatrol, restsAtBothEndsAsLongAsItsGroup) {
    const MissionGrid grid(1, 3, "JP_2");
    // Takes the patrol by value, so the steps are made on a copy and the caller's patrol stays at
    // its start.
    const auto restsOf = [&](EnemyPatrol patrol) {
        std::vector<int> rests;
        int resting = 0;
        // Twelve rests are enough to see the ten waits run out and start over, as rests[10] is the
        // eleventh.
        while (rests.size() < 12) {
            const auto motion = patrol.step(4);
            if (!motion.isWalking)
                resting++;
            else if (resting > 0)
                rests.push_back(std::exchange(resting, 0) - 1); // arriving takes a tick, too
        }
        return rests;
    };
    seedChance(7);
    // Both have the same home but start at different points, as mechs of a group do. With the same
    // waits they have to rest equally long.
    EnemyPatrol first(grid, {1, 2}, {}), second(grid, {1, 2}, {10, 10});
    const auto waits = first.generateWaits();
    first.setWaits(waits);
    second.setWaits(waits);
    const auto rests = restsOf(first);
    EXPECT_EQ(rests, restsOf(second));
    EXPECT_THAT(rests, testing::Each(testing::AllOf(testing::Ge(30), testing::Le(39))));
    EXPECT_EQ(rests[0], rests[10]) << "they begin again after ten";
    setChance({});
}

/// Or a battle would begin at the gate, before the player can do anything.
TEST(EnemyPatrol, staysAwayFromTheEntrance) {
    const Value data = LocalServer::data("missions.json");
    for (const Value& map : data["maps"].items()) {
        std::string layout, code;
        uint32_t position = 0;
        int32_t entrance = 0;
        for (const Value& row : map["map"].items())
            for (std::stringstream codes(row.toText()); codes >> code;) {
                // Counted up before use, so squares begin at 1. The rows "ME . ." and ". @ ." give
                // the layout "ME_1|", the entrance 5 and a last position of 6.
                ++position;
                if (code == "@")
                    entrance = int32_t(position);
                else if (code != ".")
                    layout += code + "_" + std::to_string(position) + "|";
            }
        const auto rows = uint32_t(map["map"].size());
        // The columns come from the total, 6 / 2 = 3 in that example, which holds only if all rows
        // of a map are equally long.
        const MissionGrid grid(rows, position / rows, layout);
        const Point door = grid.centreOf(grid.getRowAndColumnByPosition(entrance));
        for (const MapSquare home : grid.squares()) {
            // Leaves out B4 as well, which isEnemyCode() does not count.
            if (!MissionGrid::isEnemyCode(grid.codeAt(home))) continue;
            EnemyPatrol patrol(grid, home, grid.centreOf(home));
            double nearest = INFINITY;
            for (int tick = 0; tick < 600; ++tick) {
                const Point at = patrol.step(2).at;
                nearest = std::min(nearest, std::hypot(at.x - door.x, at.y - door.y));
            }
            EXPECT_GT(nearest, MapEnemies::PATROLING_MECHS_BATTLE_DISTANCE) << map;
        }
    }
}
} // namespace
