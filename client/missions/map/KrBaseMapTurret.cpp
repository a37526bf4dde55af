/*
 * Tracks which cannon of a turret fires next, how long it rests, and whether a mech stands in its
 * line. The muzzle has to be read before turretFired, which moves on to the next cannon.
 */
#include "client/missions/map/KrBaseMapTurret.h"

namespace {
constexpr uint32_t TICKS_BETWEEN_SALVOS = 100, TICKS_BETWEEN_CANNONS = 10;

std::string muzzleName(uint32_t cannon) { return "mcFire" + std::to_string(cannon); }
}

KrBaseMapTurret::KrBaseMapTurret(MapSquare square, std::string_view direction, Ref<Clip> grp)
    : square(square), direction(direction), _grp(std::move(grp)) {
    // The first cannon is taken for granted; each further muzzle found in the picture adds one.
    for (const uint32_t cannon : {2, 3}) _cannons += _grp->find(muzzleName(cannon)) ? 1 : 0;
}

void KrBaseMapTurret::onEnterFrameTrigger() {
    if (_firingGlobalCooldown > 0)
        --_firingGlobalCooldown;
    else if (_firingCannonCooldown > 0)
        --_firingCannonCooldown;
}

bool KrBaseMapTurret::isInFiringRange(Point mech) const {
    constexpr double HALF_WIDTH = 30;
    const Point own = _grp->position();
    // The line is less than 30 to either side: a turret at x 100 reaches mechs between 70 and 130,
    // both excluded.
    if (direction == DIRECTION_DOWN) return own.y < mech.y && std::abs(own.x - mech.x) < HALF_WIDTH;
    const bool isInFront = direction == DIRECTION_LEFT ? own.x > mech.x : own.x < mech.x;
    return isInFront && std::abs(own.y - mech.y) < HALF_WIDTH;
}

Point KrBaseMapTurret::muzzle() const {
    const Node* muzzle = _grp->find(muzzleName(_currentCannon));
    const Point at = muzzle ? muzzle->position() : Point();
    return {_grp->x() + at.x, _grp->y() + at.y};
}

void KrBaseMapTurret::turretFired() {
    // Three cannons rest 10 ticks after the first and second shot and 100 after the third, then
    // start again with the first.
    if (_currentCannon < _cannons) {
        _firingCannonCooldown = TICKS_BETWEEN_CANNONS;
        ++_currentCannon;
    } else {
        _firingGlobalCooldown = TICKS_BETWEEN_SALVOS;
        _currentCannon = 1;
    }
}
