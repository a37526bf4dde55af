/*
 * Turns each call into one named message with its fields and sends it through
 * sendObjectToSocket(). Nothing is checked, stored or returned here, so a call tells nothing about
 * success. Message and field names are what the other side reads, so renaming a parameter is
 * harmless while changing a quoted name is not. The wallet and mining requests send the same
 * messages as those in WalletRequests.
 */
#include "client/services/ServiceRequests.h"

// Base building addresses a structure by its position; no separate structure ID is sent.
void ServiceRequests::baseBuilding_buildStructure(uint32_t position, uint32_t type) {
    sendObjectToSocket("KRV_BASE_BUILD_STRUCTURE", {{"position", position}, {"type", type}});
}

void ServiceRequests::baseBuilding_upgradeStructure(uint32_t position) {
    sendObjectToSocket("KRV_BASE_UPGRADE_STRUCTURE", {{"position", position}});
}

void ServiceRequests::baseBuilding_collectResources(uint32_t position) {
    sendObjectToSocket("KRV_BASE_COLLECT_RESOURCES", {{"position", position}});
}

void ServiceRequests::baseBuilding_addToItemFactoryBuildQueue(uint32_t position, uint32_t itemType, uint32_t amount) {
    sendObjectToSocket("KRV_BASE_ADD_TO_ITEM_FACTORY_QUEUE", {{"position", position}, {"itemType", itemType}, {"amount", amount}});
}

// Unlike adding, removing names no item type: position and amount are all that is sent.
void ServiceRequests::baseBuilding_removeFromItemFactoryBuildQueue(uint32_t position, uint32_t amount) {
    sendObjectToSocket("KRV_BASE_REMOVE_FROM_ITEM_FACTORY_QUEUE", {{"position", position}, {"amount", amount}});
}

// Carries the price the caller expects to pay. It is sent as given and not computed or compared
// here.
void ServiceRequests::baseBuilding_skipBaseBuildingQueue(uint32_t position, uint32_t expectedCostTokens) {
    sendObjectToSocket("KRV_BASE_SKIP_QUEUE_WITH_TOKENS", {{"position", position}, {"expectedCostTokens", expectedCostTokens}});
}

void ServiceRequests::baseBuilding_swapStructurePositions(uint32_t srcPosition, uint32_t dstPosition) {
    sendObjectToSocket("KRV_BASE_SWAP_STRUCTURE_POSITIONS", {{"srcPosition", srcPosition}, {"dstPosition", dstPosition}});
}

void ServiceRequests::baseBuilding_optIn() { sendObjectToSocket("KRV_BASE_OPT_IN"); }

// transactionID ties the purchase to a payment made elsewhere; this request only passes it on.
void ServiceRequests::kin_buyShopItem(uint32_t itemID, std::string_view transactionID) {
    sendObjectToSocket("KRV_BUY_KIN_SHOP_PACKAGE", {{"itemID", itemID}, {"transactionID", transactionID}});
}

// The answer arrives under the same message name and is handled in WalletMessages.cpp, as are
// those to kin_onboard() and kin_whitelistTransaction().
void ServiceRequests::kin_claim(std::string_view publicAddress) {
    sendObjectToSocket("KRV_COLLECT_BONUS_KIN", {{"publicAddress", publicAddress}});
}

void ServiceRequests::kin_onboard(std::string_view publicAddress) {
    sendObjectToSocket("KRV_ONBOARD_KIN_ACCOUNT", {{"publicAddress", publicAddress}});
}

// The transaction is passed on as a ready Value, so its inner layout is up to the caller.
void ServiceRequests::kin_whitelistTransaction(const Value& whitelistableTransaction, std::string_view destinationPublicAddress) {
    sendObjectToSocket("KRV_WHITELIST_KIN_TRANSACTION",
                       {{"whitelistableTransaction", whitelistableTransaction}, {"destinationPublicAddress", destinationPublicAddress}});
}

void ServiceRequests::mining_getAvailableToClaimTokensCount() { sendObjectToSocket("KRV_COIN_HIVE_GET_DATA"); }
void ServiceRequests::mining_claimTokens() { sendObjectToSocket("KRV_COIN_HIVE_CLAIM_TOKENS"); }

void ServiceRequests::admin_getGeneralInfo() { sendObjectToSocket("KRV_ADMIN_GET_GENERAL_INFO"); }

// Seven of the eight parameters share one type, so the compiler won't notice swapped arguments;
// check the order at each call. The ratios are sent as given, with no check of their sum.
void ServiceRequests::admin_updateBoostData(uint32_t boostID, uint32_t costTokens, uint32_t ratioRare, uint32_t ratioEpic,
                                            uint32_t ratioLegendary, uint32_t ratioMythical, uint32_t ratioNewMythical, int32_t itemID) {
    sendObjectToSocket("KRV_ADMIN_UPDATE_BOOST_DATA", {{"boostID", boostID},
                                                       {"costTokens", costTokens},
                                                       {"ratioRare", ratioRare},
                                                       {"ratioEpic", ratioEpic},
                                                       {"ratioLegendary", ratioLegendary},
                                                       {"ratioMythical", ratioMythical},
                                                       {"ratioNewMythical", ratioNewMythical},
                                                       {"itemID", itemID}});
}

// Sends a distance from now, not a point in time: 3600 means one hour ahead and travels as
// "resetTimeAddon".
void ServiceRequests::admin_setBoostsResetTime(double secondsFromNow) {
    sendObjectToSocket("KRV_ADMIN_SET_BOOSTS_RESET_TIME", {{"resetTimeAddon", secondsFromNow}});
}

void ServiceRequests::admin_sendFreeBoosts(uint32_t playerID, uint32_t boostID, uint32_t amount) {
    sendObjectToSocket("KRV_ADMIN_SEND_FREE_BOOSTS", {{"playerID", playerID}, {"boostID", boostID}, {"amount", amount}});
}

// itemID is signed here and in admin_updateBoostData(), while player and boost IDs are unsigned.
void ServiceRequests::admin_sendItem(uint32_t playerID, int32_t itemID, double power) {
    sendObjectToSocket("KRV_ADMIN_SEND_ITEM", {{"playerID", playerID}, {"itemID", itemID}, {"power", power}});
}

void ServiceRequests::admin_alertServerRestart(int32_t restartTime) {
    sendObjectToSocket("KRV_ADMIN_ALERT_SERVER_RESTART", {{"restartTime", restartTime}});
}

void ServiceRequests::admin_updateItemsTable() { sendObjectToSocket("KRV_ADMIN_UPDATE_ITEMS_TABLE"); }
void ServiceRequests::admin_giveSpecialItems() { sendObjectToSocket("KRV_ADMIN_GIVE_SPECIAL_ITEMS"); }

// Sends only the quest's ID and, unlike admin_sendItem(), names no player.
void ServiceRequests::adminCompleteAchievement(int32_t questID) {
    sendObjectToSocket("KRV_ADMIN_COMPLETE_ACHIEVEMENT", {{"questID", questID}});
}
