/*
 * Lists gold, tokens and items as the server and as the client know them, and puts into words
 * where two such lists differ. The server's books have one entry for each user name; the client's
 * are a single entry of the same shape, so they compare with one user's entry and not with the
 * whole.
 */
#include "program/Books.h"

#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/KrPlayerItemData.h"
#include "localserver/LocalServer.h"
#include "runtime/value/Json.h"

namespace {
// The key is the number of the copy, so two copies of one item stay two entries.
void add(Value& items, uint32_t playerItemID, int32_t itemID) { items.set(std::to_string(playerItemID), itemID); }
}

Value booksOfServer(LocalServer& server) {
    Value books = Value::object();
    for (const Ref<Account>& account : server.accounts().all()) {
        const Value& profile = account->profile();
        Value items = Value::object();
        for (const Value& item : account->state["inventory"].items()) add(items, item["playerItemID"].toUint(), item["itemID"].toInt());
        // The client knows one sum of tokens, so the server's two kinds are added up: 30 and 20
        // become 50.
        books.set(account->userName, Value::object({{"gold", profile["gold"].toInt()},
                                                    {"tokens", profile["bonusTokens"].toInt() + profile["supporterTokens"].toInt()},
                                                    {"items", items}}));
    }
    return books;
}

Value booksOfClient() {
    const KrDataManager& data = *KrDataManager::gi();
    const KrPlayerProfile& profile = *data.playersProfile[KrDataManager::ONLINE_PLAYER_ID];
    Value items = Value::object();
    for (const auto& item : data.playersData[KrDataManager::ONLINE_PLAYER_ID]->items) add(items, item->playerItemID, item->itemID);
    return Value::object({{"gold", profile.gold}, {"tokens", profile.tokens}, {"items", items}});
}

// Goes down into objects and compares the rest as JSON. {"gold": 5} against {"gold": 7} gives
// "gold: 5 or 7"; an empty text means no difference.
std::string differences(const Value& books, const Value& others) {
    if (!books.isObject() || !others.isObject())
        return writeJson(books) == writeJson(others) ? "" : writeJson(books) + " or " + writeJson(others);
    std::string text;
    const auto compare = [&](std::string_view name) {
        const std::string inside = differences(books[name], others[name]);
        if (!inside.empty()) text += (text.empty() ? "" : ", ") + std::string(name) + ": " + inside;
    };
    for (const auto& [name, value] : books.fields()) compare(name);
    // The first pass can't see names that only the other side has.
    for (const auto& [name, value] : others.fields())
        if (!books.has(name)) compare(name);
    return text;
}
