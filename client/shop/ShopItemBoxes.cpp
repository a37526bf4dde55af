#include "client/shop/ShopItemBoxes.h"

#include "client/common/KrClip.h"
#include "client/common/Unbuilt.h"
#include "client/game/KrDataManager.h"
#include "client/screens/KrScreensManager.h"

void ShopItemBoxes::showItemBoxes(std::string_view, int32_t) {
    unbuilt("KrShopManager.showItemBoxes");
    screensM->addIfNotOpened(SCR_GLOBAL_SHOP);
}
void ShopItemBoxes::showUnclaimedBoxes(std::string_view) { unbuilt("KrShopManager.showUnclaimedBoxes"); }
bool ShopItemBoxes::offerBuyingMultipleBoxes(int32_t) const { return unbuilt("KrShopManager.offerBuyingMultipleBoxes"); }
bool ShopItemBoxes::isTimedBoxFortuneBox() const {
    return _nextTimedBoxIsFortuneBox || dataM->getGeneralSetting("showFreeBoxAsFortuneBox", 0).toInt() == 1;
}
int32_t ShopItemBoxes::getNextClanRewardPackageID() const { return unbuilt("KrShopManager.getNextClanRewardPackageID"); }
std::vector<Ref<KrClip>> ShopItemBoxes::getBoxGrpForVisualID(uint32_t, int32_t, bool) const {
    return unbuilt("KrShopManager.getBoxGrpForVisualID");
}
bool ShopItemBoxes::showExtraCardInItemCardsScreen(int32_t) const { return unbuilt("KrShopManager.showExtraCardInItemCardsScreen"); }
