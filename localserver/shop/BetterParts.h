#pragma once

#include "runtime/value/Value.h"

class Account;

// In some sales, players can have parts of their first mech exchanged for much better ones. They weigh as much.

constexpr int32_t BETTER_PARTS = 700; ///< the pack that stands for them

/// What would be exchanged, as clients read it; absent for players who have no mech yet, or hardly anything that could be better.
Value betterParts(const Account& account);
void sellBetterParts(Account& account);            ///< they wait until the player puts them on
int32_t mechOfBetterParts(const Account& account); ///< which they were bought for, wherever it has been turned; 0 when it has gone
Value takeBetterParts(Account& account);           ///< items by their slots, as in a pack
