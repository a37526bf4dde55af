#include "client/battle/flow/BattleEnd.h"

void BattleEnd::reset() {
    battleResult.clear();
    _battleResult.reset();
    giveTutorialItemAfterBattle1 = giveTutorialItemAfterBattle2 = _triggerOnSpot = false;
}

void BattleEnd::battleIsOver(std::string_view) { unbuilt("KrScreenBattle.battleIsOver"); }
void BattleEnd::finishBattleVSComputerLocally() { unbuilt("KrScreenBattle.finishBattleVSComputerLocally"); }
void BattleEnd::finishBattleVSComputerSuccess(int32_t, int32_t, int32_t, int32_t, const std::vector<Ref<KrPlayerItemData>>&, int32_t,
                                              const Ref<KrLevelUpData>&) {
    unbuilt("KrScreenBattle.finishBattleVSComputerSuccess");
}
void BattleEnd::battleResultSuccess(const BattleOutcome&) { unbuilt("KrScreenBattle.battleResultSuccess"); }
void BattleEnd::performFinishBattleOperations(std::string_view, const BattleOutcome&) {
    unbuilt("KrScreenBattle.performFinishBattleOperations");
}
bool BattleEnd::isFightingClanBoss() { return unbuilt("KrScreenBattle.isFightingClanBoss"); }
void BattleEnd::resetBattleEndedPlayerMechStats() { unbuilt("KrScreenBattle.resetBattleEndedPlayerMechStats"); }
void BattleEnd::updateBattleEndedPlayerMechStats() { unbuilt("KrScreenBattle.updateBattleEndedPlayerMechStats"); }
