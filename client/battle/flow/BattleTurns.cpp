#include "client/battle/flow/BattleTurns.h"

void BattleTurns::reset() {
    interfaceEnabled = true;
    skipStartNewActionEnbaleInterface = _timerNotice = _endTurnDelayHandler = false;
}

void BattleTurns::tryToStartFirstTurn() { unbuilt("KrScreenBattle.tryToStartFirstTurn"); }
void BattleTurns::startNewTurn() { unbuilt("KrScreenBattle.startNewTurn"); }
void BattleTurns::endTurnSuccess(bool, bool) { unbuilt("KrScreenBattle.endTurnSuccess"); }
void BattleTurns::endTurnDelayHandler() { unbuilt("KrScreenBattle.endTurnDelayHandler"); }
void BattleTurns::timerNotice() { unbuilt("KrScreenBattle.timerNotice"); }
void BattleTurns::timerEnded() { unbuilt("KrScreenBattle.timerEnded"); }
void BattleTurns::clientSideTimerEnded() { unbuilt("KrScreenBattle.clientSideTimerEnded"); }
void BattleTurns::notMyTurn() { unbuilt("KrScreenBattle.notMyTurn"); }
void BattleTurns::enableInterface(std::string_view) { unbuilt("KrScreenBattle.enableInterface"); }
void BattleTurns::disableInterface(std::string_view) { unbuilt("KrScreenBattle.disableInterface"); }
void BattleTurns::showInterface(std::string_view) { unbuilt("KrScreenBattle.showInterface"); }
void BattleTurns::hideInterface(bool, bool, std::string_view) { unbuilt("KrScreenBattle.hideInterface"); }
void BattleTurns::refreshMechsDepth() { unbuilt("KrScreenBattle.refreshMechsDepth"); }
void BattleTurns::enableTopInterfaceButtons() { unbuilt("KrScreenBattle.enableTopInterfaceButtons"); }
