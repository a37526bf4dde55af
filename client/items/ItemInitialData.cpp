/*
 * Turns two parts of the initial data into objects: the items that the player owns, and the
 * server's changes to the catalogue. Each reader is tied to its step by a constant. Both look
 * items up in the online catalogue and pass over those that it lacks.
 */
#include "client/common/ServerLists.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/KrItemData.h"
#include "client/items/KrPlayerItemData.h"
#include "client/items/catalogue/ItemCatalogues.h"
#include "client/link/initialData/InitialDataArea.h"
#include "client/mech/KrMechStructure.h"
#include "client/mech/MechSettings.h"
#include "client/shop/PlayerShop.h"

namespace {
using Data = KrDataManager;

/// Kits that only help in a battle are not kept.
bool isKept(const KrItemData& item) {
    // Other types pass at the first test; the rest of the line concerns kits alone.
    return item.type != KrMechStructure::KIT || item.isPowerKit() || item.isColorKit() || item.isTransformKit() || item.isEnhancerKit() ||
           item.isAscensionKit();
}

// Joins the server's record with the catalogue's item. Type and weight are copied, so a later
// change to the catalogue doesn't reach items that were made before it.
Ref<KrPlayerItemData> ownedItem(const Value& record, const KrItemData& item) {
    const auto owned = make<KrPlayerItemData>();
    owned->playerItemID = record["playerItemID"].toUint();
    owned->itemID = item.itemID;
    owned->equipped = record["equipped"].toUint();
    owned->power = record["power"].toReal(0);
    owned->colorID = record["colorID"].toUint();
    owned->durability = record["durability"].toUint();
    owned->equipmentType = item.type;
    owned->weight = uint32_t(item.weight);
    // Only equipped items of which a mech can carry several get a place from the slot's name. For
    // others the field keeps its default.
    if (record["equipped"].toInt() > 0 && item.isMultiEquipmentItem())
        owned->equipmentID = KrMechStructure::extractEquipmentIDFromEquipmentSlot(record["slotName"].toText());
    return owned;
}

void doGetInitialData_inventory(const Value& message) {
    Data& data = *Data::gi();
    auto& inventory = data.playersInventory.at(Data::ONLINE_PLAYER_ID);
    // The message holds the whole inventory, so what was there before goes first.
    inventory.clear();
    for (const Value& record : message["inventory"].items()) {
        const auto item = data.itemCatalogues->itemsDB_online[record["itemID"].toInt()];
        if (!item || !isKept(*item)) continue;
        if (item->isPerk()) data.playersProfile[Data::ONLINE_PLAYER_ID]->shop->hasPerks = true;
        const auto owned = ownedItem(record, *item);
        // Kept by the number of the owned piece and not by itemID, so a player can have the same
        // item several times.
        inventory.set(owned->playerItemID, owned);
    }
}
const InitialDataArea INVENTORY(InitialDataStep::Inventory, doGetInitialData_inventory);

/// Some are different until the next login.
void doGetInitialData_itemsOverride(const Value& message) {
    Data& data = *Data::gi();
    for (const auto& [itemID, changes] : message["itemsOverride"].fields()) {
        const auto item = data.itemCatalogues->itemsDB_online[Value(itemID).toInt()];
        if (!item) continue;
        // The changes go into a copy, which then takes the item's place in the catalogue. Whoever
        // holds the old object keeps it unchanged, and later lookups find the new one.
        const auto changed = item->clone();
        for (const auto& [name, value] : changes.fields()) changed->setField(name, value);
        data.itemCatalogues->itemsDB_online.set(item->itemID, changed);
    }
    data.mechSettings->notReleasedItemChainIDs = integers<uint32_t>(message["notReleasedItemChainIDs"]);
}
const InitialDataArea ITEMS_OVERRIDE(InitialDataStep::ItemsOverride, doGetInitialData_itemsOverride);
}
