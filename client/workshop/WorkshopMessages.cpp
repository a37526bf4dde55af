/*
 * Carries the server's answers about mechs, items and inventory room into the client.
 * addWorkshopMessages ties message names to handlers, and a handler that changes the player's data
 * does so before it tells the workshop, which shows that data. The handlers for saved mechs and
 * their order also report to the screen transitions manager, since the next area may be waiting
 * for them. Items that the server makes unasked are only noted here and enter the inventory when
 * their dialog is shown.
 */
#include "client/common/ServerLists.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/events/KrPubSub.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/KrItemData.h"
#include "client/items/KrPlayerItemData.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/link/MessageHandlers.h"
#include "client/link/OpenRequests.h"
#include "client/mech/MechSettings.h"
#include "client/mech/PlayerMechs.h"
#include "client/rewards/KrRewardData.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ReturnToLogin.h"
#include "client/screens/ScreenNotes.h"
#include "client/shop/KrShopManager.h"
#include "client/shop/PlayerShop.h"
#include "client/shop/offers/Offers.h"
#include "client/shop/offers/PlayerStarterPacks.h"
#include "client/utils/OvLogger.h"
#include "client/workshop/InventoryRequests.h"

namespace {
KrDataManager& data() { return *KrDataManager::gi(); }
KrPlayerProfile& user() { return *data().myProfile(); }
KrScreensManager& screens() { return *KrScreensManager::gi(); }
KrSocketManager& server() { return *KrRemoteManager::gi()->socketM; }

/// The next area has waited for it, or the player, who has just put on a new item.
void mechsSaved(const Value& message) {
    // Without a good status the offer, the screens and the waiting dialog stay as they are.
    if (!message["status"].toBool()) return;
    user().starterPacks->improveYourMechStarterPackOffer = message["improveYourMechItemChanges"];
    KrPubSub::pub(MESSAGE_MECH_EQUIPMENT_CHANGED);
    screens().tellIfOpened(SCR_WORKSHOP, "changesKept");
    screens().screenTransitionsManager()->onMechItemsSaved();
    screens().screenConfirmation()->endWaiting(); // who was tired of waiting may be asked something else by now
}

/// The next area may have waited for this, too; it opens after the items have moved. A workshop that was tired of waiting shows it now.
void mechsOrderSaved(const Value& message, const Value& question) {
    // No status is looked at here, unlike in mechsSaved: a refusal comes as a message of its own
    // and goes to mechsOrderRefused.
    user().starterPacks->improveYourMechStarterPackOffer = message["improveYourMechItemChanges"];
    screens().screenTransitionsManager()->onMechOrderSaved();
    server().inventory->onChangeMechsOrderSuccess(question);
    // The new slots are read from the request, not from the answer, so without a request there is
    // nothing to tell the transition.
    if (!question.isAbsent()) screens().screenTransitionsManager()->mechsHaveTurned(InventoryRequests::newSlotsIn(question));
    const bool isTurnedBack = KrRemoteManager::gi()->openRequests->isOpen("KRV_INVENTORY_UPDATE_MECHS"); // it tells of the old order
    // The items are sent once more, in a list that is made only now, after the new order has been
    // taken over.
    if (isTurnedBack) server().inventory->inventory_updateMechs(true, {}, data().playerMechs->createPlayerItemsArr(), false, 1);
    screens().tellIfOpened(SCR_WORKSHOP, "onRedeemMechComplete", true);
    if (!screens().screenTransitionsManager()->isOnTheWay()) KrPubSub::pub(MESSAGE_MECH_EQUIPMENT_CHANGED); // the player stays in the menu
}

// The transition gets the same call as after a success, so a refused order doesn't hold up the
// next area.
void mechsOrderRefused(const Value&) {
    screens().tellIfOpened(SCR_CHANGE_MECHS_ORDER, "mechsOrderChangeFailed");
    screens().screenTransitionsManager()->onMechOrderSaved();
}

// Items.

void itemBought(const Value& message) {
    // An item that itemsDB doesn't know counts as a failure, even when the status is good.
    if (!message["status"].toBool() || !data().itemsDB[message["itemID"].toInt()])
        return screens().screenConfirmation()->displayQuestionOrNotification("buyItemFailed");
    auto playerItemIDs = integers<uint32_t>(message["playerItemIDs"]);
    // An answer may name several copies or just one. With no list and a playerItemID of 57 the
    // list becomes {57}, so buyItemSuccess gets a list either way.
    if (playerItemIDs.empty()) playerItemIDs.push_back(message["playerItemID"].toUint());
    KrShopManager::gi()->buyItemSuccess(playerItemIDs, message["itemID"].toInt());
}

void roomBought(const Value& message) {
    // The dialog goes before the status is looked at, so a refusal doesn't leave it standing.
    screens().removeScreen(SCR_CONFIRMATION);
    if (!message["status"].toBool()) return OvLogger::log("KrSocketManager:KRV_INVENTORY_BUY_EXPANSION ERROR:" + message["error"].toText());
    // This refers to the state in the profile itself, so the cost has to be taken from it before
    // the server's new state overwrites it.
    InventorySizeState& size = user().shop->inventorySizeState;
    // The cost is signed and the amount isn't: -1 would turn into 4294967295, so whatever is below
    // 0 counts as 0.
    user().removeFromTokens(uint32_t(std::max(size.expansionTokensCost, 0)));
    size = InventorySizeState(message["inventorySizeState"]);
    // One screen at most is told: the hanger upgrade hears of it only when no workshop is opened.
    if (!screens().tellIfOpened(SCR_WORKSHOP, "onInventorySlotsBought"))
        screens().tellIfOpened(SCR_HANGER_UPGRADE, "onInventorySlotsBought");
    // Packages that are still unclaimed are offered as soon as the new room can take something.
    if (!data().isInventoryFull(true) && KrShopManager::gi()->getFreePackagesAmount() > 0) screens().addScreen(SCR_UNCLAIMED_BOXES);
}

/// Kits take the place of retired items.
void legacyItemsConverted(const Value& message) {
    if (!data().myPlayerData()) return; // nobody plays
    // The retired copies go first, by the IDs that the server names. The number told to the screen
    // at the end is that of the kits, not of these.
    data().removeMultipleInventoryItems(integers<uint32_t>(message["playerItemIDsToDestroy"]), data().myPlayerID());
    KrRewardData kits;
    kits.parseItems(message["newKitsData"]);
    data().addMultiplePlayerItemDatasToInventory(data().myPlayerID(), kits.items);
    screens().tell(SCR_CONVERT_LEGACY_ITEMS, "conversionSuccess", uint32_t(kits.items.size()));
}

// A mech that was bought as a whole. What is in the way on the mech that it becomes comes off.

bool isInTheWay(const KrPlayerItemData& item, const Value& message) {
    // With nothing to keep, whatever the mech wears comes off. Otherwise an item comes off only if
    // a new one has the same slot name, and the rest stay on.
    if (message["slotsToKeep"].items().empty()) return true;
    return std::ranges::any_of(message["newItems"].items(),
                               [&](const Value& added) { return added["slotName"].toText() == item.getSlotName(); });
}

// The old items must come off before the new ones are added, or each new item would be in the way
// by its own slot name and come off again. updateMechs follows once the inventory is complete, and
// the workshop is told after that.
void gotMech(const Value& message) {
    const uint32_t mechID = message["targetMechID"].toUint(), slot = data().myPlayerID();
    user().starterPacks->pendingStarterPackMech = 0;
    screens().tellIfOpened(SCR_MAIN_MENU, "refreshStarterPackMechCounter");
    for (const auto& item : data().playersData[slot]->items)
        if (item->equipped == mechID && isInTheWay(*item, message)) item->resetEquippedData();
    // The new items arrive equipped: each brings its equipment number and the number of the mech
    // that wears it.
    for (const Value& item : message["newItems"].items())
        data().addPlayerItemDataToInventory(slot, item["itemID"].toInt(), item["playerItemID"].toUint(), item["equipmentID"].toUint(),
                                            item["equipped"].toUint(), item["power"].toReal(0), item["colorID"].toUint());
    data().playerMechs->updateMechs(slot);
    // Mechs count from 1, so 0 or a number above the limit isn't switched to.
    if (mechID >= 1 && mechID <= data().mechSettings->inventoryMaxMechs)
        screens().tellIfOpened(SCR_WORKSHOP, "switchMech", mechID); // better parts go onto the mech that they were bought for
    screens().tellIfOpened(SCR_WORKSHOP, "onRedeemMechComplete", true);
    screens().removeScreen(SCR_CONFIRMATION);
    if (data().offers->unpackingMechManually) data().offers->finishUnpackingMechManually();
}

/// The server has made something for the player, who gets it when the news is shown.
void itemCreated(const Value& message) {
    // The template is blank; only the kind of item and its power are filled in from the message.
    const auto item = make<KrPlayerItemData>(KrPlayerItemDataTemplate(), message["playerItemID"].toUint());
    item->itemID = message["itemID"].toInt();
    item->power = message["power"].toReal(0);
    // The item has to be in the list before the dialog is asked for, because showing
    // newItemsCreated empties that list into the inventory.
    data().screenNotes->newItemsCreated.push_back(item);
    screens().screenConfirmation()->displayUrgentMessage("newItemsCreated");
}

// A list in braces names the requests that a message answers where its own name differs from
// theirs, as with errors.
void addWorkshopMessages(MessageHandlers& on) {
    on.answer("KRV_INVENTORY_UPDATE_MECH", mechsSaved);
    on.answer("KRV_INVENTORY_UPDATE_MECHS", mechsSaved);
    on.answer("KRV_INVENTORY_CHANGE_MECHS_ORDER", mechsOrderSaved);
    on.answer("KRV_INVENTORY_ERROR_CHANGE_MECHS_ORDER_FAILED", {"KRV_INVENTORY_CHANGE_MECHS_ORDER"}, mechsOrderRefused);
    // The same error may answer a single mech or all of them, and both are handled alike.
    on.answer("KRV_INVENTORY_ERROR_MECH_IS_OVERWEIGHT", {"KRV_INVENTORY_UPDATE_MECH", "KRV_INVENTORY_UPDATE_MECHS"}, [](const Value&) {
        data().screenNotes->workshop_updateMechLastData.emplace(); // the workshop sends them again
        screens().screenConfirmation()->displayQuestionOrNotification("weightBlock");
    });
    on.answer("KRV_INVENTORY_ERROR_INVENTORY_FIXED", {"KRV_INVENTORY_UPDATE_MECH", "KRV_INVENTORY_UPDATE_MECHS"},
              [](const Value&) { screens().returnToLogin->forceBackToLoginScreenSub(); });
    on.answer("KRV_INVENTORY_BUY_ITEM", itemBought);
    on.answer("KRV_INVENTORY_BUY_EXPANSION", roomBought);
    // This is only logged; the inventory isn't changed here.
    on.answer("KRV_LOBBY_DELETE_ITEM", [](const Value& message) {
        if (message["status"].toBool()) OvLogger::log(" ! ! ! ITEM DELETED");
    });
    on.answer("KRV_CONVERT_LEGACY_ITEMS_TO_POWER", legacyItemsConverted);
    on.answer("KRV_LOBBY_GOT_STARTER_PACK_MECH", {"KRV_LOBBY_REDEEM_STARTER_PACK_MECH"}, gotMech);
    // Nobody has asked for this one, so it is registered with on and not with on.answer.
    on("KRV_NEW_ITEM_CREATED", itemCreated);
}
// Hands the function over as the program starts; nothing else here refers to it.
const MessageArea WORKSHOP_MESSAGES(addWorkshopMessages);
}
