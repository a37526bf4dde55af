#include "client/missions/map/MapEnemies.h"

void MapEnemies::startBattle(MapSquare) { unbuilt("KrScreenMissionBaseMap.startBattle"); }
void MapEnemies::battleEnded() { unbuilt("KrScreenMissionBaseMap.battleEnded"); }
void MapEnemies::battleEndedForHiddenBase() { unbuilt("KrScreenMissionBaseMap.battleEndedForHiddenBase"); }
void MapEnemies::playerLostSuccessful() { unbuilt("KrScreenMissionBaseMap.playerLostSuccessful"); }
void MapEnemies::removeEnemyMech(MapSquare) { unbuilt("KrScreenMissionBaseMap.removeEnemyMech"); }
void MapEnemies::showEnemyMechDamage(MapSquare) { unbuilt("KrScreenMissionBaseMap.showEnemyMechDamage"); }
void MapEnemies::enemyMechsHandler() { unbuilt("KrScreenMissionBaseMap.enemyMechsHandler"); }
void MapEnemies::chatBubbleHandler() { unbuilt("KrScreenMissionBaseMap.chatBubbleHandler"); }
