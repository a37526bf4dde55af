#include "client/shop/ShopCategories.h"

#include "client/common/Unbuilt.h"
#include "client/game/KrDataManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/shop/KrMechShopData.h"
#include "client/shop/ShopTables.h"

// Their places. Mechs, where they are sold, push the rest on.

int32_t ShopCategories::category_tokens() const { return 0; }
int32_t ShopCategories::category_itemBoxes() const { return 1; }
int32_t ShopCategories::category_gold() const { return 2; }
int32_t ShopCategories::category_mechs() const { return 3; }
int32_t ShopCategories::category_customization() const { return 3 + useMechsShop(); }
int32_t ShopCategories::category_unclaimed() const { return 4 + useMechsShop(); }
int32_t ShopCategories::category_premium() const { return 5 + useMechsShop(); }
int32_t ShopCategories::category_clanShop() const { return 6 + useMechsShop(); }
int32_t ShopCategories::category_kinShop() const { return 7 + useMechsShop(); }
std::vector<std::string> ShopCategories::categoryNames() const { return unbuilt("KrShopManager.categoryNames"); }
std::vector<std::string> ShopCategories::categoryTrackEventNames() const { return unbuilt("KrShopManager.categoryTrackEventNames"); }
uint32_t ShopCategories::numOfCategories() const { return NUM_OF_CATEGORIES + useMechsShop(); }
bool ShopCategories::useIconTabs() const { return dataM->getGeneralSetting("useShopIconTabs", 0).toInt() == 1; }
bool ShopCategories::useMechsShop() const {
    return useIconTabs() && mechShopItemsCount() > 0 && dataM->getGeneralSetting("useMechsShop", 0).toInt() == 1;
}
uint32_t ShopCategories::mechShopItemsCount() const {
    return uint32_t(std::ranges::count_if(dataM->shopTables->mechShopData, [](const auto& offer) { return offer.second->isActive; }));
}
void ShopCategories::showCategory(int32_t, std::string_view, bool) { unbuilt("KrShopManager.showCategory"); }
bool ShopCategories::isScreenOpened() const { return screensM->isScreenOpened(SCR_GLOBAL_SHOP); }
void ShopCategories::refresh() { unbuilt("KrShopManager.refresh"); }
void ShopCategories::refreshItemBoxes() { unbuilt("KrShopManager.refreshItemBoxes"); }
void ShopCategories::close() { unbuilt("KrShopManager.close"); }
void ShopCategories::notifyShopClosed() { unbuilt("KrShopManager.notifyShopClosed"); }
void ShopCategories::setSourceNotificationID(int32_t) { unbuilt("KrShopManager.setSourceNotificationID"); }
void ShopCategories::chainDiscountEndedConfirmationClosed(double) { unbuilt("KrShopManager.chainDiscountEndedConfirmationClosed"); }
uint32_t ShopCategories::getFreePackagesAmount(bool, bool) const { return unbuilt("KrShopManager.getFreePackagesAmount"); }
uint32_t ShopCategories::getTimedItemBoxesAmount() const { return unbuilt("KrShopManager.getTimedItemBoxesAmount"); }
std::pair<std::string, std::string> ShopCategories::getExtraValueDisplayString(std::string_view) const {
    return unbuilt("KrShopManager.getExtraValueDisplayString");
}
