#pragma once

#include "client/common/ManagerAccess.h"

#include <cstdint>
#include <vector>

class KrRewardData;
class Value;

/// The boxes and tokens that the server sells, and rewards that are credited without a battle or quest.
class BoxesAndRewards : protected virtual ManagerAccess {
public:
    void setGachaMachinesData(const Value& list);
    void setTokenPackages(const Value& list); ///< those of this platform; without a list the last ones stay

    struct GivenItems {
        std::vector<int32_t> itemIDs;
        std::vector<uint32_t> playerItemIDs;
    };
    GivenItems applyRewardPremium(const KrRewardData& reward); ///< credits it, and says which items came with it
};
