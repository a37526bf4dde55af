/*
 * Sells more inventory room for tokens: the size is read, paid for, raised and stored in the
 * account.
 */
#include "localserver/ClientLink.h"
#include "localserver/Offers.h"
#include "localserver/Requests.h"

namespace {
/// Every step costs the same.
void buyRoom(ClientLink& client, const Value&) {
    constexpr const char *NAME = "playerInventorySizeState", *MESSAGE = "KRV_INVENTORY_BUY_EXPANSION";
    Value size = inventorySizeOf(*client.account);
    // Payment comes first; if it fails, the size stays as it was.
    if (!client.account->payTokens(size["expansionTokensCost"].toInt()))
        return client.send(MESSAGE, Value::object({{"status", false}, {"error", "not enough tokens"}}));
    // With 50 slots and an increase of 10, the new size is 60.
    size.set("maxSize", size["maxSize"].toInt() + size["expansionSlotsIncrease"].toInt());
    client.account->state.set(NAME, size);
    client.account->save();
    client.send(MESSAGE, Value::object({{"status", true}, {"inventorySizeState", size}}));
}

const RequestArea INVENTORY_ROOM({{"KRV_INVENTORY_BUY_EXPANSION", buyRoom}});
}
