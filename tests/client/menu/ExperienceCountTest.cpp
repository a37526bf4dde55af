/*
 * Checks the ticks that an experience count takes and the percentage it shows for a level.
 */
#include "client/menu/ExperienceCount.h"

#include <gtest/gtest.h>

namespace {
TEST(ExperienceCount, takes_about_sixty_ticks) {
    // The ticks fit a step of a sixtieth of the gain, rounded up: 1000 goes in steps of 17 and 61
    // in steps of 2.
    constexpr struct {
        double gained;
        int ticks;
    } CASES[]{{1000, 59}, {61, 31}, {59, 59}};
    for (const auto& [gained, ticks] : CASES) {
        ExperienceCount count;
        count.start(500, 500 + gained);
        int counted = 0;
        while (count.step()) ++counted;
        EXPECT_EQ(counted, ticks) << gained;
        EXPECT_EQ(count.current(), 500 + gained);
    }
}

TEST(ExperienceCount, says_how_much_of_the_level_is_done) {
    const ExperienceCount::Levels levels{0, 0, 1000, 3000};
    ExperienceCount count;
    const auto at = [&](uint32_t level, double xp) {
        count.setLevel(levels, level);
        count.set(xp);
        return count.percentage();
    };
    EXPECT_EQ(at(1, 400), "40%");
    EXPECT_EQ(at(1, 290), "29%");
    // 447 of 2000 is 22.35%.
    EXPECT_EQ(at(2, 1447), "22.4%") << "rounded up";
    EXPECT_EQ(at(3, 3000), "100%") << "the last level has no end";
}
}
