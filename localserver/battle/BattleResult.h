#pragma once

#include "runtime/value/Value.h"

class Account;
class LocalServer;

// What an account has of a battle that the server has led, whoever the opponent was.

void useUpKit(Account& account, uint32_t mech, std::string_view slot); ///< which was used in a battle
void countBattle(Account& account, bool isWon, int32_t strongestShot = 0);
Value standingAfterBattle(const Account& account, LocalServer& server); ///< as clients read it, without the reward
