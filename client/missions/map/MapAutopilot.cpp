#include "client/missions/map/MapAutopilot.h"

bool MapAutopilot::autopilotActive() const { return unbuilt("KrScreenMissionBaseMap.autopilotActive"); }
void MapAutopilot::initAutoplayAndGameSpeedPanel() { unbuilt("KrScreenMissionBaseMap.initAutoplayAndGameSpeedPanel"); }
void MapAutopilot::activateUserAutopilot() { unbuilt("KrScreenMissionBaseMap.activateUserAutopilot"); }
