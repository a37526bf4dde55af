#pragma once

#include "client/common/ManagerAccess.h"

#include <string>
#include <string_view>

class KrShopItemViewData;
class KrTokenPackage;

/// The shop's tokens, which cost money, and the subscription among them.
class ShopTokens : protected virtual ManagerAccess {
public:
    static constexpr int32_t REWARDED_VIDEO_ID = 997;

    void showTokens(std::string_view source = "");
    bool isTokenPackageVIPSubscription(const KrTokenPackage& package) const;
    bool tryToShowVIPOffer(const KrTokenPackage& package, const std::string& price); ///< false for other packages

    void trackItemEvent(std::string_view action, std::string_view label, double value, bool isImportant);
    bool isBoxHardCurrencyOrRealMoney(const KrShopItemViewData& card) const;
};
