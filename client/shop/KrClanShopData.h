#pragma once

#include "runtime/base/Object.h"

#include <cstdint>

/// What the clan shop sells for clan coins, and the wallet shop for Kin.
class KrClanShopData final : public Object {
public:
    static constexpr int32_t TYPE_TOKENS = 0, TYPE_ITEM_BOX = 1, TYPE_GOLD = 2, TYPE_MECH = 3, TYPE_ITEM = 4, TYPE_PREMIUM_ACCOUNT = 6;

    uint32_t clanShopID = 0;
    int32_t itemType = TYPE_TOKENS;
    uint32_t itemID = 0; ///< of that type; for tokens, how many
    uint32_t price = 0;
};
