#pragma once

#include "client/common/ManagerAccess.h"
#include "client/common/Unbuilt.h"
#include "client/shop/ShopTables.h"

class Value;

/// The shop: what it shows and sells.
class KrShopManager final : public Object, public Singleton<KrShopManager>, protected ManagerAccess {
public:
    static constexpr int32_t REGULAR_GACHA_MACHINE_ID = ShopTables::REGULAR_GACHA_MACHINE_ID, FREE_ITEM_BOX_ID = 999,
                             CUSTOM_ITEMS_BOX_ID = 1001;

    // Opening.
    bool isScreenOpened() const { return unbuilt("KrShopManager.isScreenOpened"); }
    void showCategory(uint32_t, std::string_view = "", bool = false) { unbuilt("KrShopManager.showCategory"); }
    void showTokens() { unbuilt("KrShopManager.showTokens"); }
    void showItemBoxes(std::string_view) { unbuilt("KrShopManager.showItemBoxes"); }
    void showBuyMoreGoldYesNoPopup(uint32_t) { unbuilt("KrShopManager.showBuyMoreGoldYesNoPopup"); }
    void showBuyMoreTokensYesNoPopup(uint32_t) { unbuilt("KrShopManager.showBuyMoreTokensYesNoPopup"); }
    void close() { unbuilt("KrShopManager.close"); }
    void refresh() { unbuilt("KrShopManager.refresh"); }
    void refreshItemBoxes() { unbuilt("KrShopManager.refreshItemBoxes"); }
    uint32_t getFreePackagesAmount(bool = false, bool = false) const { return unbuilt("KrShopManager.getFreePackagesAmount"); }
    bool showExtraCardInItemCardsScreen(int32_t) const { return unbuilt("KrShopManager.showExtraCardInItemCardsScreen"); }

    // Without the server.
    void buyItemLocally(int32_t, uint32_t) { unbuilt("KrShopManager.buyItemLocally"); }
    void buyGachaMachineLocally(uint32_t) { unbuilt("KrShopManager.buyGachaMachineLocally"); }

    // The server has answered.
    void buyItemSuccess(const std::vector<uint32_t>&, int32_t) { unbuilt("KrShopManager.buyItemSuccess"); }
    void goldBought(int32_t, uint32_t) { unbuilt("KrShopManager.goldBought"); }
    void mechBought() { unbuilt("KrShopManager.mechBought"); }
    void premiumBought(double, uint32_t) { unbuilt("KrShopManager.premiumBought"); }
    void notifyClanShopItemPurchaseSuccess(const Value&) { unbuilt("KrShopManager.notifyClanShopItemPurchaseSuccess"); }
    void boostsHaveBeenModified() { unbuilt("KrShopManager.boostsHaveBeenModified"); }
    void setNextTimedBoxToBeFortuneBox() { unbuilt("KrShopManager.setNextTimedBoxToBeFortuneBox"); }
    void chainDiscountEndedConfirmationClosed(int32_t = REGULAR_GACHA_MACHINE_ID) {
        unbuilt("KrShopManager.chainDiscountEndedConfirmationClosed");
    }
};
