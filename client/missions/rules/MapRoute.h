#pragma once

#include "client/missions/rules/MissionGrid.h"

#include <optional>

/// A way over the base map, from the player's square on. It ends on its target or, when something stands there, beside it.
struct MapRoute {
    std::vector<MapSquare> squares;       ///< none when there is no way
    std::optional<MapSquare> interaction; ///< the target that something stands on
};

/// The shortest way, down, up, right or left from square to square. Which of several equally short ones it is, is a rule of the game.
MapRoute findRoute(const MissionGrid& grid, MapSquare from, MapSquare to, const std::function<bool(MapSquare)>& isFree);
