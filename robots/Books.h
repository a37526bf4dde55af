#pragma once

#include "runtime/value/Value.h"

class LocalServer;

// What players own: gold, tokens and items. The same possessions make the same books, whoever keeps them.

Value booksOfServer(LocalServer& server); ///< by the names of all players
Value booksOfClient();                    ///< of the player who is online

/// What the second says otherwise, for people; nothing when they agree.
std::string differences(const Value& books, const Value& others);
