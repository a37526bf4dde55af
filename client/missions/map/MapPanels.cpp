#include "client/missions/map/MapPanels.h"

void MapPanels::refresh() { unbuilt("KrScreenMissionBaseMap.refresh"); }
void MapPanels::changeMech(uint32_t) { unbuilt("KrScreenMissionBaseMap.changeMech"); }
