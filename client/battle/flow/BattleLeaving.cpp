#include "client/battle/flow/BattleLeaving.h"

void BattleLeaving::quitClicked() { unbuilt("KrScreenBattle.quitClicked"); }
void BattleLeaving::tryToQuitBattle() { unbuilt("KrScreenBattle.tryToQuitBattle"); }
void BattleLeaving::quitBattleVSPlayerConfirmed() { unbuilt("KrScreenBattle.quitBattleVSPlayerConfirmed"); }
void BattleLeaving::quitBattleVSComputerConfirmed() { unbuilt("KrScreenBattle.quitBattleVSComputerConfirmed"); }
void BattleLeaving::surrender() { unbuilt("KrScreenBattle.surrender"); }
void BattleLeaving::surrenderSuccess() { unbuilt("KrScreenBattle.surrenderSuccess"); }
void BattleLeaving::opponentQuitBattle() { unbuilt("KrScreenBattle.opponentQuitBattle"); }
bool BattleLeaving::allowWaitingForBattleResultPopup() const { return unbuilt("KrScreenBattle.allowWaitingForBattleResultPopup"); }
void BattleLeaving::closeScreen() { unbuilt("KrScreenBattle.closeScreen"); }
void BattleLeaving::closeScreenSuccess() { unbuilt("KrScreenBattle.closeScreenSuccess"); }
void BattleLeaving::cleanBattle(bool) { unbuilt("KrScreenBattle.cleanBattle"); }
void BattleLeaving::cleanBattleField() { unbuilt("KrScreenBattle.cleanBattleField"); }
