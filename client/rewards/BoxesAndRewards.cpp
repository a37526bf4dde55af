/*
 * Turns the server's lists of boxes and token packages into shop tables, and credits rewards
 * straight to the player's profile. Both lists are read through tables that pair a server field
 * with a member, so a plain new field needs just a new row. Values that need conversion or a
 * condition are set after that copy.
 */
#include "client/rewards/BoxesAndRewards.h"

#include "client/common/ServerFields.h"
#include "client/common/ServerLists.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/KrPlayerItemData.h"
#include "client/rewards/KrRewardData.h"
#include "client/screens/KrScreensManager.h"
#include "client/shop/KrGachaMachineData.h"
#include "client/shop/KrTokenPackage.h"
#include "client/shop/PlayerShop.h"
#include "client/shop/ShopTables.h"
#include "client/upgrade/KrLevelUpData.h"
#include "client/upgrade/KrLevelUpManager.h"

namespace {
using Machine = KrGachaMachineData;
// The left side is the server's spelling and need not match the member: "imageNumber" fills
// imageID.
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

void BoxesAndRewards::setGachaMachinesData(const Value& list) {
    dataM->shopTables->gachaMachinesArray.clear();
    for (const Value& entry : list.items()) {
        const auto machine = make<Machine>();
        copyFields(entry, *machine, MACHINE_FIELDS);
        // A list of ids does not fit the field table, so it is read separately.
        machine->extraChanceItemIDs = integers<int32_t>(entry["extraChanceItemIDs"]);
        dataM->shopTables->gachaMachinesArray.push_back(machine);
    }
    // The lookup table is built from the array, so this must follow the loop; otherwise it would
    // still describe the previous machines.
    dataM->shopTables->_createGacheMachineDBfromArray();
}

void BoxesAndRewards::setTokenPackages(const Value& list) {
    // No list at all keeps the old packages, whereas an empty list goes on and clears them.
    if (list.isNothing()) return;
    auto& packages = dataM->shopTables->allTokenPackages;
    packages.clear();
    for (const Value& entry : list.items()) {
        // Inactive packages and those of other platforms are dropped here, so later code need not
        // check for them.
        if (!isOne(entry["isActive"]) || entry["platformID"].toUint() != KrDataManager::platformID) continue;
        const auto package = make<Package>();
        copyFields(entry, *package, PACKAGE_FIELDS);
        // Must come after copyFields, which has just written the general sortID. Paying users thus
        // get their own order.
        if (dataM->shopTables->isPayingUser()) package->sortID = entry["buyerSortID"].toUint();
        packages.push_back(package);
    }
    // Packages with equal sortID keep the server's order: sort ids 2, 1, 2 become 1, 2, 2 with the
    // two 2s in the order they came.
    std::ranges::stable_sort(packages, {}, [](const auto& package) { return package->sortID; });
}

BoxesAndRewards::GivenItems BoxesAndRewards::applyRewardPremium(const KrRewardData& reward) {
    KrPlayerProfile& profile = *dataM->myProfile();
    if (reward.tokens > 0) {
        profile.tokens += reward.tokens;
        // Granted tokens count in both sums: a reward of 10 raises the balance and the bonus
        // tokens by 10 each.
        profile.tokens_bonus += reward.tokens;
        screensM->screenConfirmation()->displayQuestionOrNotification("rewardVideosGotTokens", reward.tokens);
    } else if (reward.gold > 0) {
        profile.gold += reward.gold;
        screensM->screenConfirmation()->displayQuestionOrNotification("rewardVideosGotGold", reward.gold);
    }
    for (const auto& item : reward.items) {
        // The item goes into the inventory under the playerItemID that the server gave it, and the
        // same id marks it as newly acquired in the shop.
        dataM->addPlayerItemDataToInventory(dataM->player1PlayerID, item->itemID, item->playerItemID);
        profile.shop->newItemsPurchased.push_back(item->playerItemID);
    }
    if (reward.xp > 0) profile.addXP(reward.xp);
    if (reward.arenaCoins > 0) profile.arenaCoins += uint32_t(reward.arenaCoins);
    if (reward.levelUpData && reward.levelUpData->newLevel > 0) {
        KrLevelUpManager::gi()->keep(reward.levelUpData);
        // The old level has to be saved before it is overwritten: going from 7 to 8 leaves
        // lastLevel 7 and level 8.
        profile.lastLevel = profile.level;
        profile.level = int32_t(reward.levelUpData->newLevel);
    }
    // Both lists follow the order of reward.items, so equal positions mean the same item.
    return {reward.getItemIds(), reward.getPlayerItemIds()};
}
