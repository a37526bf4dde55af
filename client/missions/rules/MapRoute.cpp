/*
 * Finds a shortest way by breadth-first search: the paths grow by one square per round, and a free
 * square is entered once, by the first path to reach it. The search ends when a path reaches the
 * target or stands beside a blocked one, or when no path can grow, which gives an empty route.
 */
#include "client/missions/rules/MapRoute.h"

namespace {
// This order helps settle which of several equally short ways wins.
constexpr MapSquare NEIGHBOURS[]{{1, 0}, {-1, 0}, {0, 1}, {0, -1}};

class RouteSearch {
public:
    RouteSearch(const MissionGrid& grid, MapSquare from, MapSquare to, const std::function<bool(MapSquare)>& isFree)
        : _grid(grid), _to(to) {
        // squares() goes by position, so position 1 lands at index 0. The start is closed, lest a
        // path return to it.
        for (const MapSquare square : grid.squares()) _isOpen.push_back(square != from && isFree(square));
        _paths.push_back({from});
    }

    MapRoute run() {
        while (!_found && extendAll()) {
        }
        return _found ? std::move(*_found) : MapRoute();
    }

private:
    using Path = std::vector<MapSquare>;

    /// Every path by one square. Those that are added meanwhile wait for the next time.
    bool extendAll() {
        bool hasExtended = false;
        for (size_t i = 0, count = _paths.size(); i < count && !_found; i++) hasExtended |= extend(i);
        return hasExtended;
    }

    /// The first open neighbour lengthens the path itself, and each further one a copy at the end of the list.
    bool extend(size_t index) {
        // A copy, because the slot may be overwritten and the list reallocated while further
        // neighbours still need the old path.
        const Path path = _paths[index];
        bool hasExtended = false;
        for (const auto [rows, columns] : NEIGHBOURS) {
            const MapSquare next{path.back().row + rows, path.back().column + columns};
            if (!_grid.contains(next)) continue;
            const auto isOpen = _isOpen.begin() + _grid.getPositionByRowAndColumn(next) - 1;
            if (!*isOpen) {
                if (next != _to) continue;
                // From {1, 1} to a blocked {1, 2}, squares holds just {1, 1} and interaction is
                // {1, 2}.
                _found = {path, next};
                return true;
            }
            *isOpen = false;
            Path longer = path;
            longer.push_back(next);
            if (next == _to) {
                _found = {std::move(longer), std::nullopt};
                return true;
            }
            if (hasExtended)
                _paths.push_back(std::move(longer));
            else
                _paths[index] = std::move(longer);
            hasExtended = true;
        }
        return hasExtended;
    }

    const MissionGrid& _grid;
    const MapSquare _to;
    std::vector<bool> _isOpen; // by position, from 0
    std::vector<Path> _paths;
    std::optional<MapRoute> _found;
};
}

MapRoute findRoute(const MissionGrid& grid, MapSquare from, MapSquare to, const std::function<bool(MapSquare)>& isFree) {
    if (from == to || !grid.contains(from) || !grid.contains(to)) return {};
    return RouteSearch(grid, from, to, isFree).run();
}
