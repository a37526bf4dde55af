/*
 * Declares the wallet's requests on top of FeatureRequests. Their signatures match those of the
 * same names in ServiceRequests, so a change to one should be weighed for both.
 */
#pragma once

#include "client/link/RequestSender.h"

/// Requests of the wallet and of token mining.
class WalletRequests final : public FeatureRequests {
public:
    void kin_buyShopItem(uint32_t itemID, std::string_view transactionID);
    void kin_claim(std::string_view publicAddress);
    void kin_onboard(std::string_view publicAddress);
    void kin_whitelistTransaction(const Value& whitelistableTransaction, std::string_view destinationPublicAddress);
    void mining_getAvailableToClaimTokensCount();
    void mining_claimTokens();
};
