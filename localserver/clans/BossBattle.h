#pragma once

#include "localserver/battle/LiveBattle.h"
#include "localserver/clans/ClanBosses.h"

/// A player's fight with the boss of his clan that the server leads.
class BossBattle final : public LiveBattle {
public:
    BossBattle(ClientLink& client, const ClanBosses::Fight& fight);
    void start(const ClanBoss& boss, Value message); ///< which tells the client of it

private:
    void happened(const Battle::Call& call) override;
    void ended(size_t winner, size_t quitter) override;
    void calledOff() override { hit(); }
    int32_t hit(); // answers what the boss has lost

    LocalServer& _server;
    const Ref<Account> _account;
    const ClanBosses::Fight _fight;
};
