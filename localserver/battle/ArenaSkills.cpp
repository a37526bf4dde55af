/*
 * Looks up the bonuses of a player's skill levels once and applies them to single values by the
 * skill's name.
 */
#include "localserver/battle/ArenaSkills.h"

#include "localserver/FuelAndLevels.h"

#include <cmath>

namespace {
constexpr std::string_view HIT_POINTS = "hpAddon", HIT_POINT_COST = "hpCost";
constexpr std::string_view KNOWN[]{HIT_POINTS, HIT_POINT_COST, "energyBase",   "energyAddon", "heatBase", "heatAddon", "damage1",
                                   "damage2",  "damage3",      "damageEnergy", "damageHeat",  "resist1",  "resist2",   "resist3"};
}

ArenaSkills::ArenaSkills(const Value& levels) {
    // Skills without a bonus aren't stored, and improve() returns their values unchanged.
    for (const std::string_view skill : KNOWN)
        if (const double bonus = skillBonus(levels, skill); bonus != 0) _bonuses.emplace(skill, bonus);
}

int32_t ArenaSkills::improve(std::string_view skill, int32_t value) const {
    const auto found = _bonuses.find(skill);
    if (found == _bonuses.end()) return value;
    // The cost bonus lowers its value, so 10 turns 50 into 45. "hpAddon" is added as points, the
    // rest count in per cent. Fractions are rounded up: 55 with 5 per cent gives 57.75 and so 58.
    const double bonus = skill == HIT_POINT_COST ? -found->second : found->second;
    return int32_t(std::ceil(skill == HIT_POINTS ? value + bonus : value * (100 + bonus) / 100));
}
