#pragma once

#include "runtime/value/Value.h"

class Account;
class LocalServer;

// Starter packs, which are sold for money, for tokens, or as a mech of the shop. `shop.json` says what is in them.

/// Currencies, boxes and days of the subscription are the player's at once. Parts of a mech wait until the player says which mech gets
/// them. The client hears of it when it is there.
void givePack(LocalServer& server, Account& account, const Value& packID, int32_t chargedTokens = 0);
bool hasWaitingMech(Account& account); ///< which the next one would replace

/// The day's tokens of the subscription, once a day; absent for players without.
Value subscriptionReward(Account& account);
void tellOfSubscription(LocalServer& server, Account& account, const Value& reward);
