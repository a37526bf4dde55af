#pragma once

#include "client/common/Unbuilt.h"
#include "runtime/base/Object.h"

#include <cstdint>
#include <string_view>
#include <vector>

/// Discounts that grow with each purchase of the same item box.
class KrChainDiscountsResolver final : public Object {
public:
    std::vector<int32_t> getActiveChainDiscountGachaMachineIDs() {
        return unbuilt("KrChainDiscountsResolver.getActiveChainDiscountGachaMachineIDs");
    }
    uint32_t getCurrentDiscount(int32_t) const { return unbuilt("KrChainDiscountsResolver.getCurrentDiscount"); }
    uint32_t getActiveChainDiscountSecondsLeft(int32_t) const {
        return unbuilt("KrChainDiscountsResolver.getActiveChainDiscountSecondsLeft");
    }
    void setChainDiscountsDataString(std::string_view) { unbuilt("KrChainDiscountsResolver.setChainDiscountsDataString"); }
    void gachaMachineBought(int32_t) { unbuilt("KrChainDiscountsResolver.gachaMachineBought"); }
};
