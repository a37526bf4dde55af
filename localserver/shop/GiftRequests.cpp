/*
 * Adds up the gifts of all known keys that the account hasn't claimed before, currency by
 * currency, and gives and answers them as a single reward.
 */
#include "localserver/ClientLink.h"
#include "localserver/LocalServer.h"
#include "localserver/Requests.h"
#include "localserver/Rewards.h"

namespace {
/// Keys come with links from outside the game. Each is good once for everybody.
void claim(ClientLink& client, const Value& request) {
    static const Value gifts = LocalServer::data("gifts.json");
    Account& account = *client.account;
    Value all;
    bool isKnown = false;
    for (const Value& key : request["marketingGiftKeys"].items()) {
        const std::string name = key.toText();
        if (!gifts.has(name)) continue;
        isKnown = true;
        if (account.state["giftsClaimed"][name].toBool()) continue;
        // Marked at once, so a key that stands twice in one request is counted once.
        account.state.at("giftsClaimed").set(name, true);
        for (const auto& [currency, amount] : gifts[name].fields()) all.set(currency, all[currency].toInt() + amount.toInt());
    }
    // The sum becomes an object only when a key has added something to it.
    if (!all.isObject()) return client.send(isKnown ? "KRV_CLAIM_ERROR_ALREADY_CLAIMED" : "KRV_CLAIM_ERROR_NOT_AVAILABLE");
    all = giveReward(account, all);
    client.send("KRV_CLAIM_MARKETING_GIFT", Value::object({{"reward", all}}));
}

const RequestArea GIFTS({{"KRV_CLAIM_MARKETING_GIFT", claim}});
}
