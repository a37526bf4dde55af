#pragma once

#include "client/missions/MapSubject.h"
#include "client/upgrade/levels/KrLevelUpData.h"
#include "runtime/display/Clip.h"

/// What the server hears of a mission, what it gives for it, and the mission's end.
class MapReports final : public MapSubject {
public:
    explicit MapReports(KrScreenMissionBaseMap& screen);

    void addProgress(int32_t position); ///< a square that is cleared, or 0 after a battle that has changed the mechs
    void progressAdded(const std::string& upgrade, uint32_t goldReward, uint32_t xpReward = 0);
    // Enemies of the whole mission.
    uint32_t getEnemiesTotal() const;
    uint32_t getEnemiesRemained() const;
    uint32_t getEnemiesDestroyed() const { return getEnemiesTotal() - getEnemiesRemained(); }

    void checkIfMissionIsComplete();
    bool isMissionComplete() const { return _missionCompleted; } ///< all is done, and the reward comes
    bool hasRewards() const { return _missionCompletedGotRewardsData; }
    void missionCompletedHandler(); ///< every tick
    void missionCompletedSuccess(const Value& lootData, const Ref<KrLevelUpData>& levelUpData = {});
    bool missionCompletedAnimationActive() const { return _missionCompletedStatus != Status::None; }
    int32_t getNextMissionRecommendationSlot() const; ///< or -1
    bool shouldShowNextMissionButtonInMissionCompleteScreen() const;
    void missionFailedClicked();
    void trackMissionEvent(std::string_view action); ///< "Complete", "Abort", "Revive"

    void reset() override;

private:
    enum class Status { None, Wait1, In, Wait2, Out }; // of the banner's two halves
    void enter(Status status);
    void moveIn();
    void moveOut();
    void reportCompletion();
    void completeTutorialMission();
    uint32_t completedCampaign() const;

    Clip &mcCompleted1, &mcCompleted2;
    const double _target1, _target2; // their heights
    bool _missionCompleted = false, _missionCompletedGotRewardsData = false;
    Status _missionCompletedStatus = Status::None;
    uint32_t _missionCompletedFrameCounter = 0;
    uint32_t _reports = 0; // of this mission's completion, which the server doesn't believe
};
