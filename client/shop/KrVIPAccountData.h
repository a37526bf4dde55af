#pragma once

#include "client/common/Unbuilt.h"
#include "client/rewards/KrRewardData.h"

/// The player's VIP state.
class KrVIPAccountData final : public Object {
public:
    Ref<KrRewardData> vipReward() const { return unbuilt("KrVIPAccountData.vipReward"); }
    void resetReward() { unbuilt("KrVIPAccountData.resetReward"); }
    void notifyVIPAccountUpdated(double, const Ref<KrRewardData>&) { unbuilt("KrVIPAccountData.notifyVIPAccountUpdated"); }
};
