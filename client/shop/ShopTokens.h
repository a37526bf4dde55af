#pragma once

#include "client/shop/ShopCategories.h"

class KrTokenPackage;

/// The shop's tokens, which cost money, and the subscription among them.
class ShopTokens : public virtual ShopCategories {
public:
    static constexpr int32_t REWARDED_VIDEO_ID = 997;

    void showTokens(std::string_view source = "");
    bool isTokenPackageVIPSubscription(const KrTokenPackage& package) const;
    bool tryToShowVIPOffer(const KrTokenPackage& package, const std::string& price); ///< false for other packages

    /// Whatever costs money goes this way: tokens, subscriptions and packs. The platform's store takes it, and the server delivers.
    void buyTokenPackage(uint32_t packageID);

    void trackItemEvent(std::string_view action, std::string_view label, double value, bool isImportant);
    bool isBoxHardCurrencyOrRealMoney(const KrShopItemViewData& card) const;

protected:
    void tokensUncovered(); ///< perhaps: a screen has closed

private:
    Card getTokenPackageItemViewData(const KrTokenPackage& package) const;
    void onTokensSelect(const Card& card, const std::vector<Ref<KrTokenPackage>>& packages);
    uint32_t vipDays(const KrTokenPackage& package) const; // 0 for other packages

    bool _isStoreAsked = false; // and hasn't answered yet
};
