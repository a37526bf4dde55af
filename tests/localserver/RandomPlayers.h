#pragma once

#include "localserver/LocalServer.h"
#include "runtime/store/TemporaryFolder.h"
#include "runtime/time/Loop.h"

/// Several players of one server, who ask for anything in any order, right, wrong and absurd, while their links drop, days pass and the
/// server starts anew. Errors say what doesn't balance.
class RandomPlayers {
public:
    using Dice = std::function<uint32_t(uint32_t below)>;
    explicit RandomPlayers(Dice dice);
    ~RandomPlayers();

    void step();
    void checkBooks(); ///< everything that came had a reason which may bring it, and nobody has more than came

    static std::vector<std::string_view> neverAsked(); ///< what the server answers and no line of `DEALS` has

    std::map<std::string, int, std::less<>> brought; ///< how often each request has brought something

private:
    struct Player;

    void startServer();
    void enter(Player& player);
    void ask(Player& player, const std::string& name, Value request);
    void askAnything(Player& player);
    void goOnWithMission(Player& player);
    void callSessionService(const Player& player);
    Value valueFor(std::string_view field, Player& player);
    void waitSomeTime();
    void checkPossessions();
    uint32_t pick(size_t below) { return _dice(uint32_t(below)); }

    const Dice _dice;
    const TemporaryFolder _folder;
    Loop _loop{Loop::Time::Virtual};
    Ref<LocalServer> _server;
    std::vector<std::unique_ptr<Player>> _players;
    std::string _lastRequest, _error; // the error of a handler
};
