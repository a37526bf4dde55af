#include "client/missions/map/MapPickups.h"

void MapPickups::createMapPickups(MapSquare, std::string_view, std::string_view, uint32_t) {
    unbuilt("KrScreenMissionBaseMap.createMapPickups");
}
void MapPickups::createGoldReward() { unbuilt("KrScreenMissionBaseMap.createGoldReward"); }
void MapPickups::createXpReward() { unbuilt("KrScreenMissionBaseMap.createXpReward"); }
void MapPickups::refreshLootGoldAndXp() { unbuilt("KrScreenMissionBaseMap.refreshLootGoldAndXp"); }
void MapPickups::removeLootPickup() { unbuilt("KrScreenMissionBaseMap.removeLootPickup"); }
void MapPickups::removeAll() { unbuilt("KrScreenMissionBaseMap.removeAll"); }
void MapPickups::tick() { unbuilt("KrScreenMissionBaseMap.tick"); }
