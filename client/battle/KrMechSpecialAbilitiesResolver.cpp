/*
 * Turns ability codes into announcement texts and works out what enhancers add to a battle. Codes
 * and ability names are two separate sets of keys: announcements are looked up by code, enhancer
 * categories by name. The functions share no state, and the roll for a critical hit comes from the
 * caller, so the same roll and mech give the same damage.
 */
#include "client/battle/KrMechSpecialAbilitiesResolver.h"

#include "client/battle/KrMechBattleData.h"
#include "client/game/KrDataManager.h"
#include "client/items/KrItemData.h"
#include "client/texts/KrLanguageManager.h"
#include "runtime/base/Chance.h"

using Abilities = KrMechSpecialAbilitiesResolver;

std::string Abilities::getAnnouncement(std::string_view code) {
    // Codes "9" to "12" have no entry, so they get the empty answer.
    static const std::map<std::string_view, std::string_view> announcements{{CRITICAL_HIT, "criticalHit"},
                                                                            {INCREASED_ENERGY_REGENERATION, "energyRegeneration"},
                                                                            {INCREASED_HEAT_COOLING, "heatCooling"},
                                                                            {RESISTANCE_DRAIN_SHIELD, "resistanceDrainShield"},
                                                                            {DAMAGE_SHIELD, "damageShield"},
                                                                            {ENERGY_DAMAGE_SHIELD, "energyDamageShield"},
                                                                            {HEAT_DAMAGE_SHIELD, "heatDamageShield"},
                                                                            {IGNORE_RESISTANCE, "ignoreResistance"}};
    const auto announcement = announcements.find(code);
    if (announcement == announcements.end()) return "";
    return KrLanguageManager::gi()->getText("announcer_" + std::string(announcement->second));
}

// Just the value 1 switches enhancers on; 2 would count as off.
bool Abilities::enhancersEnabled() { return KrDataManager::gi()->getGeneralSetting("useEnahcers", 0).toInt() == 1; }

// Expects the ability's name: "criticalHit" is found, while its code "1" ends in the error.
std::string_view Abilities::getEnhancerCategoryBySpecialAbility(std::string_view name) {
    if (name == "criticalHit") return ENHANCER_CATEGORY_OFFENSIVE;
    throw std::logic_error("getEnhancerCategoryBySpecialAbility could not find category");
}

std::string Abilities::getItemSpecialAbilityDescription(int32_t itemID) { return KrDataManager::gi()->itemsDB[itemID]->fullName; }
// Drawn anew on each call, so a caller that shows a price and then charges it must keep the
// number.
uint32_t Abilities::getCostForEnhancersModification() { return 500 * uint32_t(1 + chance(10)); }

uint32_t Abilities::applyCriticalHitDamage(uint32_t damage, int32_t damageType, const KrMechBattleData& mech, double roll) {
    const int32_t likelihood = mech.getCriticalHitChance(damageType);
    // Without the test for 0, a roll of exactly 0 would be a critical hit for a mech that has no
    // chance of one. A roll equal to the likelihood still hits.
    if (likelihood == 0 || roll > likelihood) return damage;
    // The bonus counts in thousandths and a fraction is rounded up: 101 damage with a bonus of 250
    // gives 126.25, so 127.
    return uint32_t(std::ceil(damage * (1000.0 + mech.getCriticalHitDamageBonus(damageType)) / 1000));
}
