#pragma once

#include "localserver/battle/ArenaReplay.h"
#include "localserver/battle/LiveBattle.h"
#include "localserver/players/ArenaPlayer.h"
#include "localserver/players/Deeds.h"

class LocalServer;

/// Two players who meet in the arena, from the choice of their mechs to the result. The first one begins.
class ArenaMatch final : public LiveBattle {
public:
    struct Contestant {
        ArenaPlayer player;
        Weak<ClientLink> link; ///< none of one who is made up
        std::vector<uint32_t> chosenMechs;
        bool hasPicked = false;
    };

    ArenaMatch(LocalServer& server, Contestant one, Contestant other, uint32_t mechsPerPlayer);
    ~ArenaMatch() override;
    void start(); ///< with the choice of mechs where there is one

    // What clients ask for.
    void pick(ClientLink& client, const Value& mechs);
    void pass(ClientLink& client, std::string_view name, Value message); ///< to both, with who says it

private:
    void choose(size_t side);
    void begin();
    void happened(const ArenaBattle::Call& call) override;
    void ended(size_t winner, size_t quitter) override;
    Value keepReplay();
    Value settle(size_t side, bool isWon, bool isPaid); ///< answers what the client is told
    void beginIn(double seconds);

    LocalServer& _server;
    std::array<Contestant, 2> _sides;
    const uint32_t _mechsPerPlayer;
    const std::string _id;
    ArenaReplay _replay;
    Deeds _deeds;
    Loop::CallId _beginning = 0;
};
