#pragma once

#include "runtime/value/Value.h"

class Account;

/// Gold, tokens, experience and boxes, as clients read them. Answers what to tell the player: with a new level, when there is one.
Value giveReward(Account& account, Value reward);
Value giveBought(Account& account, Value goods); ///< the same for what was paid for: its gold isn't earned
