/*
 * Sends the wallet and token mining requests as named messages, without checking arguments or
 * waiting for a result. Claiming, onboarding and whitelisting are answered under the same names,
 * which WalletMessages.cpp handles, so a name has to change in both places.
 */
#include "client/services/WalletRequests.h"

void WalletRequests::kin_buyShopItem(uint32_t itemID, std::string_view transactionID) {
    sendObjectToSocket("KRV_BUY_KIN_SHOP_PACKAGE", {{"itemID", itemID}, {"transactionID", transactionID}});
}

void WalletRequests::kin_claim(std::string_view publicAddress) {
    sendObjectToSocket("KRV_COLLECT_BONUS_KIN", {{"publicAddress", publicAddress}});
}

void WalletRequests::kin_onboard(std::string_view publicAddress) {
    sendObjectToSocket("KRV_ONBOARD_KIN_ACCOUNT", {{"publicAddress", publicAddress}});
}

void WalletRequests::kin_whitelistTransaction(const Value& whitelistableTransaction, std::string_view destinationPublicAddress) {
    sendObjectToSocket("KRV_WHITELIST_KIN_TRANSACTION",
                       {{"whitelistableTransaction", whitelistableTransaction}, {"destinationPublicAddress", destinationPublicAddress}});
}

// Neither mining request carries fields, so the player isn't named in them.
void WalletRequests::mining_getAvailableToClaimTokensCount() { sendObjectToSocket("KRV_COIN_HIVE_GET_DATA"); }
void WalletRequests::mining_claimTokens() { sendObjectToSocket("KRV_COIN_HIVE_CLAIM_TOKENS"); }
