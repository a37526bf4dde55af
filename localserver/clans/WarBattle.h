#pragma once

#include "localserver/battle/LiveBattle.h"
#include "localserver/clans/WarTeam.h"

class Account;
class LocalServer;

/// The score of an attack: what the defender's mechs are worth, as far as they are beaten.
uint32_t scoreOfAttack(const WarTeam& defence, const std::vector<BattleMech>& left);

struct WarAttack {
    std::string war; ///< the name of its record
    size_t round = 0;
    uint32_t attackerID = 0, defenderID = 0;
};

/// A player's attack on a team of the enemy clan, which the computer plays.
class WarBattle final : public LiveBattle {
public:
    WarBattle(ClientLink& client, WarAttack attack, WarTeam defence);
    void start(Battle battle, Value message); ///< which tells the client of it

private:
    void happened(const Battle::Call& call) override;
    void ended(size_t winner, size_t quitter) override;
    void calledOff() override;

    LocalServer& _server;
    const Ref<Account> _account;
    const WarAttack _attack;
    const WarTeam _defence;
};
