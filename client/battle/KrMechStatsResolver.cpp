#include "client/battle/KrMechStatsResolver.h"

#include "client/common/Unbuilt.h"

namespace {
int32_t unchanged(int32_t value) {
    unbuilt("KrMechStatsResolver");
    return value;
}
}

int32_t KrMechStatsResolver::getHPMax(int32_t HPMax, uint32_t) { return unchanged(HPMax); }
int32_t KrMechStatsResolver::getEnergyBase(int32_t energyMax, uint32_t) { return unchanged(energyMax); }
int32_t KrMechStatsResolver::getEnergyAddon(int32_t energyRegeneration, uint32_t) { return unchanged(energyRegeneration); }
int32_t KrMechStatsResolver::getHeatBase(int32_t heatMax, uint32_t) { return unchanged(heatMax); }
int32_t KrMechStatsResolver::getHeatAddon(int32_t heatCooling, uint32_t) { return unchanged(heatCooling); }
int32_t KrMechStatsResolver::getResistance(int32_t, int32_t resistance, uint32_t) { return unchanged(resistance); }
int32_t KrMechStatsResolver::getDamage(int32_t, int32_t damage, uint32_t, bool) { return unchanged(damage); }
int32_t KrMechStatsResolver::getEnergyDamage(int32_t damage, uint32_t) { return unchanged(damage); }
int32_t KrMechStatsResolver::getHeatDamage(int32_t damage, uint32_t) { return unchanged(damage); }
int32_t KrMechStatsResolver::getHPCost(int32_t HPCost, uint32_t) { return unchanged(HPCost); }
