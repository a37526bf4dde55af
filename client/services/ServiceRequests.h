/*
 * Declares requests that are sent and forgotten: all return void, and answers come back separately
 * as messages. The virtual base lets a class that combines several such request classes share a
 * single RequestSender, and being protected it keeps the raw sending out of callers' reach.
 */
#pragma once

#include "client/link/RequestSender.h"

/// Requests of base building, the wallet, token mining and the staff's tools.
class ServiceRequests : protected virtual RequestSender {
public:
    void baseBuilding_buildStructure(uint32_t position, uint32_t type);
    void baseBuilding_upgradeStructure(uint32_t position);
    void baseBuilding_collectResources(uint32_t position);
    // itemType and amount have the same type as position, so swapped arguments compile without
    // complaint.
    void baseBuilding_addToItemFactoryBuildQueue(uint32_t position, uint32_t itemType, uint32_t amount);
    void baseBuilding_removeFromItemFactoryBuildQueue(uint32_t position, uint32_t amount);
    // expectedCostTokens is the price the caller reckons with, in tokens.
    void baseBuilding_skipBaseBuildingQueue(uint32_t position, uint32_t expectedCostTokens);
    void baseBuilding_swapStructurePositions(uint32_t srcPosition, uint32_t dstPosition);
    void baseBuilding_optIn();

    void kin_buyShopItem(uint32_t itemID, std::string_view transactionID);
    void kin_claim(std::string_view publicAddress);
    void kin_onboard(std::string_view publicAddress);
    void kin_whitelistTransaction(const Value& whitelistableTransaction, std::string_view destinationPublicAddress);
    void mining_getAvailableToClaimTokensCount();
    void mining_claimTokens();

    void admin_getGeneralInfo();
    // The argument order matters, as the ratios run from rare to new mythical without distinct
    // types.
    void admin_updateBoostData(uint32_t boostID, uint32_t costTokens, uint32_t ratioRare, uint32_t ratioEpic, uint32_t ratioLegendary,
                               uint32_t ratioMythical, uint32_t ratioNewMythical, int32_t itemID);
    void admin_setBoostsResetTime(double secondsFromNow);
    // Unlike admin_sendItem(), this takes a boost and a count, with no power.
    void admin_sendFreeBoosts(uint32_t playerID, uint32_t boostID, uint32_t amount);
    void admin_sendItem(uint32_t playerID, int32_t itemID, double power);
    void admin_alertServerRestart(int32_t restartTime);
    void admin_updateItemsTable();
    void admin_giveSpecialItems();
    void adminCompleteAchievement(int32_t questID);
    // Sends nothing, so calling it has no effect.
    void admin_activateWeeklyReset(std::string_view) {} ///< the server does it by itself
};
