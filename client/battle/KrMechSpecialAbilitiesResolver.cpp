#include "client/battle/KrMechSpecialAbilitiesResolver.h"

#include "client/battle/KrMechBattleData.h"
#include "client/game/KrDataManager.h"
#include "client/items/KrItemData.h"
#include "runtime/base/Chance.h"

using Abilities = KrMechSpecialAbilitiesResolver;

std::string_view Abilities::getAnnouncement(std::string_view code) {
    static const std::map<std::string_view, std::string_view> announcements{{CRITICAL_HIT, "CRITICAL!"},
                                                                            {INCREASED_ENERGY_REGENERATION, "Extra Regeneration!"},
                                                                            {INCREASED_HEAT_COOLING, "Extra Cooling!"},
                                                                            {RESISTANCE_DRAIN_SHIELD, "Resistance Drain Blocked!"},
                                                                            {DAMAGE_SHIELD, "Damage Reduced!"},
                                                                            {ENERGY_DAMAGE_SHIELD, "Energy Damage Reduced!"},
                                                                            {HEAT_DAMAGE_SHIELD, "Heat Damage Reduced!"},
                                                                            {IGNORE_RESISTANCE, "Resistance Ignored!"}};
    const auto announcement = announcements.find(code);
    return announcement != announcements.end() ? announcement->second : "";
}

bool Abilities::enhancersEnabled() { return KrDataManager::gi()->getGeneralSetting("useEnahcers", 0).toInt() == 1; }

std::string_view Abilities::getEnhancerCategoryBySpecialAbility(std::string_view name) {
    if (name == "criticalHit") return ENHANCER_CATEGORY_OFFENSIVE;
    throw std::logic_error("getEnhancerCategoryBySpecialAbility could not find category");
}

std::string Abilities::getItemSpecialAbilityDescription(int32_t itemID) { return KrDataManager::gi()->itemsDB[itemID]->fullName; }
uint32_t Abilities::getCostForEnhancersModification() { return 500 * uint32_t(1 + chance(10)); }

uint32_t Abilities::applyCriticalHitDamage(uint32_t damage, int32_t damageType, const KrMechBattleData& mech, double roll) {
    const int32_t likelihood = mech.getCriticalHitChance(damageType);
    if (likelihood == 0 || roll > likelihood) return damage;
    return uint32_t(std::ceil(damage * (1000.0 + mech.getCriticalHitDamageBonus(damageType)) / 1000));
}
