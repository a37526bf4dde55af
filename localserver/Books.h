#pragma once

#include "runtime/value/Value.h"

#include <map>

class Account;
class Records;

Value possessionsOf(const Account& account); ///< whatever can be counted, by name: gold, tokens, fuel, boxes, items …

/// Every way in which possessions come and go, with its reason. The server enters by itself what a saved account has more or less than
/// before; the sum of a player's entries is what the player has.
class Books {
public:
    explicit Books(Records& records) : _records(records) {}
    std::string reason; ///< for what changes now: the name of the request
    void open(const Account& account);
    void enter(const Account& account);

private:
    Records& _records;
    std::map<uint32_t, Value> _balances; // by player
};
