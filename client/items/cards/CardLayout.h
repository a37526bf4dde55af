#pragma once

#include <algorithm>
#include <cstdint>

/// Where the cards of a box lie around the middle: in one row, in two from six cards on, and in more where that makes them larger.
struct CardLayout {
    static constexpr double CARD_WIDTH = 150, CARD_HEIGHT = 230;

    uint32_t cards = 0;          ///< that are there
    bool isExtraPlanned = false; ///< its place stays free

    uint32_t rows() const {
        if (shown() <= 5) return 1;
        uint32_t rows = 2;
        while (scaleIn(rows + 1) > scaleIn(rows)) ++rows;
        return rows;
    }
    uint32_t cardsPerRow() const { return cardsPerRowOf(rows()); }
    double scale() const { return rows() == 1 ? 1 : scaleIn(rows()); }
    double x(uint32_t card) const {
        const uint32_t most = cardsPerRow(), row = card / most, column = card % most;
        const bool isLastRow = row > 0 && row + 1 == rows();
        const uint32_t inRow = isLastRow && cards % most > 0 ? cards % most : most;
        return column * CARD_WIDTH - (CARD_WIDTH * inRow - 1) / 2 + CARD_WIDTH / 2;
    }
    double y(uint32_t card) const {
        if (rows() == 1) return 0;
        return (std::min(card / cardsPerRow(), rows() - 1) - (rows() - 1) / 2.) * CARD_HEIGHT;
    }

private:
    uint32_t cardsPerRowOf(uint32_t rows) const {
        constexpr uint32_t MOST = 8; // in two rows; the extra card finds a place beside them
        if (rows == 1) return cards;
        return cards > 2 * MOST ? (cards + rows - 1) / rows : std::min((shown() + rows - 1) / rows, MOST);
    }
    double scaleIn(uint32_t rows) const {
        constexpr double TWO_ROWS = 0.65, FITTING = 8;
        return TWO_ROWS * std::min(2. / rows, FITTING / std::max<double>(cardsPerRowOf(rows), FITTING));
    }
    uint32_t shown() const { return cards + isExtraPlanned; }
};
