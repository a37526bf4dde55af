/*
 * Checks what the autopilot goes for next and when it uses an upgrade. One test plays a whole
 * mission with real routes, each cleared square opening the way to others; the next replaces the
 * routes with made-up lengths to compare two or three targets at a time.
 */
#include "client/missions/rules/AutopilotChoice.h"
#include "client/missions/rules/MapRoute.h"

#include <gmock/gmock.h>

namespace {
/// Plays a mission whose battles are all won, and answers the squares in the order in which they were cleared.
std::vector<int32_t> play(MissionGrid grid, MapSquare player) {
    // The lambda below holds the grid and the player by reference, so each route starts from where
    // the last battle left them.
    std::vector<int32_t> cleared;
    const auto routeTo = [&](MapSquare square) {
        return findRoute(grid, player, square, [&](MapSquare free) { return grid.codeAt(free).empty(); });
    };
    // A square out of reach has an empty route and so the length 0. The choice has to pass over
    // these, since back() needs at least one square.
    while (const auto target = chooseAutopilotTarget(grid, false, [&](MapSquare square) { return routeTo(square).squares.size(); })) {
        // Must come before the clearing: the route to an occupied square ends beside it, but once
        // cleared it would end on it.
        player = routeTo(*target).squares.back();
        grid.clear(*target);
        cleared.push_back(grid.getPositionByRowAndColumn(*target));
    }
    return cleared;
}

TEST(AutopilotChoice, clearsAMission) {
    // The player starts on 23 between two XX, so JP on 18 is the only way out. L1 on 2 and 1 come
    // last because X1 closes them off from below until ME on 3 is gone.
    const MissionGrid grid(5, 5, "SD1_11_16|X1_6_7|CA1_15|JP_18|L1_1_2|ME_3|XX_21_22_24_25|CA2_10|TK_5");
    EXPECT_THAT(play(grid, {5, 3}), testing::ElementsAre(18, 16, 11, 15, 10, 5, 3, 2, 1));
}

TEST(AutopilotChoice, weighsWhatIsWorthTheWay) {
    const auto choose = [](const char* layout, bool areMechsLikeOthers = false) {
        const MissionGrid grid(1, 9, layout);
        // The column serves as the length of the way, so JP_1 is near and CA1_9 far. Columns begin
        // at 1, which leaves 0 to mean no target.
        const auto target = chooseAutopilotTarget(grid, areMechsLikeOthers, [](MapSquare square) { return size_t(square.column); });
        return target ? target->column : 0;
    };
    EXPECT_EQ(choose("JP_1|CA1_9"), 9) << "a crate, however far";
    EXPECT_EQ(choose("ME_1|JP_9"), 9);
    EXPECT_EQ(choose("ME_1|JP_9", true), 1);
    EXPECT_EQ(choose("BS_1|ME_9"), 9);
    EXPECT_EQ(choose("B4_1|JP_2"), 1) << "no boss for the autopilot";
    EXPECT_EQ(choose("FA1_1|X1_2|XX_3"), 0);
}

TEST(AutopilotChoice, usesUpgradesWhenTheyHelp) {
    struct Case {
        const char* code;
        double hpRatio;
        uint32_t enemies;
        bool isUsed;
    };
    // HP depends on both figures: at 0.8 it is used against one enemy but not against two, and
    // without enemies not even at 0.1. Only the first entry names its type, and the list takes it
    // from there.
    for (const auto& [code, hpRatio, enemies, isUsed] : {Case{"HP", 0.7, 2, true},
                                                         {"HP", 0.8, 2, false},
                                                         {"HP", 0.8, 1, true},
                                                         {"HP", 1, 1, false},
                                                         {"HP", 0.1, 0, false},
                                                         {"EN", 1, 0, true},
                                                         {"HT", 1, 5, true},
                                                         {"BL", 0.1, 5, false}})
        EXPECT_EQ(isUpgradeWorthIt(code, hpRatio, enemies), isUsed) << code << hpRatio;
}
} // namespace
