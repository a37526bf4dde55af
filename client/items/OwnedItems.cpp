/*
 * Answers who owns which item and changes what they own, always by the pair of player slot and
 * player item ID. Two stores are served: inventories that startInventory opens and
 * addInventoryItem fills, and the player's data itself, whose item list is changed by adding and
 * removing records. The remaining methods read the user's own data together with the catalogue to
 * colour items by level, pick those that may be spent, add up retired ones and compare their
 * number with the room there is.
 */
#include "client/items/OwnedItems.h"

#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/ItemRarityResolver.h"
#include "client/items/KrItemData.h"
#include "client/items/KrPlayerItemData.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/mech/KrMechStructure.h"
#include "client/screens/KrScreensManager.h"
#include "client/shop/PlayerShop.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/upgrade/KrMassSelectionData.h"
#include "client/upgrade/contentPacks/KrContentPackResolver.h"
#include "client/workshop/InventoryRequests.h"
#include "client/workshop/KrMechBuildsManager.h"

#include <numeric>

namespace {
using Rarity = ItemRarityResolver;

// Passes the user's items through the test and answers the player item IDs of those that pass, in
// the order of the inventory.
template<class Test> std::vector<uint32_t> userItemIDs(const KrDataManager& data, Test&& test) {
    std::vector<uint32_t> ids;
    for (const auto& playerItem : data.myPlayerData()->items) {
        if (test(*playerItem)) ids.push_back(playerItem->playerItemID);
    }
    return ids;
}

/// Adds up what the user's retired items are worth that no mech carries.
template<class Worth> auto legacyWorthPerRarity(const KrDataManager& data, Worth&& worthOf) {
    // The braces start the sums at zero, so a rarity without retired items is reported as 0.
    std::array<std::invoke_result_t<Worth, const KrItemData&, uint32_t>, Rarity::RARITY_MYTHICAL + 1> worth{};
    for (const auto& playerItem : data.myPlayerData()->items) {
        const auto item = data.itemsDB[playerItem->itemID];
        // The catalogue may lack an owned item, so its entry is checked before it is read.
        if (playerItem->equipped || !item || !item->isDeprecated) continue;
        const auto rarity = size_t(item->specialStatus);
        // Rarities above mythical have no place in the array and are left out of the sums.
        if (rarity < worth.size()) worth.at(rarity) += worthOf(*item, playerItem->playerItemID);
    }
    return worth;
}

// Transform, colour and ascension kits are refused whatever the selection says. Other items must
// match its rarities and its types; the damage type is asked last, and is waived for power kits or
// when the selection has all damage types enabled.
bool isTaken(const KrItemData& item, const KrMassSelectionData& selection) {
    if (item.isTransformKit() || item.isColorKit() || item.isAscensionKit()) return false;
    if (!selection.getRarity(item.specialStatus)) return false;
    if (!selection.getItemTypeByTypeName(KrContentPackResolver::getPackTypeByItemType(item.type))) return false;
    return item.isPowerKit() || selection.areAllDamageTypesEnabled() || selection.getDamageType(item.getItemElement());
}
}

// Who owns what.

Ref<KrPlayerItemData> OwnedItems::getPlayerItemData(uint32_t playerID, uint32_t playerItemID) const {
    const auto owner = dataM->playersData[playerID ? playerID : dataM->player1PlayerID];
    return owner ? owner->getPlayerItemBy(playerItemID) : nullptr;
}

// Answers 0 for a player item ID of 0, an unknown player or an item the player lacks, so callers
// can ask without checking first.
int32_t OwnedItems::getItemIDByPlayerItemID(uint32_t playerItemID, uint32_t playerID) const {
    const auto playerItem = playerItemID ? getPlayerItemData(playerID, playerItemID) : nullptr;
    return playerItem ? playerItem->itemID : 0;
}

// Never answers null, so callers may use the result directly. An unknown player item ID turns into
// item 0 on the way, and the exception then names 0 and not the ID that was asked for.
Ref<KrItemData> OwnedItems::getItemByPlayerItemID(uint32_t playerItemID, uint32_t playerID) const {
    const int32_t itemID = getItemIDByPlayerItemID(playerItemID, playerID);
    const auto item = dataM->itemsDB[itemID];
    if (!item) throw std::out_of_range("DataManager getItemByPlayerItemID cannot find itemID " + std::to_string(itemID) + " in itemsDB");
    return item;
}

// Inventories that the client makes.

void OwnedItems::startInventory(uint32_t playerID) {
    dataM->playersInventory.set(playerID, {});
    // Counting from 1 keeps 0 free to mean "no item".
    dataM->playersItemIDCounter.set(playerID, 1);
}

void OwnedItems::addInventoryItem(uint32_t playerID, const KrPlayerItemDataTemplate& newItem) {
    const auto item = dataM->itemsDB[newItem.itemID];
    if (!item) return;
    // The number is drawn after the catalogue check, so an item that is skipped leaves no gap.
    // startInventory must have set the counter and the inventory for this player before.
    const uint32_t playerItemID = dataM->playersItemIDCounter.at(playerID)++;
    const auto record = make<KrPlayerItemData>(newItem, playerItemID);
    record->weight = uint32_t(item->weight);
    const bool isUser = playerID == KrDataManager::LOCAL_PLAYER_ID || playerID == KrDataManager::ONLINE_PLAYER_ID;
    // A power of 0 counts as not given, but is filled in from the catalogue for the user's two
    // slots alone; other players' records keep the 0.
    if (isUser && record->power == 0) record->power = item->power;
    dataM->playersInventory.at(playerID).set(playerItemID, record);
}

void OwnedItems::addMultipleInventoryItems(uint32_t playerID, const std::vector<KrPlayerItemDataTemplate>& items, uint32_t colorID) {
    // The loop works on copies, so the common colour doesn't reach the caller's list.
    for (KrPlayerItemDataTemplate item : items) {
        if (colorID > 0) item.colorID = colorID;
        addInventoryItem(playerID, item);
    }
}

// The player's data.

uint32_t OwnedItems::addPlayerItemDataToInventory(uint32_t playerID, int32_t itemID, uint32_t playerItemID, uint32_t equipmentID,
                                                  uint32_t equipped, double power, uint32_t colorID) {
    const auto owner = dataM->playersData[playerID];
    const auto profile = dataM->playersProfile[playerID];
    const auto item = dataM->itemsDB[itemID];
    if (!item) throw std::runtime_error("the catalogue has no item " + std::to_string(itemID));
    // Delivering the same item twice leaves the first record as it is, with its slot and power,
    // and adds no second one. An ID of 0 skips this check, as it asks for a new number.
    if (playerItemID && owner->getPlayerItemBy(playerItemID)) return playerItemID; // a later login has brought it
    const auto playerItem = make<KrPlayerItemData>();
    playerItem->itemID = itemID;
    playerItem->equipmentType = item->type;
    playerItem->equipmentID = equipmentID;
    playerItem->equipped = equipped;
    // A power of zero or less stands for "not given" and becomes the catalogue's minimum.
    playerItem->power = power > 0 ? power : item->minPowerToHave;
    playerItem->weight = uint32_t(item->weight);
    playerItem->colorID = colorID;
    playerItem->playerItemID = playerItemID;
    if (playerItemID == 0) {
        playerItem->playerItemID = owner->playerItemIDCounter++;
        // What the tutorial hands out up to its first mech level isn't announced as a new
        // purchase.
        const bool isFirstMech = tutorialM->isTutorialActive() && profile->tutorialLevel <= KrTutorialManager::TUTORIAL_LEVEL_MECH1;
        if (!isFirstMech) profile->shop->newItemsPurchased.push_back(playerItem->playerItemID);
    }
    if (item->type == KrMechStructure::PERK) profile->shop->hasPerks = true;
    owner->items.push_back(playerItem);
    // Must follow a change of the list, here as in removePlayerItemData.
    owner->updateExistingPlayerItemIDs();
    return playerItem->playerItemID;
}

void OwnedItems::addMultiplePlayerItemDatasToInventory(uint32_t playerID, const std::vector<Ref<KrPlayerItemData>>& items) {
    for (const auto& item : items) {
        if (!dataM->itemsDB[item->itemID]) continue; // the server may know items that this version lacks
        // Goes through the single call, so items that already have an ID keep it, and those with 0
        // are numbered and marked as new.
        addPlayerItemDataToInventory(playerID, item->itemID, item->playerItemID, item->equipmentID, item->equipped, item->power,
                                     item->colorID);
    }
}

void OwnedItems::removePlayerItemData(uint32_t playerID, uint32_t playerItemID) {
    const auto owner = dataM->playersData[playerID];
    // The slot is emptied before the record is erased, because the mech's number and the slot's
    // name are read from that record.
    for (const auto& playerItem : owner->items) // no mech keeps what isn't there
        if (playerItem->playerItemID == playerItemID && playerItem->equipped)
            if (const auto mech = owner->mechStructures[playerItem->equipped]) mech->setSlot(playerItem->getSlotName(), 0);
    std::erase_if(owner->items, [=](const auto& playerItem) { return playerItem->playerItemID == playerItemID; });
    owner->updateExistingPlayerItemIDs();
}

void OwnedItems::removeMultipleInventoryItems(const std::vector<uint32_t>& playerItemIDs, uint32_t playerID) {
    for (const uint32_t id : playerItemIDs) removePlayerItemData(playerID ? playerID : dataM->player1PlayerID, id);
}

// Power, levels and colours.

bool OwnedItems::isPowerKit(int32_t itemID) const { return dataM->itemsDB[itemID]->isPowerKit(); }
int32_t OwnedItems::getItemPowerLevel(const KrItemData& item) { return item.displayLevel; }
int32_t OwnedItems::getItemCurrentPowerLevel(uint32_t playerID, uint32_t playerItemID) const {
    return getItemPowerLevel(*getItemByPlayerItemID(playerItemID, playerID));
}

// Level 1 has no colour of its own and answers 0. From level 2 the colour rises by one for five
// levels at a time: levels 2 to 5 give 11, level 6 gives 11 + 5 / 5 = 12, and level 49 gives 11 +
// 48 / 5 = 20. Level 50 and above give 21, as do ascended items of whatever level.
uint32_t OwnedItems::getItemColorByLevel(int32_t rarity, int32_t displayLevel) {
    constexpr uint32_t FIRST = 11, LAST = 21;
    constexpr int32_t LAST_FROM_LEVEL = 50, LEVELS_PER_COLOUR = 5;
    if (rarity == Rarity::RARITY_ASCENDED || displayLevel >= LAST_FROM_LEVEL) return LAST;
    if (displayLevel == 1) return 0;
    return FIRST + uint32_t(std::max(displayLevel - 1, 0) / LEVELS_PER_COLOUR);
}

uint32_t OwnedItems::getItemIDPowerColorID(int32_t itemID) const {
    const auto item = dataM->itemsDB[itemID];
    // A colour kit keeps the number of its colour in the animation field, so its level isn't
    // consulted.
    if (item->isColorKit()) return Value(item->animation).toUint();
    return getItemColorByLevel(item->specialStatus, item->displayLevel);
}

uint32_t OwnedItems::getItemPowerColorID(uint32_t playerID, uint32_t playerItemID) const {
    // The player must own the item: its record is read without a check for null.
    return getItemIDPowerColorID(getPlayerItemData(playerID, playerItemID)->itemID);
}

std::string_view OwnedItems::getColoringType(uint32_t playerID) const {
    using Game = KrDataManager;
    switch (playerID) {
    case Game::LOCAL_PLAYER_ID:
    case Game::ONLINE_PLAYER_ID:
        return "power";
    case Game::ONLINE_OPPONENT_ID:
    case Game::INSPECT_PLAYER_ID: {
        // These two slots can hold a real player or a made one, and the game type decides: in the
        // three listed types their mechs are coloured like the user's own, otherwise by "colorID".
        const bool isPlayer = dataM->gameType == Game::GAME_TYPE_PVP || dataM->gameType == Game::GAME_TYPE_REPLAY ||
                              dataM->gameType == Game::GAME_TYPE_CLAN_WAR;
        return isPlayer ? "power" : "colorID";
    }
    default:
        return "colorID";
    }
}

// Items to be spent on others.

bool OwnedItems::recommendBoostMaterials() const {
    // A missing setting counts as 0, which ends the recommendation for players from level 1 on.
    return dataM->myProfile()->level <= dataM->getGeneralSetting("recommendBoostMaterialsMaxLevel", 0).toInt();
}

std::vector<uint32_t> OwnedItems::getRecommendedBoostMaterialPlayerItemIDs() const {
    if (!recommendBoostMaterials()) return {};
    return userItemIDs(*dataM.get(), [&](const auto& playerItem) { return !playerItem.equipped && isPowerKit(playerItem.itemID); });
}

uint32_t OwnedItems::getMaxPlayerLevelToOnlyAllowBoostingEquippedItems() const {
    return dataM->getGeneralSetting("maxPlayerLevelToOnlyAllowBoostingEquippedItems", 0).toUint();
}

std::vector<uint32_t> OwnedItems::getMassBoostMaterialPlayerItemIDs(const KrMassSelectionData& selection) const {
    KrMechBuildsManager& builds = *dataM->mechBuildsM;
    const bool usesBuilds = builds.isEnabled();
    return userItemIDs(*dataM.get(), [&](const auto& playerItem) {
        // Besides what a mech carries, items planned in a build are kept back, but builds are
        // asked only while they are enabled.
        const bool isInUse = playerItem.equipped || (usesBuilds && builds.isItemInAnyBuild(playerItem.playerItemID));
        return !isInUse && isTaken(*dataM->itemsDB[playerItem.itemID], selection);
    });
}

std::array<int32_t, 5> OwnedItems::getLegacyItemsMaterialPowerContributionPerRarity() const {
    return legacyWorthPerRarity(*dataM.get(), [](const KrItemData& item, uint32_t) { return item.materialPowerContribution; });
}

std::array<uint32_t, 5> OwnedItems::getLegacyItemsAmountPerRarity() const {
    return legacyWorthPerRarity(*dataM.get(), [](const KrItemData& item, uint32_t) { return item.isColorKit() ? 0u : 1u; });
}

std::array<uint32_t, 5> OwnedItems::getLegacyItemsOfOtherTeamsPerRarity() const {
    KrMechBuildsManager& teams = *dataM->mechBuildsM;
    const auto isCarried = [&](const KrItemData&, uint32_t playerItemID) {
        // Answers 1 or 0, so an item that sits in several builds still counts once. Items that a
        // mech carries have been left out before this is called.
        return teams.isEnabled() && teams.isItemInAnyBuild(playerItemID) ? 1u : 0u;
    };
    return legacyWorthPerRarity(*dataM.get(), isCarried);
}

uint32_t OwnedItems::getLegacyItemsAmountTotal() const {
    const auto amounts = getLegacyItemsAmountPerRarity();
    // The unsigned start value makes the whole sum unsigned, like the amounts.
    return std::accumulate(amounts.begin(), amounts.end(), 0u);
}

// How many there is room for.

uint32_t OwnedItems::getNumOfInventoryItemsForInventorySize() const {
    // Kits take up room only if the setting is 0; without the setting they are left out of the
    // count.
    const bool countsKits = dataM->getGeneralSetting("ignoreKitsForInventoryLimit", 1).toInt() == 0;
    const auto& items = dataM->myPlayerData()->items;
    return uint32_t(std::ranges::count_if(
        items, [&](const auto& playerItem) { return countsKits || dataM->itemsDB[playerItem->itemID]->type != KrMechStructure::KIT; }));
}

bool OwnedItems::isInventoryFull(bool allowGracePeriod, uint32_t extra) const {
    const InventorySizeState& size = dataM->myProfile()->shop->inventorySizeState;
    if (allowGracePeriod && size.isInGracePeriod()) return false;
    // The extra raises the limit: with a maximum of 100 the inventory is full at 100 items, and
    // with an extra of 5 at 105. The sum is made in 64 bits so that it can't wrap around.
    return getNumOfInventoryItemsForInventorySize() >= int64_t(size.maxSize) + extra;
}

bool OwnedItems::isAboveInventoryLimit() const {
    // Strictly more than the maximum: 100 of 100 is full by isInventoryFull, but not above the
    // limit. The comparison holds for operands of different signedness.
    return std::cmp_greater(getNumOfInventoryItemsForInventorySize(), dataM->myProfile()->shop->inventorySizeState.maxSize);
}

void OwnedItems::inventoryBuyExpansion() {
    const auto profile = dataM->myProfile();
    const auto dialog = screensM->screenConfirmation();
    // Too few tokens end the matter with a notice, and no request goes out.
    if (profile->tokens < profile->shop->inventorySizeState.expansionTokensCost)
        return dialog->displayQuestionOrNotification("notEnoughTokens_noValue");
    // Shown before the request is sent; the outcome isn't handled here.
    dialog->displayQuestionOrNotification("pleaseWait");
    remoteM->socketM->inventory->inventory_buyExpansion();
}
