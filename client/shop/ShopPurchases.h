#pragma once

#include "client/shop/KrClanShopData.h"
#include "client/shop/ShopCategories.h"

#include <optional>

class Value;

/// Buying and claiming: a request for what the player can pay, and what changes when the server has answered.
class ShopPurchases : public virtual ShopCategories {
public:
    // Asked by the player.
    void tryToBuyGachaMachine(const Card& card, uint32_t count, uint32_t tokensPrice = 0);
    void tryToBuyGachaMachineWhenShopIsClosed(int32_t gachaMachineID, uint32_t count);
    void tryToClaimFreeBoost(int32_t packageID);
    void tryToClaimFragmentBox(int32_t gachaMachineID);
    void tryClaimFreeBox();
    void buyGold(const Card& card, uint32_t count);
    void buyPremium(const Card& card, uint32_t count);
    void tryToBuyItem(const Card& card, uint32_t count);
    void tryToBuyMech(const Card& card, uint32_t count);
    void tryToBuyClanShopItem(const Card& card, uint32_t count);

    // The server has answered.
    void goldBought(int32_t newGold, uint32_t tokensSpent);
    void premiumBought(double premiumEnd, uint32_t tokensSpent);
    void buyItemSuccess(const std::vector<uint32_t>& playerItemIDs, int32_t itemID);
    void mechBought();
    void notifyClanShopItemPurchaseSuccess(const Value& answer, const Value& question);
    void notifyClanShopItemPurchaseFailed() { _paidInKin.reset(); }
    void boostsHaveBeenModified();
    void clientDataReloaded(); ///< after the link was lost, perhaps with an answer
    void forgetPurchases();    ///< the player has gone

    // Without the server.
    void buyItemLocally(int32_t itemID, uint32_t count);
    void buyGachaMachineLocally(uint32_t packageID);

    // Where money is missing.
    void showBuyMoreGoldYesNoPopup(uint32_t gold);
    void showBuyMoreTokensYesNoPopup(uint32_t tokens);
    void showNotEnoughClanCoins();
    void showNotEnoughKin();

private:
    void refreshMoney();
    void pleaseWait();
    void askToBuyMore(std::string_view textKey, std::string_view number, uint32_t amount, void (*showMore)());
    void kinPaid(uint32_t clanShopID);

    int32_t _lastShopMechID = 0;
    struct KinPayment {
        uint32_t clanShopID;
        std::string transactionID;
    };
    std::optional<KinPayment> _paidInKin; // and not delivered yet
};
