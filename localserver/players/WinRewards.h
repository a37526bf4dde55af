#pragma once

#include "runtime/value/Value.h"

class Account;

// What a battle in the arena pays, by `data/arena.json`: the first wins of a day bring more.

/// Answers what it was: `gold`, `xp`, `arenaCoins`, `nukes`, and `levelUpData` with a new level.
Value payForBattle(Account& account, bool isWon);
/// What a premium account would have brought in the last battle, for who buys one right after it. Absent when there is nothing.
Value payMissedShare(Account& account);
Value predictWinReward(const Account& account); ///< of the next win, as clients read it
