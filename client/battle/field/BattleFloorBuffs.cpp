#include "client/battle/field/BattleFloorBuffs.h"

#include "client/battle/field/KrFloorBuff.h"

BattleFloorBuffs::BattleFloorBuffs(KrScreenBattle& screen) : BattleSubject(screen) {}
BattleFloorBuffs::~BattleFloorBuffs() = default;

void BattleFloorBuffs::createFloorBuffs() { unbuilt("KrScreenBattle.createFloorBuffs"); }
void BattleFloorBuffs::refreshFloorBuffEffects() { unbuilt("KrScreenBattle.refreshFloorBuffEffects"); }
void BattleFloorBuffs::removeFloorBuffs() { unbuilt("KrScreenBattle.removeFloorBuffs"); }
KrFloorBuff* BattleFloorBuffs::at(int32_t) const { return unbuilt("KrScreenBattle.at"); }
