#include "localserver/ClientLink.h"
#include "localserver/LocalServer.h"
#include "localserver/Requests.h"

namespace {
/// Every step costs the same.
void buyRoom(ClientLink& client, const Value&) {
    constexpr const char *NAME = "playerInventorySizeState", *MESSAGE = "KRV_INVENTORY_BUY_EXPANSION";
    Value& state = client.account->state;
    Value size = state.has(NAME) ? state[NAME] : LocalServer::data("offers.json")[NAME];
    if (!client.account->payTokens(size["expansionTokensCost"].toInt()))
        return client.send(MESSAGE, Value::object({{"status", false}, {"error", "not enough tokens"}}));
    size.set("maxSize", size["maxSize"].toInt() + size["expansionSlotsIncrease"].toInt());
    state.set(NAME, size);
    client.account->save();
    client.send(MESSAGE, Value::object({{"status", true}, {"inventorySizeState", size}}));
}

const RequestArea INVENTORY_ROOM({{"KRV_INVENTORY_BUY_EXPANSION", buyRoom}});
}
