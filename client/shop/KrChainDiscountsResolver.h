#pragma once

#include "client/common/Unbuilt.h"
#include "runtime/base/Object.h"

#include <cstdint>

/// Discounts that grow with each purchase of the same item box.
class KrChainDiscountsResolver final : public Object {
public:
    void setChainDiscountsDataString(std::string_view) { unbuilt("KrChainDiscountsResolver.setChainDiscountsDataString"); }
    void gachaMachineBought(int32_t) { unbuilt("KrChainDiscountsResolver.gachaMachineBought"); }
};
