#pragma once

#include "client/battle/BattleSubject.h"

#include <set>

class KrMissionMechStats;

/// A mission whose base map is hidden: one battle screen for all its fights, which come as waves.
class BattleMission final : public BattleSubject {
public:
    explicit BattleMission(KrScreenBattle& screen) : BattleSubject(screen) {}

    void initHiddenBaseMission(); ///< the player waits for the first enemy
    bool isHiddenBaseMission() const { return _hiddenBaseMission; }
    bool isToWaitForDirector(); ///< a fight begins when the screens director has done its tasks
    bool hasMoreWaves() const;  ///< after the enemy on the field
    void initWaveText(uint32_t currentWave, uint32_t wavesTotal);
    void baseUpgradeUsed(std::string_view upgradeName, const Ref<KrMissionMechStats>& mechStats);
    void initUpgradeAnimation(const std::string& upgradeName);
    void beginEndBattleSequencesForHiddenBases();
    void hiddenBaseMissionCompleted();

private:
    void screensDirectorFinishedAllTasks();
    void upgradeArrived(const std::string& upgradeName, bool animated);

    bool _hiddenBaseMission = false;
    bool _startNewBattleSuccessSubDelayed = false;
    std::set<std::string, std::less<>> _recentBaseUpgrades; // of this wave
};
