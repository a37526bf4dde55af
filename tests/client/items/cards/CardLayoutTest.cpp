/*
 * Checks how CardLayout spreads cards over one or two rows: the row length, the outermost
 * positions and a scale that keeps the first card in sight.
 */
#include "client/items/cards/CardLayout.h"

#include <gmock/gmock.h>

TEST(CardLayout, makesTwoRowsFromSixCardsOn) {
    const struct {
        uint32_t cards;
        // A planned extra card counts for the row length but not for centring: five cards and one
        // planned make rows of three, and the two in the second row lie at -74.5 and 75.5.
        bool isExtraPlanned;
        uint32_t perRow;
        double firstX, lastX, lastY;
    } cases[]{
        {1, false, 1, .5, .5, 0},           {5, false, 5, -299.5, 300.5, 0},   {4, true, 4, -224.5, 225.5, 0},
        {5, true, 3, -149.5, 75.5, 115},    {6, false, 3, -149.5, 150.5, 115}, {7, false, 4, -224.5, 150.5, 115},
        {15, false, 8, -524.5, 450.5, 115}, {16, true, 8, -524.5, 525.5, 115},
    };
    for (const auto& [cards, isExtraPlanned, perRow, firstX, lastX, lastY] : cases) {
        SCOPED_TRACE(cards);
        const CardLayout layout{cards, isExtraPlanned};
        EXPECT_EQ(layout.cardsPerRow(), perRow);
        EXPECT_EQ(layout.x(0), firstX);
        EXPECT_EQ(layout.x(cards - 1), lastX);
        EXPECT_EQ(layout.y(cards - 1), lastY);
        EXPECT_LE(-layout.x(0) * layout.scale(), 365) << "all are in sight";
    }
}
