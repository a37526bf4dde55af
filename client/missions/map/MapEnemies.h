#pragma once

#include "client/missions/MapSubject.h"

/// Enemies on patrol, the battles against them, and the way back from those.
class MapEnemies final : public MapSubject {
public:
    explicit MapEnemies(KrScreenMissionBaseMap& screen) : MapSubject(screen) {}

    void startBattle(MapSquare square);
    void battleEnded();
    void battleEndedForHiddenBase();
    void playerLostSuccessful();
    void removeEnemyMech(MapSquare square);
    void showEnemyMechDamage(MapSquare square);

    // Every tick.
    void enemyMechsHandler();
    void chatBubbleHandler();
};
