/*
 * Keeps the player's lists of free packages and of chain discounts. Adding or removing free
 * packages publishes the whole new list, whereas setting it from text stays silent.
 */
#include "client/shop/PlayerShop.h"

#include "client/common/ServerLists.h"
#include "client/events/KrPubSub.h"
#include "client/game/KrDataManager.h"

void PlayerShop::setFreePackages(std::string_view text) { freePackages = splitIntegers<uint32_t>(text); }

void PlayerShop::addFreePackages(const std::vector<uint32_t>& ids) {
    freePackages.insert(freePackages.end(), ids.begin(), ids.end());
    KrPubSub::pub(MESSAGE_FREE_PACKAGES_UPDATED, freePackages);
}

void PlayerShop::removeFreePackage(uint32_t id) {
    // Only the first match goes, so 7, 7, 9 without a 7 leaves 7, 9. An id that isn't there
    // changes nothing, but the list is published even then.
    const auto package = std::ranges::find(freePackages, id);
    if (package != freePackages.end()) freePackages.erase(package);
    KrPubSub::pub(MESSAGE_FREE_PACKAGES_UPDATED, freePackages);
}

std::string PlayerShop::getFreePackagesString() const {
    std::string text;
    for (const uint32_t id : freePackages) text += (text.empty() ? "" : ",") + std::to_string(id);
    return text;
}

uint32_t PlayerShop::getFreePackageAmount(uint32_t id) const { return uint32_t(std::ranges::count(freePackages, id)); }

void PlayerShop::setChainDiscountsStatus(const Value& list) {
    chainDiscountsStatus.clear();
    for (const Value& entry : list.items())
        chainDiscountsStatus.push_back({entry["gachaMachineID"].toInt(), entry["startDate"].toUint(), entry["purchases"].toUint()});
}

void PlayerShop::addNewChainDiscountStatus(int32_t gachaMachineID) {
    // The start lies two seconds back, so it is already past by this clock, and the purchase that
    // began the discount counts as the first.
    chainDiscountsStatus.push_back({gachaMachineID, toUint32(KrDataManager::gi()->currentTime() - 2), 1});
}

void PlayerShop::removeChainDiscountStatus(int32_t gachaMachineID) {
    std::erase_if(chainDiscountsStatus, [=](const auto& status) { return status.gachaMachineID == gachaMachineID; });
}
