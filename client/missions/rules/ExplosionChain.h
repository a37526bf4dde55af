#pragma once

#include "client/missions/rules/MissionGrid.h"

#include <optional>
#include <set>

/// Explosives that set off the structures beside them, wave after wave. It knows squares and ticks; whoever owns it blows them up.
class ExplosionChain {
public:
    /// What an explosive reaches that has just gone off, in the order in which it will fall. A square is reached once.
    std::vector<MapSquare> spread(const MissionGrid& grid, MapSquare from, const std::vector<int32_t>& damagedEnemies = {});
    bool isActive() const { return _isActive; } ///< a wave is to come
    std::vector<MapSquare> tick();              ///< answers what goes off now

    /// What the server hears when the last wave has gone off. Structures are kept until it has answered.
    struct Report {
        std::vector<int32_t> structures, enemies;
    };
    std::optional<Report> takeReport(); ///< none while there is more to come, or nothing to say
    std::vector<int32_t> takeReported() { return std::exchange(_structures, {}); }

private:
    bool _isActive = false;
    uint32_t _cooldown = 0;
    std::set<int32_t> _reached;
    std::vector<MapSquare> _nextWave;
    std::vector<int32_t> _structures, _enemies; // not answered, not sent
};
