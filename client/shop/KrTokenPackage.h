#pragma once

#include "runtime/base/Object.h"

#include <cstdint>
#include <string>

/// Tokens, or a starter pack, that the platform's store sells for money.
class KrTokenPackage final : public Object {
public:
    uint32_t packageID = 0;
    uint32_t platformID = 0;
    uint32_t sortID = 0;
    std::string tokenSystemPackageID; ///< the store's id of the product
    uint32_t starterPackID = 0;       ///< 0 for tokens alone
    uint32_t visualID = 0;
    uint32_t specialBanner = 0;
    std::string price; ///< the store's text with its currency
    std::string title;
    uint32_t tokens = 0;
    uint32_t bonusFromTokens = 0;
    std::string extraValue;

    double priceWithoutCurrency() const;
    std::string currency() const;
    std::string currencyCode() const;
};
