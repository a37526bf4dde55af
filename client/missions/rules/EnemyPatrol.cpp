/*
 * Moves an enemy back and forth on one axis between two ends equally far from its start, with a
 * rest at each end. The constructor picks the axis, the ends and the first leg from the free
 * squares around; step() then advances the state by one tick: walk, arrive, rest, turn round. Rest
 * lengths come from a list handed in, used in a cycle, or are drawn at random when there is none.
 */
#include "client/missions/rules/EnemyPatrol.h"

#include "runtime/base/Chance.h"

namespace {
uint32_t randomWait() { return EnemyPatrol::WAIT_FRAMES + uint32_t(chance(int(EnemyPatrol::WAIT_FRAMES_RAND_ADDON))); }
}

EnemyPatrol::EnemyPatrol(const MissionGrid& grid, MapSquare home, Point start) : _at(start) {
    const auto isFree = [&](int32_t rows, int32_t columns) {
        const auto isEmpty = [&](MapSquare square) { return grid.contains(square) && grid.codeAt(square).empty(); };
        // codeAt() is empty outside the grid too, so contains() must be asked as well, or a patrol
        // could leave the map.
        return isEmpty({home.row - rows, home.column - columns}) && isEmpty({home.row + rows, home.column + columns});
    };
    Point reach;
    if (isFree(0, 1)) {
        _direction = DIRECTION_HORIZONTAL;
        reach.x = MissionGrid::SQUARE_SIZE * (isFree(0, 2) ? 2 : 1);
        // Of 10 columns, column 6 starts to the right and column 5 to the left.
        if (home.column > grid.columns() / 2.0) _leg = Leg::ToTarget;
    } else if (isFree(1, 0)) {
        _direction = DIRECTION_VERTICAL;
        reach.y = MissionGrid::SQUARE_SIZE * (isFree(2, 0) ? 2 : 1);
        if (home.row > grid.rows() / 2.0) _leg = Leg::ToTarget;
    }
    _origin = {start.x - reach.x, start.y - reach.y};
    _target = {start.x + reach.x, start.y + reach.y};
}

std::string_view EnemyPatrol::facing() const {
    if (_direction == DIRECTION_HORIZONTAL) return _leg == Leg::ToTarget ? "right" : "left";
    return _leg == Leg::ToTarget ? "down" : "up";
}

EnemyPatrol::Motion EnemyPatrol::begin() const { return {_at, canPatrol(), canPatrol() ? facing() : "down", true}; }

EnemyPatrol::Motion EnemyPatrol::step(double speed) {
    if (!canPatrol()) return {_at, false, "down", false};
    if (_isWaiting) {
        // A wait of 30 takes 30 ticks of standing; the next tick only turns, and the place changes
        // again on the one after.
        if (_waitFrames > 0) {
            _waitFrames--;
            return {_at, false, facing(), false};
        }
        _isWaiting = false;
        _leg = _leg == Leg::ToOrigin ? Leg::ToTarget : Leg::ToOrigin;
        return {_at, true, facing(), true};
    }
    double& place = _direction == DIRECTION_HORIZONTAL ? _at.x : _at.y;
    const Point& end = _leg == Leg::ToTarget ? _target : _origin;
    const double goal = _direction == DIRECTION_HORIZONTAL ? end.x : end.y;
    place += _leg == Leg::ToTarget ? speed : -speed;
    const bool hasArrived = _leg == Leg::ToTarget ? place >= goal : place <= goal;
    if (!hasArrived) return {_at, true, facing(), false};
    // Overshoot is cut off, so that the speed can't shift the ends.
    place = goal;
    _isWaiting = true;
    _waitFrames = nextWait();
    return {_at, false, facing(), true};
}

std::vector<uint32_t> EnemyPatrol::generateWaits() const {
    std::vector<uint32_t> waits(10);
    std::ranges::generate(waits, randomWait);
    return waits;
}

void EnemyPatrol::setWaits(std::vector<uint32_t> waits) {
    _waits = std::move(waits);
    _nextWait = 0;
}

// The test for an empty list also keeps the modulo from dividing by zero.
uint32_t EnemyPatrol::nextWait() { return _waits.empty() ? randomWait() : _waits[_nextWait++ % _waits.size()]; }
