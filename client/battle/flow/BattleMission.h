#pragma once

#include "client/battle/BattleSubject.h"

#include <set>
#include <string>

class KrMissionMechStats;

/// A mission whose base map is hidden: one battle screen for all its fights, which come as waves.
class BattleMission final : public BattleSubject {
public:
    explicit BattleMission(KrScreenBattle& screen) : BattleSubject(screen) {}

    void initHiddenBaseMission(); ///< the user's mech stands ready before there is an opponent
    bool isHiddenBaseMission() const { return _hiddenBaseMission; }

    // A wave.
    bool isToWaitForDirector(); ///< one begins when the screens director has done its tasks; then it is announced
    void screensDirectorFinishedAllTasks();
    void initWaveText(uint32_t currentWave, uint32_t wavesTotal);
    void beginEndBattleSequencesForHiddenBases();
    void hiddenBaseMissionCompleted();

    // Upgrades that the base map uses meanwhile. Each kind flies to its bar once a wave.
    void baseUpgradeUsed(std::string_view upgradeName, const Ref<KrMissionMechStats>& mechStats);
    void initUpgradeAnimation(const std::string& upgradeName);

private:
    void announceWave();
    void upgradeArrived(std::string_view upgradeName);

    bool _hiddenBaseMission = false;
    bool _waveWaitsForDirector = false;
    std::set<std::string, std::less<>> _recentUpgrades; // of this wave
};
