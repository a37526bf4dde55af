#pragma once

#include "runtime/base/Object.h"

#include <cstdint>
#include <string>

/// What the clan shop sells for clan coins, and the wallet shop for Kin.
class KrClanShopData final : public Object {
public:
    uint32_t clanShopID = 0;
    std::string itemType;
    int32_t itemID = 0;
    uint32_t price = 0;
};
