#pragma once

#include "client/common/ManagerArea.h"

#include <cstdint>
#include <vector>

class KrRewardData;

/// Rewards for premium time and watched videos. They are credited at once, without the reward display.
class PremiumRewards final : public ManagerArea {
public:
    struct GivenItems {
        std::vector<int32_t> itemIDs;
        std::vector<uint32_t> playerItemIDs;
    };
    GivenItems applyRewardPremium(const KrRewardData& reward);
};
