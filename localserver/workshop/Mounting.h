#pragma once

#include "runtime/value/Value.h"

class Account;

enum class Mounting { Done, Impossible, TooHeavy };

/// Puts items on mechs: the list says for each of them `playerItemID`, `equipped` (the mech) and `slotName`. What else those mechs carry
/// comes off. Unless it's done, nothing has changed.
Mounting mountItems(Account& account, const Value& mounted, const std::vector<uint32_t>& mechs);

/// `newPlaces` has the mechs' new numbers from the first mech on. False when two would get the same.
bool moveMechs(Account& account, const std::vector<uint32_t>& newPlaces);
