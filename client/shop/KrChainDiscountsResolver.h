#pragma once

#include "runtime/base/Object.h"
#include "runtime/value/Value.h"

struct KrPlayerChainDiscountStatus;

/// Discounts that grow with each purchase of the same item box, for a while. The server counts them, too, and makes the prices.
class KrChainDiscountsResolver final : public Object {
public:
    void setChainDiscountsDataString(std::string_view json); ///< a ladder for some boxes; "" for none

    bool isChainDiscountAvailableForGachaMachine(int32_t gachaMachineID) const { return getLadder(gachaMachineID).isObject(); }
    uint32_t getMaxDiscount(int32_t gachaMachineID) const;
    uint32_t getDiscount(int32_t gachaMachineID, uint32_t purchases) const; ///< after so many purchases in a chain

    // The player's chains. Those that have ended are forgotten on the way.
    std::vector<int32_t> getActiveChainDiscountGachaMachineIDs(); ///< the newest first
    uint32_t getCurrentDiscount(int32_t gachaMachineID);
    uint32_t getNextBoxDiscount(int32_t gachaMachineID) const;
    double getActiveChainDiscountEndDate(int32_t gachaMachineID) const; ///< in the server's seconds; 0 for none
    uint32_t getActiveChainDiscountSecondsLeft(int32_t gachaMachineID) const;
    uint32_t getActiveChainDiscountPurchases(int32_t gachaMachineID) const;
    bool isActiveDiscount(int32_t gachaMachineID) const { return getActiveChainDiscountSecondsLeft(gachaMachineID) > 0; }

    void gachaMachineBought(int32_t gachaMachineID);

private:
    const Value& getLadder(int32_t gachaMachineID) const; // absent for none
    KrPlayerChainDiscountStatus* getStatus(int32_t gachaMachineID) const;
    void forgetEnded(int32_t gachaMachineID);

    Value _ladders;
};
