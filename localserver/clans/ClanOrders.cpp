/*
 * Carries out orders written as text: the verb says whether a clan or a player acts, then come the
 * name of the doer, the deed and, for most deeds, another name or a number. Clans::order()
 * collects all names, cuts the text up from the front with takeName(), and calls the same methods
 * of Clans that requests use. A refusal becomes an exception.
 */
#include "localserver/LocalServer.h"
#include "localserver/clans/Clans.h"
#include "localserver/players/WorldPlayer.h"
#include "runtime/base/Words.h"

namespace {
using Names = std::vector<std::pair<std::string, uint32_t>>;

/// Names have blanks in them. Takes one from the beginning of the text, and answers whose it is.
uint32_t takeName(const Names& names, std::string_view& text) {
    // The longest name that fits wins: with "Iron" and "Iron Wolf" both known, "Iron Wolf kicks
    // Bob" yields "Iron Wolf". The blank added to both sides lets a name match whole words alone,
    // also at the end of the text. Of equal names the first in the list counts.
    const std::pair<std::string, uint32_t>* longest = nullptr;
    for (const auto& entry : names)
        if (!entry.first.empty() && (std::string(text) + ' ').starts_with(entry.first + ' ') &&
            (!longest || entry.first.size() > longest->first.size()))
            longest = &entry;
    if (!longest) throw std::invalid_argument("nobody has this name: " + std::string(text));
    text = trimmed(text.substr(longest->first.size()));
    return longest->second;
}
}

bool Clans::order(std::string_view verb, std::string_view text) {
    if (verb != "clan" && verb != "member") return false;
    Names players, clans;
    for (const WorldPlayer& player : madeUpPlayers()) players.emplace_back(player.name, player.id);
    for (const Ref<Account>& account : _server.accounts().all()) players.emplace_back(account->userName, account->id);
    for (const auto& [id, clan] : _clans) clans.emplace_back(clan.name, id);

    // This is the ID of a clan or of a player, depending on the verb.
    const uint32_t doer = takeName(verb == "clan" ? clans : players, text);
    const std::string_view deed = upTo(' ', text);
    text = trimmed(text.substr(deed.size()));
    // Both lambdas cut a name off the text when called. The chains below evaluate just the branch
    // that is chosen, so a deed without a second name never looks for one.
    const auto player = [&] { return takeName(players, text); };
    const auto clan = [&] { return takeName(clans, text); };
    Refusal refusal;
    if (verb == "clan") {
        // Clans act through their leader, since the methods below take a player as the doer.
        const uint32_t leader = _clans.at(doer).leader().playerID;
        const auto win = [&](int32_t battles) {
            for (; battles > 0; --battles) foughtBattle(leader, true);
            return Refusal();
        };
        refusal = deed == "invites"    ? invite(leader, player())
                  : deed == "accepts"  ? accept(leader, player())
                  : deed == "refuses"  ? refuse(leader, player())
                  : deed == "kicks"    ? kick(leader, player())
                  : deed == "promotes" ? promote(leader, player())
                  : deed == "wins"     ? win(Value(text).toInt())
                                       : "no clan does that";
    } else {
        // Declining has no refusal to pass on, so the comma puts an empty one in its place, which
        // counts as done.
        refusal = deed == "asks"       ? ask(doer, clan())
                  : deed == "accepts"  ? acceptInvitation(doer, clan())
                  : deed == "declines" ? (declineInvitation(doer, clan()), "")
                  : deed == "leaves"   ? leave(doer)
                                       : "no member does that";
    }
    if (refusal.empty() && deed == "leaves") tell(doer, "KRV_CLAN_LEAVE"); // who hasn't asked for it
    if (!refusal.empty()) throw std::invalid_argument(std::string(refusal));
    return true;
}
