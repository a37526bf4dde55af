#pragma once

#include "localserver/players/WorldPlayer.h"

class ClientLink;

/// Matches of the arena in which the server pairs a player with the computer. The client fights them by itself and reports the end; they
/// count as any other.
class BotMatches {
public:
    void begin(ClientLink& client, uint32_t mechsPerPlayer);
    bool has(const ClientLink& client) const { return _matches.contains(&client); }
    bool report(ClientLink& client, const Value& report); ///< false when it's about something else
    bool surrender(ClientLink& client);                   ///< false when there is nothing to surrender
    void leave(ClientLink& client);                       ///< its link has gone
    void callOff(ClientLink& client);

private:
    struct Match {
        int32_t id;
        double begun; ///< on the loop's clock
        Value computersMechs;
    };
    static bool isBelieved(ClientLink& client, const Match& match, const Value& report);
    std::map<const ClientLink*, Match> _matches;
};
