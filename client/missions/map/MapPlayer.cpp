#include "client/missions/map/MapPlayer.h"

void MapPlayer::createPlayerMech() { unbuilt("KrScreenMissionBaseMap.createPlayerMech"); }
void MapPlayer::entryHandler() { unbuilt("KrScreenMissionBaseMap.entryHandler"); }
void MapPlayer::destroyPlayerMech() { unbuilt("KrScreenMissionBaseMap.destroyPlayerMech"); }
