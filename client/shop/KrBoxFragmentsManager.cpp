/*
 * Keeps count of the player's box fragments and works out how many boxes they make. Costs come in
 * through updateDB and the player's amounts through updateState; later gains are added on top. A
 * claim only sends a request here, and the fragments are taken off in notifyFragmentBoxBought once
 * the server has agreed. The map of amounts and the list of boxes must name the same boxes, so
 * both are changed together.
 */
#include "client/shop/KrBoxFragmentsManager.h"

#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/shop/KrShopManager.h"
#include "client/shop/ShopRequests.h"

namespace {
uint32_t amountOf(const KrBoxFragmentsManager::Fragments& fragments, int32_t gachaMachineID) {
    const auto found = fragments.find(gachaMachineID);
    return found == fragments.end() ? 0 : found->second;
}
}

KrBoxFragmentsManager::Fragments KrBoxFragmentsManager::parseFragmentAmountObject(const Value& object) {
    Fragments fragments;
    for (const auto& [gachaMachineID, amount] : object.fields()) {
        // Field names are the box IDs as text, hence the conversion. Amounts of 0 are dropped, so
        // a box without fragments gets no entry.
        if (amount.toUint() > 0) fragments[Value(gachaMachineID).toInt()] = amount.toUint();
    }
    return fragments;
}

uint32_t KrBoxFragmentsManager::getNumberOfFragments(const Fragments& fragments) {
    uint32_t number = 0;
    for (const auto& [gachaMachineID, amount] : fragments) number += amount;
    return number;
}

void KrBoxFragmentsManager::updateDB(const Value& required) { _costDict = parseFragmentAmountObject(required); }

void KrBoxFragmentsManager::updateState(const Value& owned) {
    // Both are emptied first because addFragmentAmounts adds to what is there; otherwise a
    // repeated state would double the amounts.
    _fragmentAmounts.clear();
    _boxesWithFragments.clear();
    addFragmentAmounts(parseFragmentAmountObject(owned));
}

void KrBoxFragmentsManager::addFragmentAmounts(const Fragments& fragments) {
    for (const auto& [gachaMachineID, amount] : fragments) {
        // Must come before the next line, whose [] creates the entry: after it, no new box would
        // reach the list.
        if (!_fragmentAmounts.contains(gachaMachineID)) _boxesWithFragments.push_back(gachaMachineID);
        _fragmentAmounts[gachaMachineID] += amount;
    }
}

uint32_t KrBoxFragmentsManager::getNumberOfFragmentsOwned(int32_t gachaMachineID) const {
    return amountOf(_fragmentAmounts, gachaMachineID);
}
uint32_t KrBoxFragmentsManager::getFragmentsRequiredForBox(int32_t gachaMachineID) const { return amountOf(_costDict, gachaMachineID); }

uint32_t KrBoxFragmentsManager::getNumberOfClaimsAvailableForBox(int32_t gachaMachineID) const {
    const uint32_t required = getFragmentsRequiredForBox(gachaMachineID);
    // Whole boxes only: 25 fragments at 10 a box make 2. A box that fragments don't make has a
    // cost of 0, which must not become a divisor.
    return required > 0 ? getNumberOfFragmentsOwned(gachaMachineID) / required : 0;
}

uint32_t KrBoxFragmentsManager::getNumberOfBoxesReadyToBeClaimed() const {
    uint32_t boxes = 0;
    for (const int32_t gachaMachineID : _boxesWithFragments) boxes += getNumberOfClaimsAvailableForBox(gachaMachineID);
    return boxes;
}

void KrBoxFragmentsManager::tryToClaimFragmentBox(int32_t gachaMachineID) {
    KrRemoteManager::gi()->socketM->shop->lobby_claimFragmentBox(gachaMachineID);
}

void KrBoxFragmentsManager::notifyFragmentBoxBought(int32_t gachaMachineID) {
    if (const auto owned = _fragmentAmounts.find(gachaMachineID); owned != _fragmentAmounts.end()) {
        const uint32_t required = getFragmentsRequiredForBox(gachaMachineID);
        // 25 fragments at a cost of 10 leave 15. With 10 or fewer the box leaves both the map and
        // the list, which also keeps the unsigned amount from wrapping below 0.
        if (owned->second > required) {
            owned->second -= required;
        } else {
            _fragmentAmounts.erase(owned);
            std::erase(_boxesWithFragments, gachaMachineID);
        }
    }
    // Runs even if no fragments of this box were known.
    KrShopManager::gi()->refresh();
}
