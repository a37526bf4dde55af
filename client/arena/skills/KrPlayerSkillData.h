#pragma once

#include "runtime/base/Object.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

class Clip;

/// An arena skill: what each level adds to a value of the game, or takes from it, and what it costs.
class KrPlayerSkillData final : public Object {
public:
    static constexpr std::string_view TYPE_ENERGY_BASE = "energyBase", TYPE_ENERGY_ADDON = "energyAddon", TYPE_HEAT_BASE = "heatBase",
                                      TYPE_HEAT_ADDON = "heatAddon", TYPE_DAMAGE_HEAT = "damageHeat", TYPE_DAMAGE_ENERGY = "damageEnergy",
                                      TYPE_DAMAGE_1 = "damage1", TYPE_DAMAGE_2 = "damage2", TYPE_DAMAGE_3 = "damage3",
                                      TYPE_RESIST_1 = "resist1", TYPE_RESIST_2 = "resist2", TYPE_RESIST_3 = "resist3",
                                      TYPE_BATTLE_CREDITS_MAX = "battleCreditsMax", TYPE_BATTLE_CREDITS_REGEN = "battleCreditsRegen",
                                      TYPE_HP_ADDON = "hpAddon", TYPE_GOLD_PVP = "goldPVP", TYPE_GOLD_CAMPAIGN = "goldCampaign",
                                      TYPE_TITAN_DAMAGE = "titanDamage", TYPE_HP_COST = "hpCost", TYPE_FORTUNE_BOX = "fortuneBox",
                                      TYPE_CLAN_COINS = "clanCoins", TYPE_BASE_CRAFTING_COST = "baseCraftingCost",
                                      TYPE_BASE_CRAFTING_TIME = "baseCraftingTime", TYPE_BASE_UPGRADES_TIME = "baseUpgradesTime";

    KrPlayerSkillData(uint32_t skillID, std::string type, std::vector<double> levelBonus, std::vector<uint32_t> levelsCost);

    const uint32_t skillID; ///< the skill's place in the table, and in every player's list of levels
    const std::string type;
    const std::vector<double> levelBonus; ///< from level 1
    const std::vector<uint32_t> levelsCost;

    uint32_t levelsTotal() const { return uint32_t(levelsCost.size()); }
    bool isEnabled() const; ///< skills of the base need a base
    std::string skillName() const;
    bool isFixedValue() const { return type == TYPE_BATTLE_CREDITS_MAX || type == TYPE_HP_ADDON; } ///< else the bonus is a percentage

    static std::string getExternalIconName(std::string_view type); ///< in the library "general"; "" if the icon is a clip of the program
    static bool isLocalIcon(std::string_view type);
    static Ref<Clip> getLocalIcon(std::string_view type); ///< an empty clip for others
    static bool isBaseBuildingSkill(std::string_view type);
    static bool isReductionSkill(std::string_view type);                                         ///< its bonus is taken away
    static bool isRewardInQueueSkill(std::string_view type) { return type == TYPE_FORTUNE_BOX; } ///< its bonus counts boxes
};
