/*
 * Changes which items are on which mech and what the player has selected. Items carry their place
 * themselves, as the number of the mech in "equipped" and the slot in "slotName", with 0 and an
 * empty name for those in store. Mounting, reordering and deleting therefore all edit the
 * inventory in the account's state, and each handler then saves the account.
 */
#include "localserver/ClientLink.h"
#include "localserver/Mechs.h"
#include "localserver/Requests.h"

namespace {
// Calls change with every item by reference, so it can write to the item in place.
template<class Change> void changeItems(Account& account, Change change) {
    Value& inventory = account.state.at("inventory");
    for (size_t i = 0; i < inventory.size(); ++i) change(inventory.at(i));
}

void mount(Value& item, const Value& mech, const Value& slot) {
    item.set("equipped", mech);
    item.set("slotName", slot);
}

/// Puts the listed items on their mechs. What else was on one of the mechs comes off.
void mountItems(Account& account, const Value& mounted, const std::function<bool(const Value& mech)>& isMeant) {
    changeItems(account, [&](Value& item) {
        // Taking off comes first for each item. A listed item that was already on the mech is
        // cleared and then put back by the loop below, while one that isn't listed stays off.
        if (isMeant(item["equipped"])) mount(item, 0, "");
        for (const Value& entry : mounted.items())
            if (entry["playerItemID"] == item["playerItemID"]) mount(item, entry["equipped"], entry["slotName"]);
    });
}

void updateMech(ClientLink& client, const Value& request) {
    // The first entry decides which mech is meant; only that one is cleared.
    const Value& mech = request["items"][0]["equipped"];
    mountItems(*client.account, request["items"], [&](const Value& other) { return other == mech; });
    noteMechs(*client.account);
    client.account->save();
    client.confirm("KRV_INVENTORY_UPDATE_MECH");
}

void updateMechs(ClientLink& client, const Value& request) {
    // Here every mech is cleared, so the list has to hold all that is to stay mounted.
    if (request["updateMechs"].toBool()) mountItems(*client.account, request["items"], [](const Value&) { return true; });
    noteMechs(*client.account);
    if (request["updateSelectedMechIDs"].toBool()) client.profile().set("selectedMechIDs", request["selectedMechIDs"]);
    client.account->save();
    client.confirm("KRV_INVENTORY_UPDATE_MECHS");
}

void changeMechsOrder(ClientLink& client, const Value& request) {
    changeItems(*client.account, [&](Value& item) {
        // Each item is visited once and looks up its old number, so mechs can trade places: with
        // mech1NewSlot 2 and mech2NewSlot 1, items of 1 go to 2 and the others to 1, and none
        // moves twice. Mechs without an entry keep their number.
        const Value& newSlot = request["mech" + item["equipped"].toText() + "NewSlot"];
        if (!newSlot.isNothing()) item.set("equipped", newSlot);
    });
    client.account->save();
    client.confirm("KRV_INVENTORY_CHANGE_MECHS_ORDER");
}

void selectMech(ClientLink& client, const Value& request) {
    client.profile().set("selectedMechIDs", request["selectedMechIDs"]);
    client.account->save();
}

void updateMechBuilds(ClientLink& client, const Value& request) {
    client.account->state.set("mechBuilds", request["mechBuilds"]);
    client.account->save();
}

void deleteItem(ClientLink& client, const Value& request) {
    Value& inventory = client.account->state.at("inventory");
    // Runs from the end, since removing an item moves those after it; the ones still to be visited
    // keep their index.
    for (size_t i = inventory.size(); i-- > 0;)
        if (inventory[i]["playerItemID"] == request["playerItemID"]) inventory.removeAt(i);
    client.account->save();
    client.confirm("KRV_LOBBY_DELETE_ITEM");
}

const RequestArea INVENTORY({{"KRV_INVENTORY_UPDATE_MECH", updateMech},
                             {"KRV_INVENTORY_UPDATE_MECHS", updateMechs},
                             {"KRV_INVENTORY_CHANGE_MECHS_ORDER", changeMechsOrder},
                             {"KRV_INVENTORY_UPDATE_MECH_BUILDS", updateMechBuilds},
                             {"KRV_LOBBY_SET_SELECTED_MECH_IDS", selectMech},
                             {"KRV_LOBBY_DELETE_ITEM", deleteItem}});
}
