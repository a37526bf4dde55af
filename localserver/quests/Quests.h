#pragma once

#include "runtime/value/Value.h"

class Account;
class ClientLink;

/// Counts what a player has done towards quests and achievements, and tells the client. What is counted, and how, is in `quests.json`:
///
///     countQuests(client, "pvpWins", 1, {{"mechs", 2}});
///
/// The facts are for quests that count `only` some: in that mode, with that many mechs.
void countQuests(ClientLink& client, std::string_view subType, int32_t amount = 1, const Value& facts = {});

void countDeeds(ClientLink& client); ///< what the account noted: `account.did("spendTokens", 20)`
