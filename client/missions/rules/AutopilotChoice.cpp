/*
 * Rates each square that holds something to act on by its kind plus the length of the way there,
 * and answers the lowest rating; a second, independent test tells whether an upgrade is worth
 * using.
 */
#include "client/missions/rules/AutopilotChoice.h"

namespace {
size_t importanceOf(const MissionGrid& grid, MapSquare square, bool areMechsLikeOthers) {
    const std::string& code = grid.codeAt(square);
    if (MissionGrid::isBossCode(code)) return 300;
    if (MissionGrid::isMechCode(code) && !areMechsLikeOthers) return 200;
    return grid.typeAt(square) == "enemy" ? 100 : 1;
}

bool canActOn(const MissionGrid& grid, MapSquare square) {
    const std::string_view type = grid.typeAt(square);
    return !type.empty() && type != "floor" && !grid.codeAt(square).starts_with('X');
}
}

std::optional<MapSquare> chooseAutopilotTarget(const MissionGrid& grid, bool areMechsLikeOthers,
                                               const std::function<size_t(MapSquare)>& wayTo) {
    std::optional<MapSquare> best;
    size_t least = 0; // the lower, the earlier
    for (const MapSquare square : grid.squares()) {
        if (!canActOn(grid, square)) continue;
        // Kind and distance add up: loot at a way of 5 rates 6 and goes before an enemy at a way
        // of 2, which rates 102.
        const size_t way = wayTo(square), importance = importanceOf(grid, square, areMechsLikeOthers) + way;
        // An equal rating doesn't replace the best, so the square first in row order wins.
        if (way == 0 || (best && importance >= least)) continue;
        best = square;
        least = importance;
    }
    return best;
}

bool isUpgradeWorthIt(std::string_view code, double hpRatio, uint32_t enemiesRemained) {
    constexpr double HP_RATIO_TO_REPAIR = 0.7;
    // With 0.9 of the HP left, repair waits while three enemies remain, but not when one does.
    if (code == "HP") return enemiesRemained > 0 && (hpRatio <= HP_RATIO_TO_REPAIR || (hpRatio < 1 && enemiesRemained == 1));
    return code == "EN" || code == "HT";
}
