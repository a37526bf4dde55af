#include "client/battle/field/BattleCamera.h"

void BattleCamera::reset() { _refreshBattleView_low_frames = 0; }

void BattleCamera::battleViewHandler() { unbuilt("KrScreenBattle.battleViewHandler"); }
void BattleCamera::zoomClicked() { unbuilt("KrScreenBattle.zoomClicked"); }
