#include "client/missions/map/MapHazards.h"

void MapHazards::removeTurret(MapSquare) { unbuilt("KrScreenMissionBaseMap.removeTurret"); }
void MapHazards::turretsHandler() { unbuilt("KrScreenMissionBaseMap.turretsHandler"); }
void MapHazards::turretShotsHandler() { unbuilt("KrScreenMissionBaseMap.turretShotsHandler"); }
void MapHazards::damageFloorsHandler() { unbuilt("KrScreenMissionBaseMap.damageFloorsHandler"); }
