#include "client/battle/flow/BattleSetup.h"

void BattleSetup::reset() { activatePlayer2Entry = false; }

void BattleSetup::startNewBattleSuccess(bool) { unbuilt("KrScreenBattle.startNewBattleSuccess"); }
void BattleSetup::startNewBattleSuccessSub() { unbuilt("KrScreenBattle.startNewBattleSuccessSub"); }
void BattleSetup::screenVSStartedClosing() { unbuilt("KrScreenBattle.screenVSStartedClosing"); }
void BattleSetup::screenVSIsClosed() { unbuilt("KrScreenBattle.screenVSIsClosed"); }
void BattleSetup::stompUnlockedPopUpClosed() { unbuilt("KrScreenBattle.stompUnlockedPopUpClosed"); }
void BattleSetup::createPlayer2Entry() { unbuilt("KrScreenBattle.createPlayer2Entry"); }
void BattleSetup::forcePlayerJumpFramesDelayHandler() { unbuilt("KrScreenBattle.forcePlayerJumpFramesDelayHandler"); }
void BattleSetup::player2EntryAnimationEnded(bool) { unbuilt("KrScreenBattle.player2EntryAnimationEnded"); }
