#include "client/battle/flow/BattleMechSwitch.h"

void BattleMechSwitch::switchMechClicked(uint32_t) { unbuilt("KrScreenBattle.switchMechClicked"); }
void BattleMechSwitch::switchMechLocally(uint32_t) { unbuilt("KrScreenBattle.switchMechLocally"); }
void BattleMechSwitch::switchMechLocallySub(uint32_t) { unbuilt("KrScreenBattle.switchMechLocallySub"); }
void BattleMechSwitch::switchMechSuccess(uint32_t) { unbuilt("KrScreenBattle.switchMechSuccess"); }
void BattleMechSwitch::spawnMech(uint32_t, uint32_t) { unbuilt("KrScreenBattle.spawnMech"); }
void BattleMechSwitch::resumeBattleAfterSpawningHandler() { unbuilt("KrScreenBattle.resumeBattleAfterSpawningHandler"); }
void BattleMechSwitch::mechDestroyedSuccess() { unbuilt("KrScreenBattle.mechDestroyedSuccess"); }
