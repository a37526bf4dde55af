#pragma once

#include "robots/PlayersLine.h"

#include <filesystem>
#include <optional>
#include <sys/types.h>

class LocalServer;

/// Somebody who plays beside the first player of a script: with a game of its own, at the same server.
class SecondPlayer {
public:
    SecondPlayer(const std::filesystem::path& pictures, const std::filesystem::path& folder); ///< before there is a loop
    ~SecondPlayer();
    SecondPlayer(const SecondPlayer&) = delete;

    void join(const LocalServer& server);
    void begin(const std::string& command); ///< a line of a script, which it carries out while the first one goes on
    void wait();                            ///< until it has done everything; an error when it couldn't

private:
    int _file = -1;
    pid_t _process = -1;
    std::optional<PlayersLine> _line;
    int _begun = 0; // and not ended
};
