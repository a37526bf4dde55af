#pragma once

#include "localserver/ServerArea.h"

#include <set>

class Account;
struct Clan;

/// What made-up players do in clans of their own accord: they win a battle a day for them, invite people and ask to join them, greet
/// newcomers, say thanks, and are glad about what their clan has won.
class ClanLife final : public ServerArea {
public:
    explicit ClanLife(LocalServer& server);
    void joined(const Clan& clan, uint32_t playerID);
    void won(const Clan& clan); ///< something that everybody in it gets
    // Whoever has said no isn't asked the same again.
    void declined(Account& account);                   ///< to be in a clan: no other one invites him on that day
    void refused(const Clan& clan, uint32_t playerID); ///< a player who wanted to join: he doesn't ask again while the game is open

private:
    void fightForClans(); // on each day since the game was last opened
    void seekCompany();
    void invite(uint32_t playerID);
    void askToJoin(const Clan& clan);
    std::vector<uint32_t> speakers(const Clan& clan) const; ///< made-up members who are there

    std::set<std::pair<uint32_t, uint32_t>> _refused; // by clan
};
