#pragma once

#include <algorithm>
#include <cstdint>

/// Where the cards of a box lie around the middle: in one row, or in two from six cards on.
struct CardLayout {
    static constexpr double CARD_WIDTH = 150, CARD_HEIGHT = 230;
    static constexpr uint32_t MOST_PER_ROW = 8, MOST = 2 * MOST_PER_ROW; ///< with the extra card

    uint32_t cards = 0;          ///< that are there
    bool isExtraPlanned = false; ///< its place stays free

    uint32_t rows() const { return shown() > 5 ? 2 : 1; }
    uint32_t cardsPerRow() const { return rows() == 1 ? cards : std::min((shown() + 1) / 2, MOST_PER_ROW); }
    double scale() const { return rows() == 1 ? 1 : 0.65; }
    double x(uint32_t card) const {
        const uint32_t most = cardsPerRow(), row = card / most, column = card % most;
        const bool isLastRow = row > 0 && row + 1 == rows();
        const uint32_t inRow = isLastRow && cards % most > 0 ? cards % most : most;
        return column * CARD_WIDTH - (CARD_WIDTH * inRow - 1) / 2 + CARD_WIDTH / 2;
    }
    double y(uint32_t card) const {
        if (rows() == 1) return 0;
        return card < cardsPerRow() ? -CARD_HEIGHT / 2 : CARD_HEIGHT / 2;
    }

private:
    uint32_t shown() const { return cards + isExtraPlanned; }
};
