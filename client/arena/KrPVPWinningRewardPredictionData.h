#pragma once

#include "client/common/Unbuilt.h"
#include "runtime/base/Object.h"

class Value;

/// What the next win in the arena will bring.
class KrPVPWinningRewardPredictionData final : public Object {
public:
    void updateData(const Value&) { unbuilt("KrPVPWinningRewardPredictionData.updateData"); }
};
