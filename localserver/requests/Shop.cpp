/*
 * Sends the boxes of shop.json on request; they are read at the first request and kept from then
 * on.
 */
#include "localserver/ClientLink.h"
#include "localserver/LocalServer.h"
#include "localserver/Requests.h"

namespace {
/// For clients that show old prices.
void tellBoxes(ClientLink& client, const Value&) {
    static const Value boxes = LocalServer::data("shop.json")["gachaMachinesData"];
    client.send("KRV_GET_GACHA_MACHINES", Value::object({{"gachaMachinesData", boxes}}));
}

const RequestArea SHOP({{"KRV_GET_GACHA_MACHINES", tellBoxes}});
}
