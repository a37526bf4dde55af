#pragma once

#include "client/shop/ShopCategories.h"

class Clip;
class KrClanShopData;
class KrGoldPackageData;
class KrItemData;
class KrMechShopData;
class KrPremiumPackageData;

/// What else the shop sells: gold, perks and colours, premium time, mechs; and the clan's and the wallet's shop.
class ShopGoods : public virtual ShopCategories {
public:
    void showGoldPackages(std::string_view source = "", int32_t targetID = 0);
    void showCustomization(std::string_view source);
    void showPremium(std::string_view source);
    void showMechs(std::string_view source = "");
    void showClanShop(std::string_view source = "", bool walletShop = false);

    Ref<KrGoldPackageData> getGoldPackage(int32_t goldPackageID) const;
    Ref<KrPremiumPackageData> getPremiumPackageData(uint32_t id) const;
    Ref<KrMechShopData> getMechShopData(int32_t packageID) const;
    Ref<KrClanShopData> getClanShopData(uint32_t clanShopID) const; ///< of the wallet's shop while that is on show
    Ref<KrClanShopData> getClanShopData(uint32_t clanShopID, bool isWalletShop) const;
    /// The id of what a card sells. Cards of the clan's and the wallet's shop have the id of their entry there.
    int32_t getShopItemID(const KrShopItemViewData& card) const;
    void colourPicture(Clip& picture, const KrShopItemViewData& card) const; ///< paint shows what it will give

protected:
    void screenClosed(); ///< it may have covered the cards

private:
    Card convertGoldPackageData(const KrGoldPackageData& package) const;
    Card convertItmeData(const KrItemData& item) const;
    Card getPostMythicalItemViewData() const; ///< an offer for money; none while it isn't active
    Card getPremiumPackageItemViewData(const KrPremiumPackageData& package) const;
    Card getMechShopItemViewData(const KrMechShopData& offer) const;
    Card getBonusTokensItemViewData(uint32_t tokens) const;
    Card getClanShopItemViewData(const KrClanShopData& entry) const;

    void onGoldPackageSelect(const Card& card);
    void onItemSelect(const Card& card);
    std::string purposeOf(const KrItemData& item) const;
    void onPremiumSelect(const Card& card);
    void onMechSelect(const Card& card);
    void onClanShopSelect(const Card& card);

    double _clanShopUncovered = 0;
};
