#include "client/missions/map/MapExit.h"

void MapExit::abortClickedSub() { unbuilt("KrScreenMissionBaseMap.abortClickedSub"); }
void MapExit::abortMissionClicked() { unbuilt("KrScreenMissionBaseMap.abortMissionClicked"); }
void MapExit::abortingMission() { unbuilt("KrScreenMissionBaseMap.abortingMission"); }
void MapExit::missionAborted(uint32_t, int32_t, const Ref<KrLevelUpData>&) { unbuilt("KrScreenMissionBaseMap.missionAborted"); }
void MapExit::openReviveDialog() { unbuilt("KrScreenMissionBaseMap.openReviveDialog"); }
void MapExit::reviveClicked() { unbuilt("KrScreenMissionBaseMap.reviveClicked"); }
void MapExit::reviveCancelled() { unbuilt("KrScreenMissionBaseMap.reviveCancelled"); }
void MapExit::reviveSuccessful() { unbuilt("KrScreenMissionBaseMap.reviveSuccessful"); }
void MapExit::notifyUserSelectedNextMission() { unbuilt("KrScreenMissionBaseMap.notifyUserSelectedNextMission"); }
void MapExit::exitScreen() { unbuilt("KrScreenMissionBaseMap.exitScreen"); }
