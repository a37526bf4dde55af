#pragma once

#include "client/battle/rules/Fight.h"

// Which weapons of the side whose turn it is can hit, and which of them are best.

constexpr int32_t RANGE_EVERYWHERE = 99; ///< of drones that mend their own mech

/// A side or top weapon.
struct WeaponCandidate {
    std::string type;
    uint32_t equipmentID = 0;
    double damage = 0; ///< its score, in ranked lists
};

/// Which weapons to leave out.
struct WeaponFilter {
    bool range = false;     ///< those that don't reach the opponent
    bool resources = false; ///< those that cost more than the mech has
    bool heat = false;      ///< those that would overheat it
    bool uses = false;      ///< those that are used up
    bool script = false;    ///< those that the server's script for the computer doesn't name
};

/// By an item's range, or by the given one for item -1. Asked for where the attacker stands, or for another step.
bool isOpponentInWeaponRange(const Fight& fight, uint32_t attackerID, uint32_t defenderID, int32_t itemID, int32_t rangeBase = 0,
                             int32_t rangeAddon = 0, int32_t fromStep = -1);
std::vector<WeaponCandidate> getWeaponsUnfired(const Fight& fight, const WeaponFilter& filter);
std::vector<WeaponCandidate> getBestWeaponsToFire(const Fight& fight, const WeaponFilter& filter); ///< the best one first
uint32_t getSideWeaponOf(const Fight& fight, std::string_view effectType);                         ///< the first with such shots, or 0
double getWeaponAverageDamage(const Fight& fight, uint32_t defenderID, int32_t itemID);
inline std::vector<WeaponCandidate> getWeaponsInRangeUnfired(const Fight& fight, WeaponFilter filter = {}) {
    filter.range = true;
    return getWeaponsUnfired(fight, filter);
}
