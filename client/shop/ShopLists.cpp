/*
 * Turns the server's lists of item boxes and token packages into the shop's tables, and tells when
 * the boxes' prices no longer hold. Both setters empty their array and fill it with new objects,
 * copying the plain fields by means of a table of names and members. The arrival of the box list
 * is noted too, because areBoxesOutdated() compares it with the current day.
 */
#include "client/shop/ShopLists.h"

#include "client/common/ServerFields.h"
#include "client/common/ServerLists.h"
#include "client/game/KrDataManager.h"
#include "client/quests/KrQuestsManager.h"
#include "client/shop/KrChainDiscountsResolver.h"
#include "client/shop/KrGachaMachineData.h"
#include "client/shop/KrTokenPackage.h"
#include "client/shop/ShopTables.h"
#include "client/shop/offers/KrSalesManager.h"

namespace {
using Machine = KrGachaMachineData;
// The item IDs with an extra chance are missing here because they form a list, which
// setGachaMachinesData() reads on its own.
constexpr ServerField<Machine> MACHINE_FIELDS[]{
    {"gachaMachineID", &Machine::gachaMachineID},
    {"name", &Machine::name},
    {"description", &Machine::description},
    {"costGold", &Machine::costGold},
    {"costTokens", &Machine::costTokens},
    {"costTokensDefault", &Machine::costTokensDefault},
    {"imageNumber", &Machine::imageID},
    {"isInShop", &Machine::isInShop},
    {"isInSale", &Machine::isInSale},
    {"isInChainDiscount", &Machine::isInChainDiscount},
    {"isSingleItem", &Machine::isSingleItem},
};

using Package = KrTokenPackage;
constexpr ServerField<Package> PACKAGE_FIELDS[]{
    {"packageID", &Package::packageID},
    {"platformID", &Package::platformID},
    {"sortID", &Package::sortID},
    {"tokenSystemPackageID", &Package::tokenSystemPackageID},
    {"starterPackID", &Package::starterPackID},
    {"visualID", &Package::visualID},
    {"specialBanner", &Package::specialBanner},
    {"price", &Package::price},
    {"title", &Package::title},
    {"tokens", &Package::tokens},
    {"bonusFromTokens", &Package::bonusFromTokens},
    {"extraValue", &Package::extraValue},
};
}

void ShopLists::setGachaMachinesData(const Value& list) {
    dataM->shopTables->gachaMachinesArray.clear();
    for (const Value& entry : list.items()) {
        const auto machine = make<Machine>();
        copyFields(entry, *machine, MACHINE_FIELDS);
        machine->extraChanceItemIDs = integers<int32_t>(entry["extraChanceItemIDs"]);
        dataM->shopTables->gachaMachinesArray.push_back(machine);
    }
    // Works from the finished array, so it has to follow the loop.
    dataM->shopTables->_createGacheMachineDBfromArray();
    _boxesTime = dataM->currentTime();
}

bool ShopLists::areBoxesOutdated() const {
    // A box in a sale is judged by the sale alone. One in a chain discount counts only while it is
    // really cheaper: at 80 tokens instead of 100 it is outdated once the end date is 0, at 100 of
    // 100 it never is.
    const auto isOverFor = [this](const Ref<Machine>& box) {
        if (box->isInSale) return !KrSalesManager::gi()->isSaleActive(dataM->currentTime());
        return box->isInChainDiscount && box->costTokens < box->costTokensDefault &&
               dataM->chainDiscountsResolver->getActiveChainDiscountEndDate(box->gachaMachineID) == 0;
    };
    // A time of 0 means that no list has come yet, so the day isn't compared.
    return (_boxesTime > 0 && !dataM->questsManager->isFromToday(_boxesTime)) ||
           std::ranges::any_of(dataM->shopTables->gachaMachinesArray, isOverFor);
}

void ShopLists::setTokenPackages(const Value& list) {
    if (list.isNothing()) return;
    auto& packages = dataM->shopTables->allTokenPackages;
    packages.clear();
    for (const Value& entry : list.items()) {
        if (!isOne(entry["isActive"]) || entry["platformID"].toUint() != KrDataManager::platformID) continue;
        const auto package = make<Package>();
        copyFields(entry, *package, PACKAGE_FIELDS);
        // Has to follow copyFields(), which has just filled sortID with the order for everybody
        // else.
        if (dataM->shopTables->isPayingUser()) package->sortID = entry["buyerSortID"].toUint();
        packages.push_back(package);
    }
    // Stable, so packages with equal sortIDs stay in the server's order.
    std::ranges::stable_sort(packages, {}, [](const auto& package) { return package->sortID; });
}
