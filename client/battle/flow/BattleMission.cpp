#include "client/battle/flow/BattleMission.h"

void BattleMission::initHiddenBaseMission() { unbuilt("KrScreenBattle.initHiddenBaseMission"); }
bool BattleMission::isToWaitForDirector() { return unbuilt("KrScreenBattle.isToWaitForDirector"); }
void BattleMission::initWaveText(uint32_t, uint32_t) { unbuilt("KrScreenBattle.initWaveText"); }
void BattleMission::baseUpgradeUsed(std::string_view, const Ref<KrMissionMechStats>&) { unbuilt("KrScreenBattle.baseUpgradeUsed"); }
void BattleMission::initUpgradeAnimation(std::string_view) { unbuilt("KrScreenBattle.initUpgradeAnimation"); }
void BattleMission::screensDirectorFinishedAllTasks() { unbuilt("KrScreenBattle.screensDirectorFinishedAllTasks"); }
void BattleMission::beginEndBattleSequencesForHiddenBases() { unbuilt("KrScreenBattle.beginEndBattleSequencesForHiddenBases"); }
void BattleMission::hiddenBaseMissionCompleted() { unbuilt("KrScreenBattle.hiddenBaseMissionCompleted"); }
