#include "client/battle/rules/BattleReport.h"

#include "client/common/Unbuilt.h"

void BattleReport::initialize(const Fight&) { unbuilt("KrScreenBattle.initializeBattleReport"); }
void BattleReport::addBattleReportData(const Fight&, uint32_t, int32_t) { unbuilt("KrScreenBattle.addBattleReportData"); }
void BattleReport::addBattleReportReplayAction(const Fight&, const KrReplayAction&) {
    unbuilt("KrScreenBattle.addBattleReportReplayAction");
}
void BattleReport::addBattleReportStatuses(const Fight&) { unbuilt("KrScreenBattle.addBattleReportStatuses"); }
int32_t BattleReport::getBattleReportNumberOfShotsFiredByComputer() const {
    return unbuilt("KrScreenBattle.getBattleReportNumberOfShotsFiredByComputer");
}
