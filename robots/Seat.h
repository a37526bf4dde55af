#pragma once

#include <cstdint>

class Account;

/// The client's own state becomes that of a player of the local server, so that its rules can be asked about him. One of his mechs can take
/// the first one's place, which the game gives its advice for.
void sitDown(const Account& account, uint32_t firstMech = 1);
