/*
 * Collects reports against players in the server's records, and bans whoever has been reported by
 * three different players. A report and the order "ban" both end in ban(), which writes down the
 * world time at which the ban is over. isBanned() compares that time with the present, so nothing
 * has to lift a ban.
 */
#include "localserver/chat/ChatBans.h"

#include "localserver/Accounts.h"
#include "localserver/ClientLink.h"
#include "localserver/LocalServer.h"
#include "localserver/WorldClock.h"

namespace {
const ServerAreaClass<ChatBans> CHAT_BANS;

constexpr size_t REPORTS = 3; // of different players
std::string reportsOf(uint32_t playerID) { return "chatReports" + std::to_string(playerID); }
std::string banOf(uint32_t playerID) { return "chatBan" + std::to_string(playerID); }
}

/// New accounts cost nothing: whoever reports has won on the ladder. Of the tutorial, the server has only the client's word.
void ChatBans::report(uint32_t reporterID, uint32_t playerID) {
    const Ref<Account> reporter = _server.accounts().withID(reporterID);
    if (!reporter || reporter->state["statistics"]["ladderWins"].toInt() == 0) return;
    if (reporterID == playerID || !_server.accounts().withID(playerID)) return; // made-up players behave
    Value reports = _server.records()[reportsOf(playerID)];
    if (!reports.isList()) reports = Value::list();
    // Each reporter counts once: with 7 and 9 on the list, another report by 9 changes nothing,
    // and one by 12 is the third and bans.
    for (const Value& earlier : reports.items())
        if (earlier == reporterID) return;
    reports.add(reporterID);
    _server.records().set(reportsOf(playerID), reports);
    if (reports.size() >= REPORTS) ban(playerID);
}

void ChatBans::ban(uint32_t playerID) {
    // The next ban takes three new reports; without this, a single one after the day would do.
    _server.records().set(reportsOf(playerID), {});
    _server.records().set(banOf(playerID), worldTime() + SECONDS_OF_A_DAY);
    if (const Ref<ClientLink> link = _server.linkOf(*_server.accounts().withID(playerID))) link->send("KRV_CHAT_YOU_ARE_BLOCKED");
}

// Without a record the end is 0, which is long past.
bool ChatBans::isBanned(uint32_t playerID) const { return _server.records()[banOf(playerID)].toReal(0) > worldTime(); }

bool ChatBans::order(std::string_view verb, std::string_view text) {
    if (verb != "ban") return false;
    const Ref<Account> account = _server.accounts().named(text);
    if (!account) throw std::invalid_argument("nobody is called " + std::string(text));
    ban(account->id);
    return true;
}
