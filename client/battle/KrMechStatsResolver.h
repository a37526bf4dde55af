#pragma once

#include <cstdint>

/// Adds the bonuses of a player's skills to a mech's statistics and to what its weapons do.
class KrMechStatsResolver {
public:
    KrMechStatsResolver() = delete;

    static int32_t getHPMax(int32_t HPMax, uint32_t playerID);
    static int32_t getEnergyBase(int32_t energyMax, uint32_t playerID);
    static int32_t getEnergyAddon(int32_t energyRegeneration, uint32_t playerID);
    static int32_t getHeatBase(int32_t heatMax, uint32_t playerID);
    static int32_t getHeatAddon(int32_t heatCooling, uint32_t playerID);
    static int32_t getResistance(int32_t damageType, int32_t resistance, uint32_t playerID);
    static int32_t getDamage(int32_t damageType, int32_t damage, uint32_t playerID, bool againstTitan = false);
    static int32_t getEnergyDamage(int32_t damage, uint32_t playerID);
    static int32_t getHeatDamage(int32_t damage, uint32_t playerID);
    static int32_t getHPCost(int32_t HPCost, uint32_t playerID); ///< of a shot; below 0
};
