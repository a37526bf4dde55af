#include "client/battle/flow/BattleTaunts.h"

void BattleTaunts::tauntClicked(uint32_t) { unbuilt("KrScreenBattle.tauntClicked"); }
void BattleTaunts::activateTaunt(uint32_t, uint32_t) { unbuilt("KrScreenBattle.activateTaunt"); }
void BattleTaunts::chatBubblesHandler() { unbuilt("KrScreenBattle.chatBubblesHandler"); }
