#include "client/battle/flow/BattleFinishMoves.h"

void BattleFinishMoves::reset() { allowFinishMoves = waitingForFinishMove = false; }

void BattleFinishMoves::setAllowFinishMoves() { unbuilt("KrScreenBattle.setAllowFinishMoves"); }
void BattleFinishMoves::showFinishMovesInterface() { unbuilt("KrScreenBattle.showFinishMovesInterface"); }
void BattleFinishMoves::activateFinishMove(uint32_t) { unbuilt("KrScreenBattle.activateFinishMove"); }
void BattleFinishMoves::finish8AnimationEnded() { unbuilt("KrScreenBattle.finish8AnimationEnded"); }
void BattleFinishMoves::stompFinishAnimDone() { unbuilt("KrScreenBattle.stompFinishAnimDone"); }
void BattleFinishMoves::showPostFinishMoveAnnouncer() { unbuilt("KrScreenBattle.showPostFinishMoveAnnouncer"); }
void BattleFinishMoves::activateFinishBackgroundDarkness() { unbuilt("KrScreenBattle.activateFinishBackgroundDarkness"); }
void BattleFinishMoves::finishBackgroundDarknessHandler() { unbuilt("KrScreenBattle.finishBackgroundDarknessHandler"); }
