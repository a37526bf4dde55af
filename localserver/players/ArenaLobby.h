#pragma once

#include "localserver/battle/ArenaMatch.h"

/// Who searches for an opponent, and who fights. Two who wait meet; whoever waits too long meets a made-up player.
class ArenaLobby final : public Object {
public:
    explicit ArenaLobby(LocalServer& server) : _server(server) {}
    void search(ClientLink& client, uint32_t mechsPerPlayer); ///< answers whether it may
    bool cancelSearch(const ClientLink& client);              ///< false when an opponent has been found meanwhile
    Ref<ArenaMatch> matchOf(const ClientLink& client) const;  ///< the one that it fights now

private:
    struct Search {
        Weak<ClientLink> link;
        uint32_t mechsPerPlayer;
        Loop::CallId patience; ///< until nobody has come
    };
    void meetMadeUp(const Weak<ClientLink>& link);
    void begin(ArenaMatch::Contestant one, ArenaMatch::Contestant other, uint32_t mechsPerPlayer);

    LocalServer& _server;
    std::vector<Search> _searches;
    std::vector<Ref<ArenaMatch>> _matches;
};
