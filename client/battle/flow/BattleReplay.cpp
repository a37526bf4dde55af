#include "client/battle/flow/BattleReplay.h"

void BattleReplay::reset() {
    _replayActionSlot = 0;
    _replayActionCooldown = REPLAY_COOLDOWN;
    _replayActionCooldownHandler = false;
}

void BattleReplay::playReplayAction() { unbuilt("KrScreenBattle.playReplayAction"); }
void BattleReplay::replayActionCooldownHandler() { unbuilt("KrScreenBattle.replayActionCooldownHandler"); }
void BattleReplay::endReplay() { unbuilt("KrScreenBattle.endReplay"); }
