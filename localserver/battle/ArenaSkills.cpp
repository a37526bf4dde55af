#include "localserver/battle/ArenaSkills.h"

#include "localserver/Growth.h"

#include <array>
#include <cmath>

namespace {
constexpr std::string_view HIT_POINTS = "hpAddon", HIT_POINT_COST = "hpCost";
constexpr std::array KNOWN{HIT_POINTS,
                           HIT_POINT_COST,
                           std::string_view("energyBase"),
                           std::string_view("energyAddon"),
                           std::string_view("heatBase"),
                           std::string_view("heatAddon"),
                           std::string_view("damage1"),
                           std::string_view("damage2"),
                           std::string_view("damage3"),
                           std::string_view("damageEnergy"),
                           std::string_view("damageHeat"),
                           std::string_view("resist1"),
                           std::string_view("resist2"),
                           std::string_view("resist3")};
}

ArenaSkills::ArenaSkills(const Value& levels) {
    for (const std::string_view skill : KNOWN)
        if (const double bonus = skillBonus(levels, skill); bonus != 0) _bonuses.emplace(skill, bonus);
}

int32_t ArenaSkills::improve(std::string_view skill, int32_t value) const {
    const auto found = _bonuses.find(skill);
    if (found == _bonuses.end()) return value;
    const double bonus = skill == HIT_POINT_COST ? -found->second : found->second;
    return int32_t(std::ceil(skill == HIT_POINTS ? value + bonus : value * (100 + bonus) / 100));
}
