#include "client/missions/map/MapObjects.h"

void MapObjects::createMap(bool) { unbuilt("KrScreenMissionBaseMap.createMap"); }
void MapObjects::cleanMap() { unbuilt("KrScreenMissionBaseMap.cleanMap"); }
std::string MapObjects::getMapStepCodeForWalking(MapSquare) const { return unbuilt("KrScreenMissionBaseMap.getMapStepCodeForWalking"); }
Point MapObjects::centreOf(MapSquare) const { return unbuilt("KrScreenMissionBaseMap.centreOf"); }
void MapObjects::createDirt(Point, uint32_t) { unbuilt("KrScreenMissionBaseMap.createDirt"); }
void MapObjects::destroyMapObject(MapSquare, bool) { unbuilt("KrScreenMissionBaseMap.destroyMapObject"); }
void MapObjects::destroyMapObjectHandler() { unbuilt("KrScreenMissionBaseMap.destroyMapObjectHandler"); }
void MapObjects::destroyMapObjectHandlerComplete() { unbuilt("KrScreenMissionBaseMap.destroyMapObjectHandlerComplete"); }
void MapObjects::createExplosion(Point) { unbuilt("KrScreenMissionBaseMap.createExplosion"); }
void MapObjects::refreshFloor() { unbuilt("KrScreenMissionBaseMap.refreshFloor"); }
void MapObjects::removeFloor() { unbuilt("KrScreenMissionBaseMap.removeFloor"); }
void MapObjects::activateMapMarker(MapSquare, std::string_view) { unbuilt("KrScreenMissionBaseMap.activateMapMarker"); }
