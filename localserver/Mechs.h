#pragma once

#include "runtime/value/Value.h"

class Account;

/// What a mech has when it is whole, or has left.
struct MechValues {
    int32_t hp = 0, energy = 0, energyRegeneration = 0, heat = 0, heatCooling = 0, bullets = 0, rockets = 0;
};

const Value& itemOf(int32_t itemID); ///< with all its fields; absent for one that doesn't exist
/// By the mounted items and the player's skills. Without a body there are no hit points.
MechValues wholeMech(const Account& account, uint32_t mechID);
void noteMechs(Account& account);           ///< how many are ready, and how strong, for quests
Value mountedItems(const Account& account); ///< lists of items by mech, as the client compares them with its own
