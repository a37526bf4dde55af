/*
 * Checks how an explosion spreads from square to square and what is reported of it. Blast plays
 * the map's part: it clears squares, tells the chain of each explosive that goes, and destroys
 * whatever tick() hands back, which may start the next wave.
 */
#include "client/missions/rules/ExplosionChain.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {
/// Blows up what the chain says, and notes when.
struct Blast {
    void destroy(MapSquare square, const std::vector<int32_t>& enemies = {}) {
        // Read before the clearing, after which the square has no code.
        const bool isExplosive = grid.codeAt(square).starts_with("SX");
        grid.clear(square);
        if (isExplosive) chain.spread(grid, square, enemies);
    }
    std::vector<int32_t> fallenAfter(int ticks) {
        std::vector<int32_t> fallen;
        // destroy() may call spread() while the loop still runs over the squares of this tick, so
        // tick() must not hand out a list that spread() changes.
        while (ticks-- > 0)
            for (const MapSquare square : chain.tick()) {
                fallen.push_back(grid.getPositionByRowAndColumn(square));
                destroy(square);
            }
        return fallen;
    }
    MissionGrid grid;
    ExplosionChain chain;
};

TEST(ExplosionChain, runsThroughWhatStandsBesideExplosives) {
    // The blast on 5 reaches 2 and 6 after five ticks, but not the crate on 4. Square 9 is only
    // diagonal to 5 and falls five ticks later, through 6.
    Blast blast{{3, 3, "SX1_5|SX2_6|SA1_2|GA1D_9|CA1_4|L1_3"}};
    blast.destroy({2, 2});
    EXPECT_THAT(blast.fallenAfter(4), IsEmpty());
    EXPECT_THAT(blast.fallenAfter(1), ElementsAre(2, 6));
    EXPECT_FALSE(blast.chain.takeReport()) << "there is more to come";
    EXPECT_THAT(blast.fallenAfter(4), IsEmpty());
    EXPECT_THAT(blast.fallenAfter(1), ElementsAre(9));
    EXPECT_THAT(blast.chain.takeReport()->structures, ElementsAre(2, 6, 9));
    EXPECT_EQ(blast.grid.codeAt({2, 1}), "CA1");
    EXPECT_EQ(blast.grid.codeAt({1, 3}), "L1");
}

TEST(ExplosionChain, reportsStructuresUntilTheyAreAnswered) {
    Blast blast{{1, 5, "SX1_1|SA1_2|SX1_4|SA1_5"}};
    blast.destroy({1, 1}, {7, 7});
    blast.fallenAfter(5);
    const auto first = blast.chain.takeReport();
    EXPECT_THAT(first->enemies, ElementsAre(7, 7)) << "one for each mech of a group";
    blast.destroy({1, 4});
    blast.fallenAfter(5);
    const auto second = blast.chain.takeReport();
    // takeReported() has not been called yet, so 2 is sent again along with the new 5, while the
    // enemies went out only once.
    EXPECT_THAT(second->structures, ElementsAre(2, 5));
    EXPECT_THAT(second->enemies, IsEmpty());
    EXPECT_THAT(blast.chain.takeReported(), ElementsAre(2, 5));
    EXPECT_FALSE(blast.chain.takeReport());
}

TEST(ExplosionChain, doesNothingWhereNothingStands) {
    Blast blast{{3, 3, "SX1_5|CA1_2|ME_6"}};
    blast.destroy({2, 2});
    EXPECT_FALSE(blast.chain.isActive());
    EXPECT_FALSE(blast.chain.takeReport());
}
} // namespace
