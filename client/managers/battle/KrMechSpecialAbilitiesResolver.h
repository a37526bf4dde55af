/*
 * Gathers stateless functions about the special abilities of items: whether enhancers are on,
 * their categories and cost, descriptions, and critical damage. Abilities appear in two forms, as
 * names and as short replay codes.
 */
#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>

class KrMechBattleData;

/// Special abilities of items, and the enhancers that give them.
class KrMechSpecialAbilitiesResolver {
public:
    // The functions are static, so instances are ruled out.
    KrMechSpecialAbilitiesResolver() = delete;

    // The order matters, since categories are picked by index: criticalHit returns entry 0.
    static constexpr std::array<std::string_view, 3> ENHANCER_CATEGORIES{"offensive", "deffensive", "support"};
    // Codes in replays.
    static constexpr std::string_view CRITICAL_HIT = "1", INCREASED_ENERGY_REGENERATION = "2", INCREASED_HEAT_COOLING = "3",
                                      RESISTANCE_DRAIN_SHIELD = "4", DAMAGE_SHIELD = "5", ENERGY_DAMAGE_SHIELD = "6",
                                      HEAT_DAMAGE_SHIELD = "7", IGNORE_RESISTANCE = "8", PUSH_PULL_SHIELD = "9", EXTRA_AP = "10",
                                      REPAIR = "11", FREE_MECH_CHANGE = "12";

    static bool enhancersEnabled();
    // Expects a name such as criticalHit; the replay code CRITICAL_HIT, which is "1", throws.
    static std::string_view getEnhancerCategoryBySpecialAbility(std::string_view name); ///< an error for an ability without one
    static std::string getItemSpecialAbilityDescription(int32_t itemID);
    static uint32_t getCostForEnhancersModification();
    static uint32_t applyCriticalHitDamage(uint32_t damage, int32_t damageType, const KrMechBattleData& mech, double roll);
};
