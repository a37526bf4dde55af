#pragma once

#include "runtime/base/Object.h"

#include <cstdint>
#include <string>

/// A whole mech that the shop sells.
class KrMechShopData final : public Object {
public:
    int32_t packageID = 0;
    uint32_t starterPackID = 0; ///< the pack with its items
    uint32_t tokensCost = 0;
    uint32_t goldCost = 0;
    std::string mechName;
    std::string description;
    bool isActive = false;
};
