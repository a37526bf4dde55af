#pragma once

#include "client/KrClient.h"
#include "localserver/LocalServer.h"
#include "program/RunningServer.h"
#include "runtime/clips/Library.h"
#include "runtime/display/Stage.h"

/// The whole game on a stage, from the launch picture on, with the local server unless launch parameters name another. It needs a loop.
/// With the launch parameter "wallet=none" it stands on a device without a wallet.
class Game {
    const Ref<Library> _startLibrary;
    std::optional<RunningServer> _running;
    Value _othersServer; // where it was last

public:
    explicit Game(LocalServer::Ports ports);
    ~Game();
    Game(const Game&) = delete;

    // For a game in another process, which is to use the same server.
    static Value addressOf(const LocalServer& server);
    static void useServer(const Value& address); ///< before the game begins

    Ref<LocalServer> server; ///< none when another game's is used, until that game ends
    const Ref<Stage> stage = make<Stage>();
    Ref<KrClient> client;

private:
    void waitForServer(LocalServer::Ports ports);
};
