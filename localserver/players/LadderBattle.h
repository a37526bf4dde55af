#pragma once

#include "runtime/value/Value.h"

class Account;
class LocalServer;

/// A battle of the arena that has ended, as it counts for one of its players.
struct LadderBattle {
    bool isWon = false;
    bool hasBegun = true;
    bool isPaid = true; ///< not for whoever leaves
    uint32_t mechsPerPlayer = 1;
    int32_t strongestShot = 0;
};

/// Rewards, the ladder, wins and streaks. Answers what it has brought: `gold`, `xp`, `arenaCoins`, `nukes` and, with a new level,
/// `levelUpData`.
Value settle(LocalServer& server, Account& account, const LadderBattle& battle);
