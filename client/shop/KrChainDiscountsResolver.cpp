/*
 * Works out discounts that rise along a chain of purchases of one item box. It joins two sources:
 * the ladders, read from JSON, give each box's steps and duration, and the player's statuses give
 * the start and the purchases so far. A chain counts as active while its start plus the ladder's
 * duration lies ahead of the current time. There is no timer: ended chains are removed when
 * getCurrentDiscount or the list of active chains is asked for.
 */
#include "client/shop/KrChainDiscountsResolver.h"

#include "client/events/KrPubSub.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/shop/PlayerShop.h"
#include "client/utils/OvLogger.h"
#include "runtime/value/Json.h"

namespace {
PlayerShop& player() { return *KrDataManager::gi()->myProfile()->shop; }
double now() { return KrDataManager::gi()->currentTime(); }
}

void KrChainDiscountsResolver::setChainDiscountsDataString(std::string_view json) {
    try {
        _ladders = json.empty() ? Value() : readJson(json);
    } catch (const JsonError& error) {
        // Text that can't be read leaves no ladders at all, so no box has a chain discount, rather
        // than keeping the earlier ones.
        _ladders = {};
        OvLogger::log("the chain discounts can't be read: " + std::string(error.what()));
    }
}

const Value& KrChainDiscountsResolver::getLadder(int32_t gachaMachineID) const {
    const auto ladders = _ladders.items();
    const auto found =
        std::ranges::find_if(ladders, [=](const Value& ladder) { return ladder["gachaMachineID"].toInt() == gachaMachineID; });
    return found == ladders.end() ? Value::absent() : *found;
}

// The result points into the player's own list, so fetch it again after a call that may add or
// remove a status.
KrPlayerChainDiscountStatus* KrChainDiscountsResolver::getStatus(int32_t gachaMachineID) const {
    auto& all = player().chainDiscountsStatus;
    const auto found = std::ranges::find(all, gachaMachineID, &KrPlayerChainDiscountStatus::gachaMachineID);
    return found == all.end() ? nullptr : &*found;
}

uint32_t KrChainDiscountsResolver::getDiscount(int32_t gachaMachineID, uint32_t purchases) const {
    const auto discounts = getLadder(gachaMachineID)["discounts"].items();
    if (purchases == 0 || discounts.empty()) return 0;
    // Purchases beyond the last step keep the last discount. With steps 10, 20 and 30, one
    // purchase gives 10, and both three and five give 30.
    return discounts[std::min(size_t(purchases), discounts.size()) - 1].toUint();
}

// The largest possible count is cut down to the last step, so this is the highest discount as long
// as the ladder rises.
uint32_t KrChainDiscountsResolver::getMaxDiscount(int32_t gachaMachineID) const { return getDiscount(gachaMachineID, UINT32_MAX); }

double KrChainDiscountsResolver::getActiveChainDiscountEndDate(int32_t gachaMachineID) const {
    const Value& ladder = getLadder(gachaMachineID);
    const auto* status = getStatus(gachaMachineID);
    if (ladder.isAbsent() || !status) return 0;
    // Added as a double, so a late start date and a long duration can't overflow 32 bits.
    const double end = double(status->startDate) + ladder["durationInSeconds"].toUint();
    return end > now() ? end : 0;
}

uint32_t KrChainDiscountsResolver::getActiveChainDiscountSecondsLeft(int32_t gachaMachineID) const {
    // Without an active chain the end date is 0, the difference is negative, and max turns it into
    // 0.
    return toUint32(std::max(getActiveChainDiscountEndDate(gachaMachineID) - now(), 0.0));
}

uint32_t KrChainDiscountsResolver::getActiveChainDiscountPurchases(int32_t gachaMachineID) const {
    const auto* status = getStatus(gachaMachineID);
    return status && isChainDiscountAvailableForGachaMachine(gachaMachineID) ? status->purchases : 0;
}

void KrChainDiscountsResolver::forgetEnded(int32_t gachaMachineID) {
    // An ended chain reports an end date of 0, which is never ahead of the clock. A status whose
    // ladder is gone is removed the same way.
    if (getActiveChainDiscountEndDate(gachaMachineID) <= now()) player().removeChainDiscountStatus(gachaMachineID);
}

uint32_t KrChainDiscountsResolver::getCurrentDiscount(int32_t gachaMachineID) {
    // Has to happen before the status is fetched, as it may remove that very status.
    forgetEnded(gachaMachineID);
    const auto* status = getStatus(gachaMachineID);
    return status ? getDiscount(gachaMachineID, status->purchases) : 0;
}

uint32_t KrChainDiscountsResolver::getNextBoxDiscount(int32_t gachaMachineID) const {
    const auto* status = getStatus(gachaMachineID);
    return status ? getDiscount(gachaMachineID, status->purchases + 1) : 0;
}

std::vector<int32_t> KrChainDiscountsResolver::getActiveChainDiscountGachaMachineIDs() {
    std::vector<int32_t> active;
    // A copy on purpose: forgetEnded removes entries from the player's list, which would upset a
    // loop over the list itself.
    const auto all = player().chainDiscountsStatus;
    for (auto status = all.rbegin(); status != all.rend(); ++status) {
        forgetEnded(status->gachaMachineID);
        if (getStatus(status->gachaMachineID)) active.push_back(status->gachaMachineID);
    }
    return active;
}

void KrChainDiscountsResolver::gachaMachineBought(int32_t gachaMachineID) {
    if (!isChainDiscountAvailableForGachaMachine(gachaMachineID)) return;
    if (auto* status = getStatus(gachaMachineID))
        ++status->purchases;
    else
        player().addNewChainDiscountStatus(gachaMachineID);
    // The message goes out only if the chain is still running and its purchases earn a discount.
    if (getCurrentDiscount(gachaMachineID) > 0)
        KrPubSub::pub(MESSAGE_SHOP_ACTIVE_CHAIN_DISCOUNT_UPDATED, Value::object({{"gachaMachineID", gachaMachineID}}));
}
