#include "client/missions/map/MapExplosionChains.h"

void MapExplosionChains::activateExplosionChain(MapSquare) { unbuilt("KrScreenMissionBaseMap.activateExplosionChain"); }
void MapExplosionChains::explosionChainHandler() { unbuilt("KrScreenMissionBaseMap.explosionChainHandler"); }
void MapExplosionChains::explosiveChainProgressUpdate(const std::vector<uint32_t>&) {
    unbuilt("KrScreenMissionBaseMap.explosiveChainProgressUpdate");
}
