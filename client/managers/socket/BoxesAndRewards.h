#pragma once

#include "client/common/ManagerAccess.h"

#include <cstdint>
#include <vector>

class KrRewardData;
class Value;

/// The item boxes that the server sells, and rewards that are credited without a battle or quest.
class BoxesAndRewards : protected virtual ManagerAccess {
public:
    void setGachaMachinesData(const Value& list);

    struct GivenItems {
        std::vector<int32_t> itemIDs;
        std::vector<uint32_t> playerItemIDs;
    };
    GivenItems applyRewardPremium(const KrRewardData& reward); ///< credits it, and says which items came with it
};
