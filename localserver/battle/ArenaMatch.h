#pragma once

#include "localserver/battle/ArenaReplay.h"
#include "localserver/players/ArenaPlayer.h"
#include "localserver/players/Deeds.h"
#include "runtime/time/Loop.h"

#include <optional>

class ClientLink;
class LocalServer;

/// Two players who meet in the arena, from the choice of their mechs to the result. Everything that happens on the field goes to both, with
/// a number. Whoever is made up acts by itself, in its time; whoever leaves has lost.
class ArenaMatch final : public Object {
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
    bool isOver() const { return _isOver; }
    bool has(const ClientLink& client) const;

    // What clients ask for.
    void pick(ClientLink& client, const Value& mechs);
    void act(ClientLink& client, const ArenaAction& action);
    void surrender(ClientLink& client);
    void leave(ClientLink& client);                                      ///< its link is gone
    void pass(ClientLink& client, std::string_view name, Value message); ///< to both, with who says it

private:
    size_t sideOf(const ClientLink& client) const;
    void send(size_t side, std::string_view name, Value message);
    void sendNumbered(std::string_view name, const Value& message);
    void choose(size_t side);
    void begin();
    void play();
    void waitForCurrent();
    void actForMadeUp();
    void timeIsUp();
    void end(size_t winner, size_t quitter);
    Value keepReplay();
    Value settle(size_t side, bool isWon, bool isPaid); ///< answers what the client is told
    void later(double seconds, void (ArenaMatch::*step)());

    LocalServer& _server;
    std::array<Contestant, 2> _sides; // the first one begins
    const uint32_t _mechsPerPlayer;
    const std::string _id;
    std::optional<ArenaBattle> _battle;
    ArenaReplay _replay;
    Deeds _deeds;
    uint32_t _calls = 0;
    double _shownUntil = 0; // how far the clients' pictures are behind, on the loop's clock
    int32_t _turn = 0;
    Loop::CallId _step = 0, _clock = 0;
    bool _isOver = false;
};
