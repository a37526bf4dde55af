/*
 * Answers questions about a skill from its type string: its name, its icon, whether it is enabled
 * and whether it reduces a value. Names and icons come from one constant table that is searched
 * through find, which returns an empty entry for an unknown type, so callers have no null to
 * handle. A new type therefore needs a row in the table, and a place in the checks at the end if
 * it belongs to the base or reduces something.
 */
#include "client/arena/skills/KrPlayerSkillData.h"

#include "client/base/KrBaseBuildingManager.h"
#include "client/game/KrDataManager.h"
#include "client/texts/KrLanguageManager.h"
#include "runtime/display/Clip.h"

namespace {
using Skill = KrPlayerSkillData;

struct SkillType {
    std::string_view type;
    std::string_view textKey;
    std::string_view icon = {};        ///< of the library; without one, the program has a clip of its own
    std::string_view englishName = {}; ///< instead of the text
};
// Rows come in three shapes. Four values give a library icon and a fixed English name, three leave
// the name to the text key, and two also leave the icon to a local clip. No two rows share a type,
// so their order doesn't matter.
constexpr SkillType SKILL_TYPES[]{
    {Skill::TYPE_ENERGY_BASE, "tooltip_energyCapacity", "icon_energy", "Energy capacity"},
    {Skill::TYPE_ENERGY_ADDON, "tooltip_energyRegeneration", "icon_energyRegeneration", "Energy regeneration"},
    {Skill::TYPE_HEAT_BASE, "tooltip_heatCapacity", "icon_heat", "Heat capacity"},
    {Skill::TYPE_HEAT_ADDON, "tooltip_heatCooling", "icon_heatCooling", "Heat cooling"},
    {Skill::TYPE_DAMAGE_HEAT, "tooltip_heatDamage", "icon_damageType_explosivePlus", "Heat damage"},
    {Skill::TYPE_DAMAGE_ENERGY, "tooltip_energyDamage", "icon_damageType_electricPlus", "Energy damage"},
    {Skill::TYPE_DAMAGE_1, "tooltip_physicalDamage", "icon_damageType_physical", "Physical damage"},
    {Skill::TYPE_DAMAGE_2, "tooltip_explosiveDamage", "icon_damageType_explosive", "Explosive damage"},
    {Skill::TYPE_DAMAGE_3, "tooltip_electricDamage", "icon_damageType_electric", "Electric damage"},
    {Skill::TYPE_RESIST_1, "tooltip_resist1", "icon_resist_physical", "Physical resistance"},
    {Skill::TYPE_RESIST_2, "tooltip_resist2", "icon_resist_explosive", "Explosive resistance"},
    {Skill::TYPE_RESIST_3, "tooltip_resist3", "icon_resist_electric", "Electric resistance"},
    {Skill::TYPE_BATTLE_CREDITS_MAX, "arenaShop_fuelCapacity", "icon_battleCreditsMax"},
    {Skill::TYPE_BATTLE_CREDITS_REGEN, "arenaShop_fuelRegen", "icon_battleCreditsRegen"},
    {Skill::TYPE_HP_ADDON, "arenaShop_totalHP", "icon_hpAddon"},
    {Skill::TYPE_GOLD_PVP, "arenaShop_goldPVP"},
    {Skill::TYPE_GOLD_CAMPAIGN, "arenaShop_goldCampaign"},
    {Skill::TYPE_TITAN_DAMAGE, "arenaShop_titanDamage"},
    {Skill::TYPE_HP_COST, "arenaShop_hpCost"},
    {Skill::TYPE_FORTUNE_BOX, "arenaShop_foruneBox"},
    {Skill::TYPE_CLAN_COINS, "arenaShop_clanCoins"},
    {Skill::TYPE_BASE_CRAFTING_COST, "arenaShop_baseCraftingCost"},
    {Skill::TYPE_BASE_CRAFTING_TIME, "arenaShop_baseCraftingTime"},
    {Skill::TYPE_BASE_UPGRADES_TIME, "arenaShop_baseUpgradesTime"},
};

const SkillType& find(std::string_view type) {
    // Static, because find returns a reference to it that has to stay valid after the call.
    static constexpr SkillType UNKNOWN;
    const auto* found = std::ranges::find(SKILL_TYPES, type, &SkillType::type);
    return found != std::end(SKILL_TYPES) ? *found : UNKNOWN;
}
}

// Inside the parentheses the names mean the parameters, which are moved into the const members of
// the same name.
KrPlayerSkillData::KrPlayerSkillData(uint32_t skillID, std::string type, std::vector<double> levelBonus, std::vector<uint32_t> levelsCost)
    : skillID(skillID), type(std::move(type)), levelBonus(std::move(levelBonus)), levelsCost(std::move(levelsCost)) {}

// Other skills are enabled without asking the building manager, since the first test already
// settles it.
bool KrPlayerSkillData::isEnabled() const { return !isBaseBuildingSkill(type) || KrDataManager::gi()->baseBuildingManager->isEnabled(); }

std::string KrPlayerSkillData::skillName() const {
    const SkillType& known = find(type);
    const bool isEnglish = KrDataManager::gi()->languageID == KrLanguageManager::LANGUAGE_ENGLISH;
    // In English, "heatBase" takes its name from the table, while "goldPVP" has none there and
    // goes through its text key as in other languages.
    if (isEnglish && !known.englishName.empty()) return std::string(known.englishName);
    return KrLanguageManager::gi()->getText(known.textKey);
}

// Empty for an unknown type as well as for a local icon; isLocalIcon tells the two apart.
std::string KrPlayerSkillData::getExternalIconName(std::string_view type) { return std::string(find(type).icon); }

bool KrPlayerSkillData::isLocalIcon(std::string_view type) {
    const SkillType& known = find(type);
    // An unknown type has no icon either, so the type must be checked too: "goldPVP" is local,
    // "hpAddon" is not, and neither is a type without a row.
    return !known.type.empty() && known.icon.empty();
}

Ref<Clip> KrPlayerSkillData::getLocalIcon(std::string_view type) {
    // The clip's name is built from the type, as in "localIcon_arenaShop_goldPVP", so a changed
    // type string needs a clip renamed to match.
    return isLocalIcon(type) ? makeClip("localIcon_arenaShop_" + std::string(type)) : make<Clip>();
}

// isEnabled and isReductionSkill both build on this list, so a type added here depends on the base
// and also counts as a reduction.
bool KrPlayerSkillData::isBaseBuildingSkill(std::string_view type) {
    return type == TYPE_BASE_CRAFTING_COST || type == TYPE_BASE_CRAFTING_TIME || type == TYPE_BASE_UPGRADES_TIME;
}

bool KrPlayerSkillData::isReductionSkill(std::string_view type) { return type == TYPE_HP_COST || isBaseBuildingSkill(type); }
