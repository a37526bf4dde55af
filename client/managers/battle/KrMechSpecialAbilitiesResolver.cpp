/*
 * Reads the switch for enhancers from the general settings and finds an ability's enhancer
 * category, throwing std::logic_error for names other than criticalHit.
 */
#include "client/managers/battle/KrMechSpecialAbilitiesResolver.h"

#include "client/managers/data/KrDataManager.h"

bool KrMechSpecialAbilitiesResolver::enhancersEnabled() { return KrDataManager::gi()->getGeneralSetting("useEnahcers", 0).toInt() == 1; }

std::string_view KrMechSpecialAbilitiesResolver::getEnhancerCategoryBySpecialAbility(std::string_view name) {
    if (name == "criticalHit") return ENHANCER_CATEGORIES[0];
    throw std::logic_error("getEnhancerCategoryBySpecialAbility could not find category");
}
