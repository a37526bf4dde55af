#include "client/missions/map/MapReports.h"

void MapReports::addProgress(int32_t) { unbuilt("KrScreenMissionBaseMap.addProgress"); }
void MapReports::progressAdded(const std::string&, uint32_t, uint32_t) { unbuilt("KrScreenMissionBaseMap.progressAdded"); }
uint32_t MapReports::getEnemiesTotal() const { return unbuilt("KrScreenMissionBaseMap.getEnemiesTotal"); }
uint32_t MapReports::getEnemiesRemained() const { return unbuilt("KrScreenMissionBaseMap.getEnemiesRemained"); }
uint32_t MapReports::getEnemiesDestroyed() const { return unbuilt("KrScreenMissionBaseMap.getEnemiesDestroyed"); }
void MapReports::checkIfMissionIsComplete() { unbuilt("KrScreenMissionBaseMap.checkIfMissionIsComplete"); }
void MapReports::missionCompletedHandler() { unbuilt("KrScreenMissionBaseMap.missionCompletedHandler"); }
void MapReports::missionCompletedSuccess(const Value&, const Ref<KrLevelUpData>&) {
    unbuilt("KrScreenMissionBaseMap.missionCompletedSuccess");
}
bool MapReports::missionCompletedAnimationActive() const { return unbuilt("KrScreenMissionBaseMap.missionCompletedAnimationActive"); }
int32_t MapReports::getNextMissionRecommendationSlot() const { return unbuilt("KrScreenMissionBaseMap.getNextMissionRecommendationSlot"); }
void MapReports::missionFailedClicked() { unbuilt("KrScreenMissionBaseMap.missionFailedClicked"); }
void MapReports::trackMissionEvent(std::string_view) { unbuilt("KrScreenMissionBaseMap.trackMissionEvent"); }
