/*
 * Answers the workshop's messages: mounting items, reordering mechs, saving builds and the
 * selection, deleting items and buying room. The table at the end ties message names to handlers.
 * Mounting goes through Mounting.cpp, and `answer` turns its result into either an error message
 * or a confirmation under the name of the request. The other handlers change the account's state
 * or profile directly.
 */
#include "localserver/ClientLink.h"
#include "localserver/Mechs.h"
#include "localserver/Requests.h"
#include "localserver/shop/Offers.h"
#include "localserver/workshop/Mounting.h"

namespace {
constexpr uint32_t MECHS = 3;

/// What a sale would exchange may be another now.
void confirm(ClientLink& client, std::string_view name) {
    client.send(name, Value::object({{"status", true}, {"improveYourMechItemChanges", improvementInSale(*client.account)}}));
}

void answer(ClientLink& client, std::string_view name, Mounting result) {
    if (result == Mounting::TooHeavy) return client.send("KRV_INVENTORY_ERROR_MECH_IS_OVERWEIGHT");
    if (result == Mounting::Impossible) return client.send("KRV_INVENTORY_ERROR_INVENTORY_FIXED"); // it shows the true one then
    // Just a mounting that is done comes this far, so the mechs are noted with their new items and
    // before the confirmation is put together.
    noteMechs(*client.account);
    confirm(client, name);
}

void updateMech(ClientLink& client, const Value& request) {
    // The first item decides which mech is meant. As `mountItems` gets that mech alone, an item
    // further down the list that names another one makes the whole request impossible.
    const uint32_t mech = request["items"][0]["equipped"].toUint();
    const bool isMech = mech >= 1 && mech <= MECHS;
    answer(client, "KRV_INVENTORY_UPDATE_MECH", isMech ? mountItems(*client.account, request["items"], {mech}) : Mounting::Impossible);
}

void updateMechs(ClientLink& client, const Value& request) {
    const bool hasItems = request["updateMechs"].toBool();
    // A request may bring only a new selection. It then counts as done without touching a single
    // item.
    const Mounting result = hasItems ? mountItems(*client.account, request["items"], {1, 2, 3}) : Mounting::Done;
    // The selection waits for the result, so a refused mounting leaves the old selection in place
    // too.
    if (result == Mounting::Done && request["updateSelectedMechIDs"].toBool())
        client.profile().set("selectedMechIDs", request["selectedMechIDs"].toText());
    answer(client, "KRV_INVENTORY_UPDATE_MECHS", result);
}

void changeMechsOrder(ClientLink& client, const Value& request) {
    std::vector<uint32_t> newPlaces;
    // The list is in the order of the old numbers: with mech1NewSlot 2, mech2NewSlot 1 and
    // mech3NewSlot 3 it is {2, 1, 3}, which swaps the first two mechs.
    for (uint32_t mech = 1; mech <= MECHS; ++mech) newPlaces.push_back(request["mech" + std::to_string(mech) + "NewSlot"].toUint());
    if (!moveMechs(*client.account, newPlaces)) return client.send("KRV_INVENTORY_ERROR_CHANGE_MECHS_ORDER_FAILED");
    confirm(client, "KRV_INVENTORY_CHANGE_MECHS_ORDER");
}

void selectMech(ClientLink& client, const Value& request) { client.profile().set("selectedMechIDs", request["selectedMechIDs"].toText()); }

void updateMechBuilds(ClientLink& client, const Value& request) { client.account->state.set("mechBuilds", request["mechBuilds"]); }

void deleteItem(ClientLink& client, const Value& request) {
    Value& inventory = client.account->state.at("inventory");
    // Backwards, because a removal moves up what comes after it. The test before the decrement
    // lets the unsigned index end at 0 and skips an empty inventory.
    for (size_t i = inventory.size(); i-- > 0;)
        if (inventory[i]["playerItemID"] == request["playerItemID"]) inventory.removeAt(i);
    client.confirm("KRV_LOBBY_DELETE_ITEM");
}

/// More room. Every step costs the same.
void buyRoom(ClientLink& client, const Value&) {
    constexpr const char *NAME = "playerInventorySizeState", *MESSAGE = "KRV_INVENTORY_BUY_EXPANSION";
    Value size = inventorySizeOf(*client.account);
    // Payment comes first: without enough tokens the size stays as it was.
    if (!client.account->payTokens(size["expansionTokensCost"].toInt()))
        return client.send(MESSAGE, Value::object({{"status", false}, {"error", "not enough tokens"}}));
    // With a maxSize of 50 and an increase of 10, 60 is stored, and the next purchase starts from
    // there.
    size.set("maxSize", size["maxSize"].toInt() + size["expansionSlotsIncrease"].toInt());
    client.account->state.set(NAME, size);
    client.send(MESSAGE, Value::object({{"status", true}, {"inventorySizeState", size}}));
}

const RequestArea INVENTORY({{"KRV_INVENTORY_UPDATE_MECH", updateMech},
                             {"KRV_INVENTORY_UPDATE_MECHS", updateMechs},
                             {"KRV_INVENTORY_CHANGE_MECHS_ORDER", changeMechsOrder},
                             {"KRV_INVENTORY_UPDATE_MECH_BUILDS", updateMechBuilds},
                             {"KRV_LOBBY_SET_SELECTED_MECH_IDS", selectMech},
                             {"KRV_LOBBY_DELETE_ITEM", deleteItem},
                             {"KRV_INVENTORY_BUY_EXPANSION", buyRoom}});
}
