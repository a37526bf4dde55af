#pragma once

#include "client/missions/MapSubject.h"
#include "client/upgrade/KrLevelUpData.h"

/// What the server hears of a mission, what it gives for it, and the mission's end.
class MapReports final : public MapSubject {
public:
    explicit MapReports(KrScreenMissionBaseMap& screen) : MapSubject(screen) {}

    void addProgress(int32_t position); ///< a square that is cleared, or 0 after a battle that has changed the mechs
    void progressAdded(const std::string& upgrade, uint32_t goldReward, uint32_t xpReward = 0);
    uint32_t getEnemiesTotal() const;
    uint32_t getEnemiesRemained() const;
    uint32_t getEnemiesDestroyed() const;

    void checkIfMissionIsComplete();
    bool isMissionComplete() const { return unbuilt("KrScreenMissionBaseMap.isMissionComplete"); } ///< all is done, and the reward comes
    bool hasRewards() const { return unbuilt("KrScreenMissionBaseMap.hasRewards"); }
    void missionCompletedHandler(); ///< every tick
    void missionCompletedSuccess(const Value& lootData, const Ref<KrLevelUpData>& levelUpData = {});
    bool missionCompletedAnimationActive() const;
    int32_t getNextMissionRecommendationSlot() const; ///< or -1
    bool shouldShowNextMissionButtonInMissionCompleteScreen() const { return getNextMissionRecommendationSlot() > 0; }
    void missionFailedClicked();
    void trackMissionEvent(std::string_view action); ///< "Complete", "Abort", "Revive"
};
