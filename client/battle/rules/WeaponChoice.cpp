#include "client/battle/rules/WeaponChoice.h"

#include "client/common/Unbuilt.h"

bool isOpponentInWeaponRange(const Fight&, uint32_t, uint32_t, int32_t, int32_t, int32_t, int32_t) {
    return unbuilt("KrScreenBattle.isOpponentInWeaponRange");
}
std::vector<WeaponCandidate> getWeaponsUnfired(const Fight&, const WeaponFilter&) { return unbuilt("KrScreenBattle.getWeaponsUnfired"); }
std::vector<WeaponCandidate> getBestWeaponsToFire(const Fight&, const WeaponFilter&) {
    return unbuilt("KrScreenBattle.getBestWeaponsToFire");
}
double getWeaponAverageDamage(const Fight&, uint32_t, int32_t) { return unbuilt("KrScreenBattle.getWeaponAverageDamage"); }
