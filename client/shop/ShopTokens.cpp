#include "client/shop/ShopTokens.h"

#include "client/common/Unbuilt.h"
#include "client/screens/KrScreensManager.h"

void ShopTokens::showTokens(std::string_view) {
    unbuilt("KrShopManager.showTokens");
    screensM->addIfNotOpened(SCR_GLOBAL_SHOP);
}
bool ShopTokens::isTokenPackageVIPSubscription(const KrTokenPackage&) const {
    return unbuilt("KrShopManager.isTokenPackageVIPSubscription");
}
bool ShopTokens::tryToShowVIPOffer(const KrTokenPackage&, const std::string&) { return unbuilt("KrShopManager.tryToShowVIPOffer"); }
void ShopTokens::trackItemEvent(std::string_view, std::string_view, double, bool) { unbuilt("KrShopManager.trackItemEvent"); }
bool ShopTokens::isBoxHardCurrencyOrRealMoney(const KrShopItemViewData&) const {
    return unbuilt("KrShopManager.isBoxHardCurrencyOrRealMoney");
}
