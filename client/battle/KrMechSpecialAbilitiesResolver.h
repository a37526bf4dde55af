#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>

class KrMechBattleData;

/// Special abilities that come with battle actions, and the enhancers that give them. The server decides which ones do.
class KrMechSpecialAbilitiesResolver {
public:
    KrMechSpecialAbilitiesResolver() = delete;

    static constexpr std::string_view ENHANCER_CATEGORY_OFFENSIVE = "offensive", ENHANCER_CATEGORY_DEFFENSIVE = "deffensive",
                                      ENHANCER_CATEGORY_SUPPORT = "support";
    static constexpr std::array ENHANCER_CATEGORIES{ENHANCER_CATEGORY_OFFENSIVE, ENHANCER_CATEGORY_DEFFENSIVE, ENHANCER_CATEGORY_SUPPORT};
    // Codes in battle messages and replays.
    static constexpr std::string_view CRITICAL_HIT = "1", INCREASED_ENERGY_REGENERATION = "2", INCREASED_HEAT_COOLING = "3",
                                      RESISTANCE_DRAIN_SHIELD = "4", DAMAGE_SHIELD = "5", ENERGY_DAMAGE_SHIELD = "6",
                                      HEAT_DAMAGE_SHIELD = "7", IGNORE_RESISTANCE = "8", PUSH_PULL_SHIELD = "9", EXTRA_AP = "10",
                                      REPAIR = "11", FREE_MECH_CHANGE = "12";
    static std::string getAnnouncement(std::string_view code); ///< what the battle shows for a code, "" for nothing

    static bool enhancersEnabled();
    static std::string_view getEnhancerCategoryBySpecialAbility(std::string_view name); ///< an error for an ability without one
    static std::string getItemSpecialAbilityDescription(int32_t itemID);
    static uint32_t getCostForEnhancersModification();
    static uint32_t applyCriticalHitDamage(uint32_t damage, int32_t damageType, const KrMechBattleData& mech, double roll);
};
