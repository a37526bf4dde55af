#include "localserver/players/ArenaLobby.h"

#include "localserver/ClientLink.h"
#include "localserver/LocalServer.h"
#include "runtime/base/Chance.h"
#include "runtime/time/Timer.h"

namespace {
constexpr uint32_t MOST_MECHS = 3;

ArenaMatch::Contestant contestant(ClientLink& client) { return {.player = ArenaPlayer::of(client.account), .link = &client}; }
}

void ArenaLobby::search(ClientLink& client, uint32_t mechsPerPlayer) {
    const ArenaPlayer player = ArenaPlayer::of(client.account);
    if (mechsPerPlayer < 1 || mechsPerPlayer > MOST_MECHS || matchOf(client)) return client.send("KRV_LOBBY_CANNOT_SEARCH_FOR_BATTLE");
    for (uint32_t mech = 1; mech <= mechsPerPlayer; ++mech)
        if (!player.isReady(mech)) return client.send("KRV_LOBBY_CANNOT_SEARCH_FOR_ZELMORA_NOT_READY");
    cancelSearch(client);
    client.confirm("KRV_LOBBY_SEARCH_FOR_BATTLE");

    const auto waiting =
        std::ranges::find_if(_searches, [&](const Search& search) { return search.link && search.mechsPerPlayer == mechsPerPlayer; });
    if (waiting != _searches.end()) {
        const Ref<ClientLink> other = waiting->link.get();
        cancelSearch(*other);
        return begin(contestant(client), contestant(*other), mechsPerPlayer);
    }
    static const double patience = LocalServer::data("players.json")["secondsUntilMadeUpOpponent"].toReal(0);
    _searches.push_back({&client, mechsPerPlayer, after(patience, this, [this, link = Weak<ClientLink>(&client)] { meetMadeUp(link); })});
}

void ArenaLobby::meetMadeUp(const Weak<ClientLink>& link) {
    const Ref<ClientLink> client = link.get();
    const auto search = std::ranges::find_if(_searches, [&](const Search& search) { return search.link.get() == client.get(); });
    if (!client || search == _searches.end()) return; // it has met somebody, or given up
    const uint32_t mechsPerPlayer = search->mechsPerPlayer;
    _searches.erase(search);
    ArenaMatch::Contestant own = contestant(*client);
    ArenaMatch::Contestant other{.player = findMadeUpOpponent(own.player)};
    begin(std::move(own), std::move(other), mechsPerPlayer);
}

void ArenaLobby::begin(ArenaMatch::Contestant one, ArenaMatch::Contestant other, uint32_t mechsPerPlayer) {
    std::erase_if(_matches, [](const Ref<ArenaMatch>& match) { return match->isOver(); });
    if (chance(2)) std::swap(one, other);
    const auto match = _matches.emplace_back(make<ArenaMatch>(_server, std::move(one), std::move(other), mechsPerPlayer));
    match->start();
}

bool ArenaLobby::cancelSearch(const ClientLink& client) {
    const auto search = std::ranges::find_if(_searches, [&](const Search& search) { return search.link.get() == &client; });
    if (search == _searches.end()) return false;
    cancel(search->patience);
    _searches.erase(search);
    return true;
}

Ref<ArenaMatch> ArenaLobby::matchOf(const ClientLink& client) const {
    const auto found = std::ranges::find_if(_matches, [&](const auto& match) { return !match->isOver() && match->has(client); });
    return found == _matches.end() ? nullptr : *found;
}
