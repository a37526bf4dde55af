/*
 * Declares the requests the client can send for purchases, token upkeep, gifts and bonuses. Each
 * is sent without returning a result, so callers must wait for the answer elsewhere before they
 * treat anything as bought.
 */
#pragma once

#include "client/link/RequestSender.h"

/// Requests that buy and claim. Where a price may change while the player looks at it, they name the one that was seen.
class ShopRequests final : public FeatureRequests {
public:
    // The gold price may be left out when the machine is paid for in tokens; it is then sent as 0.
    void lobby_buyGachaMachine(int32_t gachaMachineID, uint32_t amount, uint32_t clientCostTokens, uint32_t clientCostGold = 0);
    void tokens_redeemPackage(uint32_t packageID, int32_t fromNotification);
    void lobby_claimFreeBoost(uint32_t boostID);
    void lobby_claimFragmentBox(int32_t gachaMachineID);
    void lobby_getGachaMachines();
    void tokens_buyPackage(uint32_t packageID);
    // Give itemID and costTokens together. With the default itemID of 0 the price is not sent,
    // even if one was given.
    void tokens_buyPackageNew(uint32_t packageID, int32_t itemID = 0, uint32_t costTokens = 0);
    void buyGold(uint32_t goldPackageID, uint32_t clientCostTokens);
    void buyPremiumPackage(int32_t packageID, uint32_t clientCostTokens, bool isInBattleEnd);
    void buyShopMech(int32_t packageID, bool fromSale = false);
    // Goes through buyShopMech, so a change there also applies to sales.
    void buySaleShopMech(int32_t packageID) { buyShopMech(packageID, true); }
    void clan_buyClanShopItem(uint32_t clanShopID);
    void lobby_getFreeItemBox();
    void lobby_getFreeTokens();
    void fillBattleCredits();
    void lobby_upgradeSkill(std::string_view skillName);

    void lobby_tokensRefresh();
    void lobby_updateTokensBought(uint32_t tokensBought);
    void tokens_sendToPlayerID(uint32_t playerID, uint32_t tokensToSend);

    void rewardVideoWatched(std::string_view placement);
    void marketing_claimGiftKeys(const std::vector<std::string>& marketingGiftKeys);
    void lobby_loadGifts();
    void lobby_useGift(std::string_view giftKey);
    void lobby_claimGiftBonus(std::string_view giftKey);
    void lobby_selectDailyBonus(uint32_t bonusSlot);
    void lobby_setStarterPackStartDate();
    void lobby_setStarterPackTimeOut();
};
