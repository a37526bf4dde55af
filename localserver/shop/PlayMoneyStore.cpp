/*
 * Sells token packages and packs for play money. buy makes up a sale with an ID of its own and
 * passes it to deliverSale within a server action; the outcome depends on whether that delivered.
 * The account's `salesForMoney` remembers delivered sales by ID.
 */
#include "localserver/shop/PlayMoneyStore.h"

#include "localserver/Accounts.h"
#include "localserver/JsonFile.h"
#include "localserver/LocalServer.h"
#include "localserver/WorldClock.h"
#include "localserver/shop/Offers.h"
#include "localserver/shop/Packs.h"
#include "runtime/value/SecureRandom.h"

namespace {
const Value& packageOf(const Value& product) {
    static const Value packages = LocalServer::data("shop.json")["tokenPackages"];
    return entryOf(packages, "tokenSystemPackageID", product);
}
}

void PlayMoneyStore::buy(const std::string& product, uint32_t buyer, Answer<Outcome> outcome) {
    const Value sale = Value::object({{"saleID", randomUuid()}, {"product", product}, {"buyer", buyer}});
    bool isDelivered = false;
    _server.act("sold for money", [&] { isDelivered = deliverSale(_server, sale); });
    _server.keep();
    reply(std::move(outcome), isDelivered ? Outcome::Bought : Outcome::Failed);
}

bool deliverSale(LocalServer& server, const Value& sale) {
    const Value& package = packageOf(sale["product"]);
    const Ref<Account> account = server.accounts().withID(sale["buyer"].toUint());
    if (package.isAbsent() || !account) return false;
    // Comes before sellPack, which would refuse a pack already sold and so turn a repeated,
    // delivered sale into a failure.
    if (account->state["salesForMoney"].has(sale["saleID"].text())) return true;
    // A refusal leaves before the sale is noted, so it never passes for delivered.
    if (package["starterPackID"].toInt() > 0 && !sellPack(*account, package["starterPackID"])) return false;
    account->state.at("salesForMoney").set(sale["saleID"].text(), sale["product"]);
    Value& buyer = account->profile();
    if (!buyer.has("timeToFirstPayment")) buyer.set("timeToFirstPayment", worldTime());
    buyer.set("tokensBought", buyer["tokensBought"].toInt() + package["tokens"].toInt());
    if (package["starterPackID"].toInt() > 0) {
        givePack(server, *account, package["starterPackID"]);
    } else {
        Value& profile = account->profile();
        const int32_t bonus = package["bonusFromTokens"].toInt();
        // Of 500 tokens with 100 as bonus, 400 count as supporter tokens and 100 as bonus tokens,
        // while `tokensBought` above grows by all 500.
        profile.set("supporterTokens", profile["supporterTokens"].toInt() + package["tokens"].toInt() - bonus);
        profile.set("bonusTokens", profile["bonusTokens"].toInt() + bonus);
    }
    return true;
}
