/*
 * Turns calls about buying, claiming, gifts and tokens into named messages, with the arguments as
 * key and value pairs, and passes them to sendObjectToSocket. The methods return no result, so a
 * caller can't tell from the call whether the server agreed. Only tokens_buyPackageNew has another
 * path, which goes to the shop manager when the socket is not in use. Message names and keys are
 * what the server receives, so they can't be renamed on this side alone.
 */
#include "client/shop/ShopRequests.h"

#include "client/shop/KrShopManager.h"
#include "client/utils/OvLogger.h"

// Both prices are always sent. A caller that gives only the token price sends a clientCostGold of
// 0, the default in the declaration.
void ShopRequests::lobby_buyGachaMachine(int32_t gachaMachineID, uint32_t amount, uint32_t clientCostTokens, uint32_t clientCostGold) {
    sendObjectToSocket("KRV_BUY_GACHA_MACHINE", {{"gachaMachineID", gachaMachineID},
                                                 {"amount", amount},
                                                 {"clientCostTokens", clientCostTokens},
                                                 {"clientCostGold", clientCostGold}});
}

// Uses the same message name as lobby_buyGachaMachine, with the package ID under gachaMachineID
// and fromNotification in place of the amount and prices. A change to that message has to consider
// both senders.
void ShopRequests::tokens_redeemPackage(uint32_t packageID, int32_t fromNotification) {
    sendObjectToSocket("KRV_BUY_GACHA_MACHINE", {{"gachaMachineID", packageID}, {"fromNotification", fromNotification}});
}

void ShopRequests::lobby_claimFreeBoost(uint32_t boostID) { sendObjectToSocket("KRV_CLAIM_FREE_BOOST", {{"boostID", boostID}}); }

void ShopRequests::lobby_claimFragmentBox(int32_t gachaMachineID) {
    sendObjectToSocket("KRV_CLAIM_FRAGMENT_BOX", {{"gachaMachineID", gachaMachineID}});
}

void ShopRequests::lobby_getGachaMachines() { sendObjectToSocket("KRV_GET_GACHA_MACHINES"); }

void ShopRequests::tokens_buyPackage(uint32_t packageID) { sendObjectToSocket("KRV_TOKENS_BUY_PACKAGE", {{"packageID", packageID}}); }

void ShopRequests::tokens_buyPackageNew(uint32_t packageID, int32_t itemID, uint32_t costTokens) {
    // Without the socket the purchase is carried out locally from the package ID alone; itemID and
    // costTokens are not used on that path.
    if (!useSocket()) return KrShopManager::gi()->buyGachaMachineLocally(packageID);
    constexpr std::string_view name = "KRV_TOKENS_BUY_PACKAGE_NEW";
    // An itemID of 0 means that no particular item is bought, and the price is then left out too.
    // Arguments 12, 345, 50 send all three values, while 12, 0, 50 send only packageID 12.
    if (itemID > 0)
        sendObjectToSocket(name, {{"packageID", packageID}, {"itemID", itemID}, {"costTokens", costTokens}});
    else
        sendObjectToSocket(name, {{"packageID", packageID}});
}

void ShopRequests::buyGold(uint32_t goldPackageID, uint32_t clientCostTokens) {
    sendObjectToSocket("KRV_BUY_GOLD", {{"goldPackageID", goldPackageID}, {"clientCostTokens", clientCostTokens}});
}

void ShopRequests::buyPremiumPackage(int32_t packageID, uint32_t clientCostTokens, bool isInBattleEnd) {
    OvLogger::log("KrSocketManager:buyPremiumPackage packageID:" + std::to_string(packageID));
    sendObjectToSocket("KRV_BUY_PREMIUM_PACKAGE",
                       {{"packageID", packageID}, {"clientCostTokens", clientCostTokens}, {"isInBattleEnd", isInBattleEnd}});
}

// Ordinary and sale purchases both come through here and differ only in fromSale, so the log line
// and the message stay the same for the two.
void ShopRequests::buyShopMech(int32_t packageID, bool fromSale) {
    OvLogger::log("KrSocketManager:buyShopMech packageID: " + std::to_string(packageID) + " fromSale: " + Value(fromSale).toText());
    sendObjectToSocket("KRV_BUY_SHOP_MECH", {{"packageID", packageID}, {"fromSale", fromSale}});
}

// The key says itemID, but the value is the ID of the shop entry. KrClanShopData keeps the item's
// own ID in a separate field, and that one must not be passed here.
void ShopRequests::clan_buyClanShopItem(uint32_t clanShopID) {
    sendObjectToSocket("KRV_CLAN_BUY_CLAN_SHOP_PACKAGE", {{"itemID", clanShopID}});
}

void ShopRequests::lobby_getFreeItemBox() { sendObjectToSocket("KRV_GET_FREE_ITEM_BOX"); }
void ShopRequests::lobby_getFreeTokens() { sendObjectToSocket("KRV_GET_FREE_TOKENS"); }
void ShopRequests::fillBattleCredits() { sendObjectToSocket("KRV_BATTLE_CREDITS_FILL"); }
void ShopRequests::lobby_upgradeSkill(std::string_view skillName) { sendObjectToSocket("KRV_UPGRADE_SKILL", {{"skillName", skillName}}); }
void ShopRequests::lobby_tokensRefresh() { sendObjectToSocket("KRV_TOKENS_REFRESH"); }

void ShopRequests::lobby_updateTokensBought(uint32_t tokensBought) {
    sendObjectToSocket("KRV_TOKENS_UPDATE_TOKENS_BOUGHT", {{"tokensBought", tokensBought}});
}

void ShopRequests::tokens_sendToPlayerID(uint32_t playerID, uint32_t tokensToSend) {
    sendObjectToSocket("KRV_TOKENS_SEND_TO_PLAYER_ID", {{"playerID", playerID}, {"tokensToSend", tokensToSend}});
}

void ShopRequests::rewardVideoWatched(std::string_view placement) {
    // The view is copied into a string first, so that it can be joined to the literal with +.
    OvLogger::log("KrSocketManager:rewardVideoWatched placement:" + std::string(placement));
    sendObjectToSocket("KRV_REWARD_VIDEO_WATCHED", {{"placement", placement}});
}

// All keys travel in one message as a list, whereas the gift methods below send a single giftKey
// each.
void ShopRequests::marketing_claimGiftKeys(const std::vector<std::string>& marketingGiftKeys) {
    sendObjectToSocket("KRV_CLAIM_MARKETING_GIFT", {{"marketingGiftKeys", listOf(marketingGiftKeys)}});
}

void ShopRequests::lobby_loadGifts() { sendObjectToSocket("KRV_GIFTS_LOAD_GIFTS"); }
void ShopRequests::lobby_useGift(std::string_view giftKey) { sendObjectToSocket("KRV_GIFTS_USE_GIFT", {{"giftKey", giftKey}}); }

void ShopRequests::lobby_claimGiftBonus(std::string_view giftKey) {
    sendObjectToSocket("KRV_GIFTS_CLAIM_GIFT_BONUS", {{"giftKey", giftKey}});
}

void ShopRequests::lobby_selectDailyBonus(uint32_t bonusSlot) {
    sendObjectToSocket("KRV_LOBBY_SELECT_DAILY_BONUS", {{"bonusSlot", bonusSlot}});
}

// This message and the next carry only their names. The client's own time is not part of either
// request.
void ShopRequests::lobby_setStarterPackStartDate() { sendObjectToSocket("KRV_LOBBY_SET_STARTER_PACK_START_DATE"); }
void ShopRequests::lobby_setStarterPackTimeOut() { sendObjectToSocket("KRV_LOBBY_SET_STARTER_PACK_TIME_OUT"); }
