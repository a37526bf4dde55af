#pragma once

#include "runtime/value/Value.h"

class Account;

// In some sales, players can have parts of their first mech exchanged for much better ones. They weigh as much.

constexpr int32_t BETTER_PARTS = 700; ///< the pack that stands for them

/// What would be exchanged, as clients read it; absent for players who have no mech yet, or hardly anything that could be better.
Value betterParts(const Account& account);
void sellBetterParts(Account& account);  ///< they wait until the player puts them on
Value takeBetterParts(Account& account); ///< items by their slots, as in a pack
