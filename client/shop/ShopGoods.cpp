#include "client/shop/ShopGoods.h"

#include "client/common/Unbuilt.h"
#include "client/screens/KrScreensManager.h"

void ShopGoods::showGoldPackages(std::string_view, int32_t) {
    unbuilt("KrShopManager.showGoldPackages");
    screensM->addIfNotOpened(SCR_GLOBAL_SHOP);
}
void ShopGoods::showCustomization(std::string_view) { unbuilt("KrShopManager.showCustomization"); }
void ShopGoods::showPremium(std::string_view) { unbuilt("KrShopManager.showPremium"); }
void ShopGoods::showMechs(std::string_view) { unbuilt("KrShopManager.showMechs"); }
void ShopGoods::showClanShop(std::string_view, bool) { unbuilt("KrShopManager.showClanShop"); }
