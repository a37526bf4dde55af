#pragma once

#include "client/items/inventory/InventorySizeState.h"
#include "client/shop/KrPlayerChainDiscountStatus.h"
#include "runtime/value/Value.h"

/// Boxes and packages that a player can claim, and what was bought.
class PlayerShop {
public:
    std::vector<uint32_t> freePackages; ///< ids of boxes, one entry a box
    uint32_t freeItemBoxes = 0;         ///< timed ones that can be claimed
    double gotFreeItemBox = 0;          ///< when the next one began to be counted
    uint32_t fortuneBoxFreeBoxCount = 0;
    uint32_t itemBoxesBought_guest = 0;
    std::map<std::string, uint32_t, std::less<>> shopMechsBought; ///< by shop package
    std::vector<KrPlayerChainDiscountStatus> chainDiscountsStatus;
    uint32_t itemsExtraChanceStartDate = 0;
    InventorySizeState inventorySizeState;
    std::vector<uint32_t> newItemsPurchased; ///< player item ids that lists mark as new
    bool hasPerks = false;
    uint32_t tokensSpent = 0, tokensBought = 0; ///< ever
    double timeToFirstPayment = 0;
    double gotFreeTokensDate = 0;
    void setFreePackages(std::string_view text);
    void addFreePackages(const std::vector<uint32_t>& ids); ///< publishes the new list, as does removing
    void removeFreePackage(uint32_t id);
    std::string getFreePackagesString() const;
    uint32_t getFreePackageAmount(uint32_t id) const;
    void setChainDiscountsStatus(const Value& list);
    void addNewChainDiscountStatus(int32_t gachaMachineID);
    void removeChainDiscountStatus(int32_t gachaMachineID);
};
