#pragma once

#include "client/battle/BattleSubject.h"

class KrMissionMechStats;

/// A mission whose base map is hidden: one battle screen for all its fights, which come as waves.
class BattleMission final : public BattleSubject {
public:
    explicit BattleMission(KrScreenBattle& screen) : BattleSubject(screen) {}

    void initHiddenBaseMission();
    bool isHiddenBaseMission() const { return _hiddenBaseMission; }
    bool isToWaitForDirector(); ///< a fight begins when the screens director has done its tasks
    void initWaveText(uint32_t currentWave, uint32_t wavesTotal);
    void baseUpgradeUsed(std::string_view upgradeName, const Ref<KrMissionMechStats>& mechStats);
    void initUpgradeAnimation(std::string_view upgradeName);
    void screensDirectorFinishedAllTasks();
    void beginEndBattleSequencesForHiddenBases();
    void hiddenBaseMissionCompleted();

private:
    bool _hiddenBaseMission = false;
};
