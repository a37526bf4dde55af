/*
 * Moves a mech figure along the way that EnemyPatrol computes. setPatrol has to come first, since
 * every tick uses both.
 */
#include "client/missions/map/KrBaseMapEnemy.h"

void KrBaseMapEnemy::setPatrol(const Ref<KrMapMech>& figure, const MissionGrid& grid, MapSquare square, uint32_t follower) {
    view = figure;
    home = square;
    _followerID = follower;
    _patrol = EnemyPatrol(grid, square, figure->position());
    show(_patrol.begin());
}

void KrBaseMapEnemy::onEnterFrameTrigger(double speed) {
    // A hidden figure also stops walking, and goes on from the same place.
    if (!view->isVisible()) return;
    view->onEnterFrameTrigger();
    show(_patrol.step(speed));
}

void KrBaseMapEnemy::show(const EnemyPatrol::Motion& motion) {
    view->setPosition(motion.at);
    // Set on a turn only, not in every tick.
    if (motion.turned) view->setStatusAndDirection(motion.isWalking ? KrMapMech::STATUS_WALK : KrMapMech::STATUS_STAND, motion.facing);
}

std::vector<uint32_t> KrBaseMapEnemy::generateWaitingFramesArray() {
    auto waits = _patrol.generateWaits();
    // Kept here and returned, so that the rest of a group can take the same.
    _patrol.setWaits(waits);
    return waits;
}
