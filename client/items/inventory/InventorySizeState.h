#pragma once

#include <cstdint>

class Value;

/// How many items the inventory holds, and what more room costs.
struct InventorySizeState {
    InventorySizeState() = default;
    explicit InventorySizeState(const Value& serverObject);

    int32_t maxSize = 100;
    int32_t expansionTokensCost = 0;
    int32_t expansionSlotsIncrease = 0;
    double gracePeriodFinishTime = 0; ///< in the server's seconds, 0 for none
    bool isInGracePeriod() const { return gracePeriodFinishTime > 0; }
};
