#include "client/battle/actions/BattleHits.h"

void BattleHits::reset() {
    lastHPBeforeRepairDrone = 0;
    takeDamage_effectType.clear();
    _refreshBars = _performAction = false;
}

void BattleHits::setNewDataForAttacker() { unbuilt("KrScreenBattle.setNewDataForAttacker"); }
void BattleHits::setNewUsesForAttacker(std::string_view, uint32_t) { unbuilt("KrScreenBattle.setNewUsesForAttacker"); }
void BattleHits::setNewDataForDefender(bool) { unbuilt("KrScreenBattle.setNewDataForDefender"); }
void BattleHits::attackEnded(bool) { unbuilt("KrScreenBattle.attackEnded"); }
void BattleHits::attackEndedSub(bool) { unbuilt("KrScreenBattle.attackEndedSub"); }
void BattleHits::takeDamage(const Hit&) { unbuilt("KrScreenBattle.takeDamage"); }
void BattleHits::destroyDefendingMech(uint32_t, uint32_t) { unbuilt("KrScreenBattle.destroyDefendingMech"); }
void BattleHits::mechDestroyedAnimationDone() { unbuilt("KrScreenBattle.mechDestroyedAnimationDone"); }
