/*
 * Sends the player's changes to items and mechs to the server as named messages with their fields
 * in one object. Buying an item and saving several mechs first ask useSocket and are settled
 * locally without it. Changing the order of the mechs has two halves: inventory_changeMechsOrder
 * only sends the new places, and onChangeMechsOrderSuccess later reads them from the request and
 * brings the local items, mechs, weights and current build in line.
 */
#include "client/workshop/InventoryRequests.h"

#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/KrPlayerItemData.h"
#include "client/mech/KrMechStructure.h"
#include "client/mech/MechSettings.h"
#include "client/mech/PlayerMechs.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/shop/KrShopManager.h"
#include "client/upgrade/levels/PlayerLevels.h"
#include "client/utils/OvLogger.h"
#include "client/workshop/KrMechBuildsManager.h"

namespace {
// Keeps the order of the items; no items give an empty list, not an absent value.
Value recordsOf(const InventoryRequests::MountedItems& items) {
    Value records = Value::list();
    for (const auto& item : items)
        records.add(Value::object({{"slotName", item.slotName}, {"equipped", item.equipped}, {"playerItemID", item.playerItemID}}));
    return records;
}
}

void InventoryRequests::inventory_buyItem(int32_t itemID, uint32_t amount) {
    // Without a socket the shop manager makes the purchase, and nothing is logged or sent.
    if (!useSocket()) return KrShopManager::gi()->buyItemLocally(itemID, amount);
    OvLogger::log("AMOUNT:" + std::to_string(amount));
    sendObjectToSocket("KRV_INVENTORY_BUY_ITEM", {{"itemID", itemID}, {"amount", amount}});
}

void InventoryRequests::inventory_updateMech(uint32_t torsoPlayerItemID, const MountedItems& items) {
    sendObjectToSocket("KRV_INVENTORY_UPDATE_MECH", {{"torsoPlayerItemID", torsoPlayerItemID}, {"items", recordsOf(items)}});
}

void InventoryRequests::inventory_updateMechs(bool updateMechs, const std::vector<uint32_t>& torsoPlayerItemIDs, const MountedItems& items,
                                              bool updateSelectedMechIDs, uint32_t selectedMechIDs) {
    // Without a socket nothing is sent, so the transitions manager is told at once that the items
    // are saved.
    if (!useSocket()) return screensM->screenTransitionsManager()->onMechItemsSaved();
    // The selected mechs travel as text, unlike the other numbers: 3 goes out as "3".
    // lobby_setSelectedMechID does the same.
    sendObjectToSocket("KRV_INVENTORY_UPDATE_MECHS", {{"updateMechs", updateMechs},
                                                      {"torsoPlayerItemIDs", listOf(torsoPlayerItemIDs)},
                                                      {"items", recordsOf(items)},
                                                      {"updateSelectedMechIDs", updateSelectedMechIDs},
                                                      {"selectedMechIDs", std::to_string(selectedMechIDs)}});
}

void InventoryRequests::inventory_updateMechBuilds(const Value& mechBuilds) {
    sendObjectToSocket("KRV_INVENTORY_UPDATE_MECH_BUILDS", {{"mechBuilds", mechBuilds}});
}

void InventoryRequests::inventory_buyExpansion() { sendObjectToSocket("KRV_INVENTORY_BUY_EXPANSION"); }
void InventoryRequests::lobby_deleteItem(uint32_t playerItemID) {
    sendObjectToSocket("KRV_LOBBY_DELETE_ITEM", {{"playerItemID", playerItemID}});
}

void InventoryRequests::lobby_fusionMultipleItems(const std::vector<uint32_t>& sourcePlayerItemIDs, uint32_t targetPlayerItemID) {
    sendObjectToSocket("KRV_LOBBY_FUSION_MULTIPLE_ITEMS",
                       {{"sourcePlayerItemIDs", listOf(sourcePlayerItemIDs)}, {"targetPlayerItemID", targetPlayerItemID}});
}

void InventoryRequests::lobby_setSelectedMechID(uint32_t selectedMechID) {
    sendObjectToSocket("KRV_LOBBY_SET_SELECTED_MECH_IDS", {{"selectedMechIDs", std::to_string(selectedMechID)}});
}

void InventoryRequests::lobby_redeemStarterPackMech(uint32_t targetMechID) {
    sendObjectToSocket("KRV_LOBBY_REDEEM_STARTER_PACK_MECH", {{"targetMechID", targetMechID}});
}

void InventoryRequests::convertLegacyItems(uint32_t rarity) {
    sendObjectToSocket("KRV_CONVERT_LEGACY_ITEMS_TO_POWER", {{"rarity", rarity}});
}

// Mechs count from 1, so place 0 is a filler and the list needs seven entries: 0, 2, 1, 3, 4, 5, 6
// swaps mechs 1 and 2. On a shorter list at() throws before anything is sent.
void InventoryRequests::inventory_changeMechsOrder(const std::vector<uint32_t>& mechsNewLocations) {
    sendObjectToSocket("KRV_INVENTORY_CHANGE_MECHS_ORDER", {{"mech1NewSlot", mechsNewLocations.at(1)},
                                                            {"mech2NewSlot", mechsNewLocations.at(2)},
                                                            {"mech3NewSlot", mechsNewLocations.at(3)},
                                                            {"mech4NewSlot", mechsNewLocations.at(4)},
                                                            {"mech5NewSlot", mechsNewLocations.at(5)},
                                                            {"mech6NewSlot", mechsNewLocations.at(6)}});
}

std::vector<uint32_t> InventoryRequests::newSlotsIn(const Value& request) {
    constexpr uint32_t MECHS = 6;
    // Place 0 leads to 0, so that items on no mech stay on none when they are looked up here. The
    // field names read below must match those written by inventory_changeMechsOrder.
    std::vector<uint32_t> newSlots{0};
    for (uint32_t mech = 1; mech <= MECHS; ++mech) newSlots.push_back(request["mech" + std::to_string(mech) + "NewSlot"].toUint());
    return newSlots;
}

void InventoryRequests::onChangeMechsOrderSuccess(const Value& request) {
    if (request.isAbsent()) return; // nobody has asked
    const Ref<KrPlayerData> playerData = dataM->myPlayerData();
    const auto newSlots = newSlotsIn(request);
    // Each item is moved once, by its old mech number, so a swap can't send it back: with 0, 2, 1
    // at the start, items of mech 1 go to 2 and those of mech 2 to 1. An item with a number above
    // 6 would make at() throw.
    for (const auto& item : playerData->items) item->equipped = newSlots.at(item->equipped);
    // Below the highest level only the mechs that fight in a battle are brought up to date, from
    // it on all that the inventory can hold.
    const bool hasAllMechs = uint32_t(dataM->myProfile()->level) >= dataM->playerLevels->LEVEL_MAX;
    const uint32_t mechs = hasAllMechs ? dataM->mechSettings->inventoryMaxMechs : dataM->mechSettings->battleMaxMechs;
    for (uint32_t mechID = 1; mechID <= mechs; ++mechID) {
        if (!playerData->mechStructures[mechID]) break; // the server allows fewer than fight in a battle
        dataM->playerMechs->updateMechStructure(dataM->player1PlayerID, mechID);
        playerData->mechStructures[mechID]->updateEquipmentIndicators();
    }
    playerData->updateMechsWeight();

    KrMechBuildsManager& mechBuilds = *dataM->mechBuildsM;
    if (mechBuilds.isEnabled()) {
        // The current build is a copy of the mechs' slots, so it is taken after the loop above has
        // updated them. It is then sent, because the request for the new order carries no builds.
        mechBuilds.updateCurrentBuild();
        inventory_updateMechBuilds(mechBuilds.exportData());
    }
    // Comes last, so that the screen finds items, mechs and weights already in their new order.
    screensM->tell(SCR_CHANGE_MECHS_ORDER, "mechsOrderChangeSuccess");
}
