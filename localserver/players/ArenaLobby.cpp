/*
 * Finds opponents for those who want to fight and keeps the matches that come of it. search()
 * pairs a client at once with one who waits for the same number of mechs, or puts it into
 * _searches with a timer; when that runs out, endWait() picks a made-up player or leaves the
 * client to botMatches. All matches between two contestants, invited ones included, start in
 * begin(). Those that are over stay in _matches until the next begin(), so whoever looks through
 * the list has to ask isOver(). Apart from that, made-up players fight each other for the chat,
 * and a script can give orders to players.
 */
#include "localserver/players/ArenaLobby.h"

#include "localserver/ClientLink.h"
#include "localserver/LastOnes.h"
#include "localserver/LocalServer.h"
#include "localserver/chat/SmallTalk.h"
#include "localserver/players/Manners.h"
#include "localserver/players/Rankings.h"
#include "localserver/players/ReplayArchive.h"
#include "runtime/base/Chance.h"
#include "runtime/time/Timer.h"

#include <ranges>

static const ServerAreaClass<ArenaLobby> ARENA_LOBBY;

// Searches.

void ArenaLobby::search(ClientLink& client, uint32_t mechsPerPlayer) {
    const WorldPlayer player = WorldPlayer::of(client.account);
    // A search that already runs is no reason to refuse: it's replaced by the new one below.
    if (mechsPerPlayer < 1 || mechsPerPlayer > player.mechs.size() || matchOf(client) || botMatches.has(client))
        return client.send("KRV_LOBBY_CANNOT_SEARCH_FOR_BATTLE");
    if (!player.canBring(mechsPerPlayer)) return client.send("KRV_LOBBY_CANNOT_SEARCH_FOR_ZELMORA_NOT_READY");
    // Has to come before takeWaiting(), which could otherwise find this client's own earlier
    // search and pair it with itself.
    cancelSearch(client);
    invitations->leave(player.id);
    // Sent before an opponent is looked for, so the client has its answer before any match begins.
    client.confirm("KRV_LOBBY_SEARCH_FOR_BATTLE");

    if (const auto other = takeWaiting(mechsPerPlayer))
        return begin(contestant(player.id), contestant(other->account->id), {.mechsPerPlayer = mechsPerPlayer});
    static const double patience = LocalServer::data("players.json")["secondsUntilMadeUpOpponent"].toReal(0);
    // The timer holds only a weak link, so waiting doesn't keep a client alive that has gone. Its
    // ID is stored with the search for cancelSearch() to stop it.
    _searches.push_back({&client, mechsPerPlayer, after(patience, this, [this, link = Weak<ClientLink>(&client)] { endWait(link); })});
}

Ref<ClientLink> ArenaLobby::takeWaiting(uint32_t mechsPerPlayer) {
    // Goes through a copy, because endSearch() erases from _searches and would invalidate the
    // iterators. New searches are added at the end, so whoever has waited longest comes first. One
    // whose mechs aren't ready any more is told so, loses its search, and the next is tried.
    for (const Search& search : std::vector(_searches)) {
        const Ref<ClientLink> client = search.link.get();
        if (search.mechsPerPlayer == mechsPerPlayer && endSearch(*client)) return client;
    }
    return nullptr;
}

/// False when its mechs have been taken apart since.
bool ArenaLobby::endSearch(ClientLink& client) {
    // The client must be searching, as the result of searchOf() is used unchecked. The number of
    // mechs is read before cancelSearch() removes the entry that holds it.
    const bool isReady = WorldPlayer::of(client.account).canBring(searchOf(client)->mechsPerPlayer);
    cancelSearch(client);
    if (!isReady) client.send("KRV_LOBBY_CANNOT_SEARCH_FOR_ZELMORA_NOT_READY");
    return isReady;
}

// The iterator is good only until _searches changes, so callers look it up anew and don't keep it.
std::vector<ArenaLobby::Search>::iterator ArenaLobby::searchOf(const ClientLink& client) {
    return std::ranges::find_if(_searches, [&](const Search& search) { return search.link.get() == &client; });
}

bool ArenaLobby::cancelSearch(const ClientLink& client) {
    const auto search = searchOf(client);
    if (search == _searches.end()) return false;
    // Stops the timer while the entry that knows its ID still exists.
    cancel(search->patience);
    _searches.erase(search);
    return true;
}

/// It may have met somebody, or given up.
void ArenaLobby::endWait(const Weak<ClientLink>& link) {
    const Ref<ClientLink> client = link.get();
    if (client && searchOf(*client) != _searches.end())
        meet(*client, findOpponent(WorldPlayer::of(client->account), searchOf(*client)->mechsPerPlayer));
}

const WorldPlayer* ArenaLobby::findOpponent(const WorldPlayer& player, uint32_t mechs) const {
    constexpr size_t CANDIDATES = 5;
    constexpr int32_t FAIR = 6, LEVELS_PER_MORE = 5; // of the items' levels, more of them among the strong
    // The division is between integers: a strength of 23 allows a difference of 6 + 4 = 10, so
    // opponents from 13 to 33 will do.
    const int32_t strength = player.teamStrength(mechs), most = FAIR + strength / LEVELS_PER_MORE;
    std::vector<const WorldPlayer*> candidates = madeUpOpponents(player, mechs);
    std::erase_if(candidates, [&](const WorldPlayer* candidate) {
        return !isOnline(*candidate, _server) || isBusy(candidate->id) || std::abs(candidate->teamStrength(mechs) - strength) > most;
    });
    if (candidates.empty()) return nullptr;
    // Only the first five stay in the draw, so the order in which madeUpOpponents() lists them
    // matters.
    candidates.resize(std::min(candidates.size(), CANDIDATES));
    // Somebody else than the last times, where there is anybody.
    if (const auto last = _lastOpponents.find(player.id); last != _lastOpponents.end())
        for (const Value& id : last->second.items() | std::views::reverse)
            if (candidates.size() > 1) std::erase_if(candidates, [&](const WorldPlayer* candidate) { return id == candidate->id; });
    // There is still somebody to draw: the loop above strikes out recent opponents only while more
    // than one candidate is left.
    return candidates[size_t(chance(int(candidates.size())))];
}

void ArenaLobby::meet(ClientLink& client, const WorldPlayer* madeUp) {
    // Read first, since endSearch() removes the search. If the mechs aren't ready, endSearch() has
    // already told the client and no battle begins.
    const uint32_t mechsPerPlayer = searchOf(client)->mechsPerPlayer;
    if (!endSearch(client)) return;
    if (madeUp)
        begin(contestant(client.account->id), contestant(madeUp->id), {.mechsPerPlayer = mechsPerPlayer});
    else
        botMatches.begin(client, mechsPerPlayer);
}

// Serves the one who has waited longest. True means that somebody was searching, even if his mechs
// then turned out not to be ready.
bool ArenaLobby::meetSearching(const WorldPlayer* madeUp) {
    if (_searches.empty()) return false;
    meet(*_searches.front().link.get(), madeUp);
    return true;
}

// Matches.

ArenaMatch::Contestant ArenaLobby::contestant(uint32_t playerID) const {
    // Throws for an ID that belongs to nobody, so callers must pass players that exist. The link
    // stays null for a made-up player and for one who isn't connected.
    const WorldPlayer player = findPlayer(_server, playerID).value();
    return {.player = player, .link = player.account ? _server.linkOf(*player.account) : nullptr};
}

void ArenaLobby::meetInPrivate(uint32_t inviterID, uint32_t invitedID, uint32_t mechsPerPlayer) {
    begin(contestant(inviterID), contestant(invitedID), {.mechsPerPlayer = mechsPerPlayer, .isPrivate = true});
}

// Invitations of both are dropped and each is noted as the other's last opponent, which
// findOpponent() uses to vary its choice. The IDs have to be read before the contestants are moved
// into the match.
void ArenaLobby::begin(ArenaMatch::Contestant one, ArenaMatch::Contestant other, ArenaMatch::Terms terms) {
    std::erase_if(_matches, [](const Ref<ArenaMatch>& match) { return match->isOver(); });
    for (const uint32_t playerID : {one.player.id, other.player.id}) invitations->leave(playerID);
    noteLast(_lastOpponents[one.player.id], other.player.id);
    noteLast(_lastOpponents[other.player.id], one.player.id);
    // Swaps the two in half of the cases, so that having searched first or sent the invitation
    // doesn't settle who is which side.
    if (chance(2)) std::swap(one, other);
    // This is a reference of its own and not one into the vector, so the match stays valid during
    // start() even if _matches changes.
    const auto match = _matches.emplace_back(make<ArenaMatch>(_server, std::move(one), std::move(other), terms));
    match->start();
}

Ref<ArenaMatch> ArenaLobby::matchOf(const ClientLink& client) const {
    const auto found = std::ranges::find_if(_matches, [&](const auto& match) { return !match->isOver() && match->has(client); });
    return found == _matches.end() ? nullptr : *found;
}

bool ArenaLobby::canFight(uint32_t playerID, uint32_t mechsPerPlayer) const {
    const auto player = findPlayer(_server, playerID);
    return player && player->canBring(mechsPerPlayer) && isFree(*player);
}

bool ArenaLobby::isFree(const WorldPlayer& player) const {
    const Ref<ClientLink> link = player.account ? _server.linkOf(*player.account) : nullptr;
    // Only somebody with an account can be away; a made-up player has no link and needs none.
    const bool isAway = player.account && !link;
    const bool isInBattle = link && (link->battle || link->leadsBattle); // perhaps one of a mission, which would be lost
    return !isBusy(player.id) && !isInBattle && !isAway;
}

// Looks in three places, as matches, searches and bot matches are kept apart. Matches know their
// players by ID, whereas the other two know only links, which have to be traced to an account and
// may be gone or have none yet.
bool ArenaLobby::isBusy(uint32_t playerID) const {
    const auto isOf = [&](const Ref<ClientLink>& link) { return link && link->account && link->account->id == playerID; };
    return std::ranges::any_of(_matches, [&](const auto& match) { return !match->isOver() && match->hasPlayer(playerID); }) ||
           std::ranges::any_of(_searches, [&](const Search& search) { return isOf(search.link.get()); }) ||
           std::ranges::any_of(_server.links(), [&](const Ref<ClientLink>& link) { return isOf(link) && botMatches.has(*link); });
}

void ArenaLobby::leave(ClientLink& client) {
    cancelSearch(client);
    botMatches.leave(client);
    // A link may close before anybody has logged in on it. The two calls above go by the link and
    // don't need an account.
    if (client.account) invitations->lostLink(client.account->id);
}

// What others do.

void ArenaLobby::letOthersFight() {
    constexpr double SHORTEST = 3, MORE = 15;
    // An ID other than 0 means that a fight is already due, so calling this often doesn't pile up
    // fights. The next one comes after 3 to 18 seconds.
    if (_othersFight == 0) _othersFight = after(SHORTEST + MORE * chance(), this, &ArenaLobby::fightOfOthers);
}

void ArenaLobby::fightOfOthers() {
    // Cleared first, or letOthersFight() at the end would take the call that has just run for one
    // still due. With nobody in the chat the chain stops here, until letOthersFight() is called
    // again.
    _othersFight = 0;
    if (std::ranges::none_of(_server.links(), &ClientLink::isInChat)) return;
    std::vector<const WorldPlayer*> there;
    for (const WorldPlayer& player : madeUpPlayers())
        if (isOnline(player, _server)) there.push_back(&player);
    const WorldPlayer& player = *there[size_t(chance(int(there.size())))];
    const auto [winner, loser] = _server.area<ReplayArchive>().fight(player, findMadeUpOpponent(player));
    _server.push("KRV_LOBBY_CHAT", winNotice(winner->name, loser->name));
    _server.area<SmallTalk>().fought(*winner, *loser);
    letOthersFight();
}

// Orders.

bool ArenaLobby::order(std::string_view verb, std::string_view text) {
    // Lines that SmallTalk knows as its own start with the same verb and are left to it.
    if (verb != "player" || SmallTalk::isLine(text)) return false;
    // Splits at the last blank, since names may contain some: "Ms Crane leaves" gives "Ms Crane"
    // and "leaves". Without a blank the whole text is the name and the deed is empty.
    const size_t blank = std::min(text.rfind(' '), text.size());
    const std::string_view name = text.substr(0, blank), deed = text.substr(std::min(blank + 1, text.size()));
    const auto madeUp = std::ranges::find(madeUpPlayers(), name, &WorldPlayer::name);
    const Ref<Account> account = _server.accounts().named(name);
    if (madeUp != madeUpPlayers().end()) return orderMadeUp(*madeUp, deed), true;
    // When nobody searches, this goes on to the cases below, which throw unless a connected player
    // fits.
    if (name == "computer" && deed == "accepts" && meetSearching(nullptr)) return true;
    const Ref<ClientLink> link = account ? _server.linkOf(*account) : nullptr;
    if (link && deed == "leaves")
        link->close();
    else if (link && deed == "hearsNothing")
        link->isDead = true;
    else
        throw std::invalid_argument("nobody can be told that " + std::string(text));
    return true;
}

void ArenaLobby::orderMadeUp(const WorldPlayer& player, std::string_view deed) {
    const auto match = std::ranges::find_if(_matches, [&](const auto& match) { return !match->isOver() && match->hasPlayer(player.id); });
    // Null when the player isn't in a match, or when the match has no manners for him. The deeds
    // that need a fight then report that they weren't done.
    Manners* manners = match == _matches.end() ? nullptr : (*match)->mannersOf(player.id);
    const auto fights = [&](void (Manners::*act)()) {
        if (manners) (manners->*act)();
        return bool(manners);
    };
    // An open invitation is accepted before somebody who searches is met. The number of mechs in
    // an invitation is drawn from 1 up to all that the player has. An unknown deed throws here,
    // while a known one that doesn't fit the moment gives false and throws below, so a script
    // learns which of the two went wrong.
    const bool isDone = deed == "accepts"    ? invitations->answer(player, true) || meetSearching(&player)
                        : deed == "declines" ? invitations->answer(player, false)
                        : deed == "invites"  ? invitations->invite(player, 1 + uint32_t(chance(int(player.mechs.size()))))
                        : deed == "taunts"   ? fights(&Manners::taunt)
                        : deed == "waits"    ? fights(&Manners::fallAsleep)
                        : deed == "leaves"   ? fights(&Manners::leave)
                                             : throw std::invalid_argument("nobody knows what it is that " + std::string(deed));
    if (!isDone) throw std::invalid_argument(player.name + " has no occasion for it");
}
