#pragma once

#include "runtime/base/Object.h"
#include "runtime/value/Value.h"

class KrRewardData;

/// The end of a battle that the server ran. Totals are the player's after the battle.
class KrBattleResultData final : public Object {
public:
    explicit KrBattleResultData(const Value& message);
    ~KrBattleResultData() override;

    int32_t totalPlayerGold = 0;
    int32_t totalPlayerXP = 0;
    int32_t totalPlayerNukes = 0;
    Ref<KrRewardData> reward;
    int32_t ladderProgress = 0;
    uint32_t currentSeasonHighestLadderProgress = 0;
    Value replay;
    int32_t totalCalls = 0; ///< its number among the battle's messages
    bool rewardReduced = false;
    uint32_t rankingListPosition = 0;
};
