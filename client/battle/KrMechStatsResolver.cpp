/*
 * Raises a mech's figures by the skill bonuses of the player who owns it. Each public function
 * names a skill type and passes the plain figure on; `hasSkills` decides whether the bonus counts,
 * and otherwise the figure comes back unchanged. Apart from the flat hit point bonus, bonuses are
 * percentages, and results are rounded up.
 */
#include "client/battle/KrMechStatsResolver.h"

#include "client/arena/skills/KrPlayerSkillsManager.h"
#include "client/game/KrDataManager.h"
#include "runtime/value/Numbers.h"

namespace {
using Data = KrDataManager;

/// Skills count for accounts: not in the tutorial, nor while somebody is inspected.
bool hasSkills(uint32_t playerID) {
    constexpr uint32_t PLAYERS[]{Data::ONLINE_PLAYER_ID, Data::ONLINE_OPPONENT_ID, Data::REPLAY_PLAYER1_ID, Data::REPLAY_PLAYER2_ID};
    const auto& skills = Data::gi()->playerSkillsManager;
    // The manager may be missing, so it is tested before it is asked.
    return skills && skills->arePlayerSkillsEnabled() && std::ranges::count(PLAYERS, playerID) > 0;
}

// Uses the manager without a test, so call it only after `hasSkills` has said yes for the same
// player.
double bonusOf(std::string_view type, uint32_t playerID) {
    const KrPlayerSkillsManager& skills = *Data::gi()->playerSkillsManager;
    return skills.getSkillCurrentLevelBonus(playerID, skills.getSkillIDByType(type));
}

// A `sign` of -1 turns the bonus into a reduction. 50 with a bonus of 7 becomes 53.5 and is
// rounded up to 54.
int32_t withPercent(int32_t value, std::string_view type, uint32_t playerID, int sign = 1) {
    return hasSkills(playerID) ? toInt32(std::ceil(value * (100 + sign * bonusOf(type, playerID)) / 100)) : value;
}

std::string byDamageType(std::string_view name, int32_t damageType) {
    // Types other than 2 and 3 share the first skill: "resist" with 3 gives "resist3", with 0 or 7
    // "resist1".
    return std::string(name) + std::to_string(damageType == 2 || damageType == 3 ? damageType : 1);
}
}

int32_t KrMechStatsResolver::getHPMax(int32_t HPMax, uint32_t playerID) {
    // Added as points, not as a percentage: 1000 with a bonus of 50 gives 1050.
    return hasSkills(playerID) ? toInt32(std::ceil(HPMax + bonusOf("hpAddon", playerID))) : HPMax;
}
int32_t KrMechStatsResolver::getEnergyBase(int32_t energyMax, uint32_t playerID) { return withPercent(energyMax, "energyBase", playerID); }
// Unlike "hpAddon", this addon is a percentage of the figure.
int32_t KrMechStatsResolver::getEnergyAddon(int32_t energyRegeneration, uint32_t playerID) {
    return withPercent(energyRegeneration, "energyAddon", playerID);
}
int32_t KrMechStatsResolver::getHeatBase(int32_t heatMax, uint32_t playerID) { return withPercent(heatMax, "heatBase", playerID); }
int32_t KrMechStatsResolver::getHeatAddon(int32_t heatCooling, uint32_t playerID) {
    return withPercent(heatCooling, "heatAddon", playerID);
}
int32_t KrMechStatsResolver::getResistance(int32_t damageType, int32_t resistance, uint32_t playerID) {
    return withPercent(resistance, byDamageType("resist", damageType), playerID);
}
int32_t KrMechStatsResolver::getDamage(int32_t damageType, int32_t damage, uint32_t playerID, bool againstTitan) {
    const int32_t result = withPercent(damage, byDamageType("damage", damageType), playerID);
    // Both bonuses are taken from the plain damage and added up, not multiplied: 200 with 10 and
    // 20 percent gives 220 + 240 - 200 = 260, not 264.
    return againstTitan ? result + withPercent(damage, "titanDamage", playerID) - damage : result;
}
int32_t KrMechStatsResolver::getEnergyDamage(int32_t damage, uint32_t playerID) { return withPercent(damage, "damageEnergy", playerID); }
int32_t KrMechStatsResolver::getHeatDamage(int32_t damage, uint32_t playerID) { return withPercent(damage, "damageHeat", playerID); }
// The cost is negative, so rounding up goes towards 0: -10 with a bonus of 15 becomes -8.5, then
// -8.
int32_t KrMechStatsResolver::getHPCost(int32_t HPCost, uint32_t playerID) { return withPercent(HPCost, "hpCost", playerID, -1); }
