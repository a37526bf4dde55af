#pragma once

#include "client/common/Unbuilt.h"
#include "runtime/base/Object.h"

class Value;

/// What the next win in the arena will bring.
class KrPVPWinningRewardPredictionData final : public Object {
public:
    uint32_t highRewardsLeftToday() const { return unbuilt("KrPVPWinningRewardPredictionData.highRewardsLeftToday"); }
    void updateData(const Value&) { unbuilt("KrPVPWinningRewardPredictionData.updateData"); }
};
