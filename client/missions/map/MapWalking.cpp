#include "client/missions/map/MapWalking.h"

void MapWalking::mapHitAreaClicked(int32_t, int32_t, bool) { unbuilt("KrScreenMissionBaseMap.mapHitAreaClicked"); }
void MapWalking::playerWalkingHandler() { unbuilt("KrScreenMissionBaseMap.playerWalkingHandler"); }
bool MapWalking::isWalking() const { return unbuilt("KrScreenMissionBaseMap.isWalking"); }
