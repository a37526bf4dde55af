/*
 * Boils an account down to a flat table of counts and notes how it differs from the table
 * remembered for the same player. open() sets that starting table without an entry, and enter()
 * replaces it and records the differences under the current reason. An account that was never
 * opened is compared with nothing, so all it has would be entered as gained.
 */
#include "localserver/Books.h"

#include "localserver/Accounts.h"
#include "localserver/Records.h"
#include "localserver/WorldClock.h"

Value possessionsOf(const Account& account) {
    const Value &state = account.state, &profile = state["playerProfile"];
    Value possessions = Value::object();
    for (const char* name : {"gold", "bonusTokens", "supporterTokens", "battleCredits", "XP"}) possessions.set(name, profile[name].toInt());
    for (const char* name : {"nukes", "arenaCoins", "clanCoins", "oldGold"}) possessions.set(name, state[name].toInt());
    int32_t fragments = 0;
    for (const auto& [box, amount] : state["boxFragments"].fields()) fragments += amount.toInt();
    possessions.set("boxFragments", fragments);
    const std::string boxes = state["freeBoosts"].toText(); // their ids, with commas between them
    // "3,7,7" has two commas and so three boxes. Empty text has none either, but would count as
    // one box.
    possessions.set("boxes", boxes.empty() ? 0 : 1 + int32_t(std::ranges::count(boxes, ',')));
    possessions.set("items", int32_t(state["inventory"].size()));
    int32_t orders = 0; // items that the base makes, or has made
    for (const auto& [place, structure] : state["baseState"].fields()) orders += structure["itemsInQueue"].toInt();
    possessions.set("orders", orders);
    possessions.set("kin", state["kin"]["earned"].toInt()); // its wallet may have more, or have spent what others have earned
    return possessions;
}

void Books::open(const Account& account) { _balances[account.id] = possessionsOf(account); }

void Books::enter(const Account& account) {
    const Value now = possessionsOf(account), before = std::exchange(_balances[account.id], now);
    Value changes = Value::object();
    // possessionsOf() sets the same names each time, so going through the new ones misses nothing
    // that has dropped to 0.
    for (const auto& [name, amount] : now.fields())
        if (const int64_t change = int64_t(amount.toInt()) - before[name].toInt()) changes.set(name, change);
    if (changes.size() == 0) return;
    const double date = worldTime();
    _records.addBookEntry(Value::object({{"player", account.id}, {"date", date}, {"reason", reason}, {"changes", changes}}));
}
