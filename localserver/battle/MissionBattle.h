#pragma once

#include "localserver/battle/LiveBattle.h"

class Account;

/// A player's fight with an enemy of the mission that he is in. The enemy is the computer's; the player begins, and has all the time that
/// he wants. What is left of his mechs goes back to the mission.
class MissionBattle final : public LiveBattle {
public:
    MissionBattle(ClientLink& client, int32_t position);
    void start(uint32_t firstMech, Value message); ///< which tells the client of it

private:
    void happened(const Battle::Call& call) override;
    void ended(size_t winner, size_t quitter) override;

    const Ref<Account> _account;
    const int32_t _position, _missionID;
};
