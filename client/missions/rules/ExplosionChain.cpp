/*
 * Spreads explosions in waves: spread() collects the structures beside a blast and starts a
 * countdown, tick() runs it down and hands out the wave, and calling spread() for those squares
 * prepares the next. Once no wave is pending, takeReport() yields what was hit.
 */
#include "client/missions/rules/ExplosionChain.h"

namespace {
constexpr uint32_t TICKS_BETWEEN_WAVES = 4;
}

std::vector<MapSquare> ExplosionChain::spread(const MissionGrid& grid, MapSquare from, const std::vector<int32_t>& damagedEnemies) {
    const auto [row, column] = from;
    std::vector<MapSquare> victims;
    for (const MapSquare square : {MapSquare{row - 1, column}, {row, column - 1}, {row, column + 1}, {row + 1, column}}) {
        // The type is tested first, so only structures are marked as reached.
        if (grid.typeAt(square) != "structure" || !_reached.insert(grid.getPositionByRowAndColumn(square)).second) continue;
        victims.push_back(square);
        _structures.push_back(grid.getPositionByRowAndColumn(square));
    }
    _nextWave.insert(_nextWave.end(), victims.begin(), victims.end());
    _enemies.insert(_enemies.end(), damagedEnemies.begin(), damagedEnemies.end());
    const bool isSomethingHit = !victims.empty() || !damagedEnemies.empty();
    // Only an idle chain starts the countdown; further blasts join the same wave without delaying
    // it.
    if (isSomethingHit && !std::exchange(_isActive, true)) _cooldown = TICKS_BETWEEN_WAVES;
    return victims;
}

std::vector<MapSquare> ExplosionChain::tick() {
    if (!_isActive) return {};
    if (_cooldown > 0) {
        --_cooldown;
        return {};
    }
    _isActive = false;
    return std::exchange(_nextWave, {});
}

std::optional<ExplosionChain::Report> ExplosionChain::takeReport() {
    if (_isActive || (_structures.empty() && _enemies.empty())) return {};
    // Structures are copied but enemies moved out, so a later report repeats the structures until
    // takeReported() empties them.
    return Report{_structures, std::exchange(_enemies, {})};
}
