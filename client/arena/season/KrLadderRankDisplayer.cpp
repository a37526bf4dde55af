/*
 * Shows a ladder progress as a rank: number, emblem, a row of stars on a plate, and rays that turn
 * behind them. setLadderRank() asks LadderRanks for rank and stars and clears the holders before
 * it fills them, so one display can be given another progress later.
 */
#include "client/arena/season/KrLadderRankDisplayer.h"

#include "client/arena/LadderRanks.h"
#include "client/arena/RankEmblem.h"
#include "client/game/KrDataManager.h"
#include "runtime/time/Tween.h"

namespace {
const ClipClass<KrLadderRankDisplayer> KR_LADDER_RANK_DISPLAYER;

constexpr double STAR_SIZE = 0.8, SECONDS_PER_TURN = 16;
constexpr double PLATE_MARGIN = 68, PLATE_HEIGHT = 62;
constexpr double ROW_WIDTHS[]{0, 0, 100, 150, 180, 250, 275, 300, 325, 350}; // by stars; each further one needs as much as the last
// The highest number of stars with a width of its own, which is 9. MORE is the last step of the
// table, 350 - 325 = 25.
constexpr uint32_t MOST = std::size(ROW_WIDTHS) - 1;
constexpr double MORE = ROW_WIDTHS[MOST] - ROW_WIDTHS[MOST - 1];
}

KrLadderRankDisplayer::KrLadderRankDisplayer() { generateSingletonClassesPointers(); }

void KrLadderRankDisplayer::setLadderRank(uint32_t ladderProgress) {
    const auto [stars, full] = dataM->ladderRanks->starsWithinRank(ladderProgress);
    showStars(stars, full);

    const uint32_t rank = dataM->ladderRanks->getLadderRankByProgress(ladderProgress);
    updateTextAndFormat(txtRank, std::to_string(rank));
    mcRankIconHolder.removeChildren();
    addRankEmblem(rank, mcRankIconHolder, mcSizer_rank);
    // A full turn at even speed ends where it began, so the endless repeat shows no jump.
    tween(mcRays, this).seconds(SECONDS_PER_TURN).ease(Ease::linear).from(ROTATION, 0).to(ROTATION, 360).repeat(-1);
}

void KrLadderRankDisplayer::showStars(uint32_t total, uint32_t full) {
    // Eleven stars get 350 + 2 * 25 = 400. The subtraction is unsigned, but it is reached only
    // above MOST.
    const double width = total <= MOST ? ROW_WIDTHS[total] : ROW_WIDTHS[MOST] + (total - MOST) * MORE;
    mcStarsBackground.removeChildren();
    mcRankStarsHolder.removeChildren();
    if (total == 0) return;
    const auto plate = makeClip("seasonStarsPlate", width + PLATE_MARGIN, PLATE_HEIGHT);
    plate->setPosition(-(width + PLATE_MARGIN) / 2, -PLATE_HEIGHT / 2);
    mcStarsBackground.addChild(plate);
    for (uint32_t i = 0; i < total; ++i) {
        const auto star = makeClip(i < full ? "mcStarFull" : "mcStarEmpty");
        star->setScale(STAR_SIZE);
        // Spreads the stars evenly around the middle: three of them at a width of 150 stand at
        // -75, 0 and 75. A single star stays at 0, as the division would be by zero.
        if (total > 1) star->setX(i * width / (total - 1) - width / 2);
        mcRankStarsHolder.addChild(star);
    }
}
