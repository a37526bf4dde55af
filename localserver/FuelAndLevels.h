#pragma once

#include "runtime/value/Value.h"

class Account;

// What players win by playing and waiting. It is theirs at once.

double skillBonus(const Account& account, std::string_view type);              ///< at the player's level of it, 0 without
double skillBonus(const Value& levels, std::string_view type);                 ///< the levels come in the order of `data/skills.json`
int32_t withSkill(const Account& account, std::string_view type, int32_t won); ///< a skill that is worth percents
bool isPremium(const Account& account);                                        ///< for a while
int32_t levelFor(int32_t experience);
/// Answers what a new level brings, as clients read it; absent without one.
Value gainExperience(Account& account, int32_t experience);
void gainGold(Account& account, int32_t gold);

// Battle credits, the fuel of missions, come back with time.
int32_t mostFuel(const Account& account);
void refuel(Account& account);
bool payFuel(Account& account, int32_t price);
