#include "client/battle/controls/KrBattleTimerDisplay.h"

#include "client/common/Unbuilt.h"

void KrBattleTimerDisplay::updateTimerDisplay(uint32_t) { unbuilt("KrBattleTimerDisplay.updateTimerDisplay"); }
void KrBattleTimerDisplay::showDigits() { unbuilt("KrBattleTimerDisplay.showDigits"); }
void KrBattleTimerDisplay::showTimeEnded() { unbuilt("KrBattleTimerDisplay.showTimeEnded"); }
void KrBattleTimerDisplay::showDisabled() { unbuilt("KrBattleTimerDisplay.showDisabled"); }
