#pragma once

#include "client/common/ManagerAccess.h"

#include <cstdint>
#include <string_view>

/// What else the shop sells: gold, perks and colours, premium time, mechs; and the clan's and the wallet's shop.
class ShopGoods : protected virtual ManagerAccess {
public:
    void showGoldPackages(std::string_view source = "", int32_t targetID = 0);
    void showCustomization(std::string_view source);
    void showPremium(std::string_view source);
    void showMechs(std::string_view source = "");
    void showClanShop(std::string_view source = "", bool walletShop = false);
};
