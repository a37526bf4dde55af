#pragma once

#include "client/battle/BattleData.h"
#include "runtime/base/Object.h"

class KrDataManager;
class KrReplayData;
class Value;

// Replays come as texts. What isn't understood in them is left out.

Ref<KrReplayData> readReplay(const Value& replay, const KrDataManager& data); ///< with the user as side 1
FloorBuffs readFloorBuffs(const KrReplayData& replay);
