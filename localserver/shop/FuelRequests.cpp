/*
 * Fills up a player's fuel for tokens; without enough of them the fuel stays as it is and the
 * client is told.
 */
#include "localserver/ClientLink.h"
#include "localserver/FuelAndLevels.h"
#include "localserver/LocalServer.h"
#include "localserver/Requests.h"

namespace {
void fill(ClientLink& client, const Value&) {
    const Value& general = LocalServer::general();
    if (!client.account->payTokens(general["battleCreditsFillTokensCost"].toInt()))
        return client.send("KRV_BATTLE_CREDITS_NOT_ENOUGH_TOKENS");
    // Never lowers the fuel: 12 stay 12 when the most is 10, while 4 become 10.
    const int32_t most = std::max(client.profile()["battleCredits"].toInt(), mostFuel(*client.account));
    client.profile().set("battleCredits", most);
    client.send("KRV_BATTLE_CREDITS_FILL", Value::object({{"battleCredits", most}}));
}
const RequestArea FUEL({{"KRV_BATTLE_CREDITS_FILL", fill}});
}
