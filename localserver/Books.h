#pragma once

#include "runtime/value/Value.h"

#include <map>

class Account;
class Records;

Value possessionsOf(const Account& account); ///< whatever can be counted, by name: gold, tokens, fuel, boxes, items …

/// Every way in which possessions come and go, with its reason. Nobody has to think of it: what a saved account has more or less than
/// before is entered by itself. The sum of a player's entries is what the player has.
class Books {
public:
    explicit Books(Records& records) : _records(records) {}
    static constexpr const char* TIME = "time"; ///< the reason of what nobody has asked for
    std::string reason = TIME;                  ///< for what changes now: the name of the request
    void open(const Account& account);
    void enter(const Account& account);

private:
    Records& _records;
    std::map<uint32_t, Value> _balances; // by player
};
