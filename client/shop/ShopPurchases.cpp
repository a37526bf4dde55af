#include "client/shop/ShopPurchases.h"

#include "client/common/Unbuilt.h"

void ShopPurchases::tryToBuyGachaMachine(const Card&, uint32_t, uint32_t) { unbuilt("KrShopManager.tryToBuyGachaMachine"); }
void ShopPurchases::tryToBuyGachaMachineWhenShopIsClosed(int32_t, uint32_t) {
    unbuilt("KrShopManager.tryToBuyGachaMachineWhenShopIsClosed");
}
void ShopPurchases::tryToClaimFreeBoost(int32_t) { unbuilt("KrShopManager.tryToClaimFreeBoost"); }
void ShopPurchases::tryToClaimFragmentBox(int32_t) { unbuilt("KrShopManager.tryToClaimFragmentBox"); }
void ShopPurchases::tryClaimFreeBox() { unbuilt("KrShopManager.tryClaimFreeBox"); }
void ShopPurchases::buyGold(const Card&, uint32_t) { unbuilt("KrShopManager.buyGold"); }
void ShopPurchases::buyPremium(const Card&, uint32_t) { unbuilt("KrShopManager.buyPremium"); }
void ShopPurchases::tryToBuyItem(const Card&, uint32_t) { unbuilt("KrShopManager.tryToBuyItem"); }
void ShopPurchases::tryToBuyMech(const Card&, uint32_t) { unbuilt("KrShopManager.tryToBuyMech"); }
void ShopPurchases::tryToBuyClanShopItem(const Card&, uint32_t) { unbuilt("KrShopManager.tryToBuyClanShopItem"); }
void ShopPurchases::goldBought(int32_t, uint32_t) { unbuilt("KrShopManager.goldBought"); }
void ShopPurchases::premiumBought(double, uint32_t) { unbuilt("KrShopManager.premiumBought"); }
void ShopPurchases::buyItemSuccess(const std::vector<uint32_t>&, int32_t) { unbuilt("KrShopManager.buyItemSuccess"); }
void ShopPurchases::mechBought() { unbuilt("KrShopManager.mechBought"); }
void ShopPurchases::notifyClanShopItemPurchaseSuccess(const Value&) { unbuilt("KrShopManager.notifyClanShopItemPurchaseSuccess"); }
void ShopPurchases::boostsHaveBeenModified() { unbuilt("KrShopManager.boostsHaveBeenModified"); }
void ShopPurchases::buyItemLocally(int32_t, uint32_t) { unbuilt("KrShopManager.buyItemLocally"); }
void ShopPurchases::buyGachaMachineLocally(uint32_t) { unbuilt("KrShopManager.buyGachaMachineLocally"); }
void ShopPurchases::showBuyMoreGoldYesNoPopup(uint32_t) { unbuilt("KrShopManager.showBuyMoreGoldYesNoPopup"); }
void ShopPurchases::showBuyMoreTokensYesNoPopup(uint32_t) { unbuilt("KrShopManager.showBuyMoreTokensYesNoPopup"); }
void ShopPurchases::showNotEnoughClanCoins() { unbuilt("KrShopManager.showNotEnoughClanCoins"); }
void ShopPurchases::showNotEnoughKin() { unbuilt("KrShopManager.showNotEnoughKin"); }
