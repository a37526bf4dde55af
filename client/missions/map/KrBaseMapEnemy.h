#pragma once

#include "client/missions/KrMapMech.h"
#include "client/missions/rules/EnemyPatrol.h"

/// A figure of an enemy on patrol. As many as the user has mechs in the mission belong to one square, and walk as a group.
class KrBaseMapEnemy final : public Object {
public:
    void setPatrol(const Ref<KrMapMech>& figure, const MissionGrid& grid, MapSquare square, uint32_t follower = 0);
    void onEnterFrameTrigger(double speed); ///< pixels a tick

    std::vector<uint32_t> generateWaitingFramesArray();
    void setWaitingFramesArray(std::vector<uint32_t> waits) { _patrol.setWaits(std::move(waits)); }
    uint32_t followerID() const { return _followerID; }
    std::string_view patrolDirection() const { return _patrol.direction(); }

    MapSquare home; ///< wherever it walks
    Ref<KrMapMech> view;
    bool gotDamaged = false; ///< by an explosion

private:
    void show(const EnemyPatrol::Motion& motion);
    EnemyPatrol _patrol;
    uint32_t _followerID = 0;
};
