#pragma once

#include "localserver/ServerArea.h"
#include "localserver/players/LadderBattle.h"

/// Battles that count, from their beginning to their end. They end with the server, which goes when the game is closed that brings it, and
/// are settled when there is one again: whoever closed the game in a match of the arena has lost it, for the other one it's called off, and
/// an attack in a clan war or on a Titan stays used up. Each of them finds a notification about it, and so does who loses the link.
class UnfinishedBattles final : public ServerArea {
public:
    explicit UnfinishedBattles(LocalServer& server);
    std::function<uint32_t()> playerHere; ///< answers the account that plays in the game that brings this server

    void beganMatch(const Account& player, uint32_t mechsPerPlayer, bool hasBegun = true); ///< false while mechs are picked
    void beganAttack(const Account& player);
    void beganTitanFight(const Account& player, bool isLedByClient); ///< such a one is over for who loses the link, too
    void lostLink(Account& player);                                  ///< what it costs is settled by whoever leads the battle
    void ended(const Account& player);
    uint32_t noteResult(Account& player, bool isWon); ///< answers its notification's number: clients that hear the result delete it
    bool isFighting(const Account& player) const;
    void callOff(Account& player); ///< a match that counts for nobody
    void welcome(Account& player) override;

private:
    void began(const Account& player, Value battle);
    void settleAll();
    std::string settleMatch(Account& player, const Value& battle); ///< answers what the player is told
};
