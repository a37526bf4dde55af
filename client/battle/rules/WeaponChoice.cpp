/*
 * Picks out which side and top weapons the acting mech could fire and puts them in order of worth.
 * getWeaponsUnfired walks the fixed slots and drops what the filter excludes; getBestWeaponsToFire
 * scores what is left and sorts it. The scores contain a draw, so two calls on the same fight may
 * rank weapons differently. The range test also serves drones, which hand in their own range
 * instead of an item.
 */
#include "client/battle/rules/WeaponChoice.h"

#include "client/battle/ComputerBattles.h"
#include "client/battle/KrMechBattleData.h"
#include "client/battle/KrMechStatsResolver.h"
#include "client/battle/WeaponAnimations.h"
#include "client/battle/replays/KrReplayAction.h"
#include "client/battle/rules/ShotRules.h"
#include "client/game/KrDataManager.h"
#include "client/items/ItemTypes.h"
#include "client/items/KrItemData.h"
#include "runtime/base/Chance.h"

namespace {
constexpr std::pair<std::string_view, uint32_t> WEAPON_SLOTS[]{{"sideWeapon", 1}, {"sideWeapon", 2}, {"sideWeapon", 3},
                                                               {"sideWeapon", 4}, {"topWeapon", 1},  {"topWeapon", 2}};

bool isAffordable(const Fight& fight, const MechFigures& mech, const KrItemData& weapon) {
    return doesAttackerHasEnoughHPToFireWeapon(fight, fight.currentPlayerID, weapon) && mech.energy >= weapon.costEnergy &&
           mech.bullets >= weapon.bullets && mech.rockets >= weapon.rockets;
}

/// The server may have written down what the computer fires, an entry for each of its actions.
bool isInScript(const Fight& fight, std::string_view type, uint32_t equipmentID) {
    // Without a script every weapon passes. Otherwise the number of shots already fired picks the
    // entry, which has to occur somewhere within the weapon's code; once the script has run out,
    // no weapon passes.
    const auto& script = KrDataManager::gi()->computerBattles->computerActions;
    if (script.empty()) return true;
    const auto action = size_t(fight.report.getBattleReportNumberOfShotsFiredByComputer());
    const std::string code = "NaN-FW-" + KrReplayAction::createFireWeaponAction(type, equipmentID)->fireCode();
    return action < script.size() && code.find(script[action]) != std::string::npos;
}
}

bool isOpponentInWeaponRange(const Fight& fight, uint32_t attackerID, uint32_t defenderID, int32_t itemID, int32_t rangeBase,
                             int32_t rangeAddon, int32_t fromStep) {
    const KrDataManager& data = *KrDataManager::gi();
    if (itemID >= 0) {
        const auto weapon = data.itemsDB[itemID];
        // An unknown item counts as out of range, and so does a weapon whose recoil forbids the
        // shot, even if the distance would fit.
        if (!weapon || isAttackingMechWeaponInRetreatBlock(fight, attackerID, defenderID, *weapon, fromStep)) return false;
        rangeBase = weapon->rangeBase;
        rangeAddon = weapon->rangeAddon;
    }
    const int32_t step = fromStep >= 0 ? fromStep : fight.mech(attackerID).currentStepCode;
    const int32_t distance = std::abs(fight.mech(defenderID).currentStepCode - step);
    // The base itself is still too near: base 1 with addon 3 reaches distances 2, 3 and 4. The sum
    // is made in 64 bits so that large figures can't overflow.
    return distance > rangeBase && distance <= int64_t(rangeBase) + rangeAddon;
}

std::vector<WeaponCandidate> getWeaponsUnfired(const Fight& fight, const WeaponFilter& filter) {
    const MechFigures& mech = fight.attacker();
    std::vector<WeaponCandidate> candidates;
    for (const auto& [type, equipmentID] : WEAPON_SLOTS) {
        const std::string slotName = std::string(type) + std::to_string(equipmentID);
        const auto weapon = fight.itemOf(mech, slotName);
        if (!weapon || mech.weaponAlreadyFired.contains(slotName)) continue;
        const auto uses = mech.uses.find(slotName), usesMax = mech.usesMax.find(slotName);
        // A missing limit or one of 0 means unlimited. A slot with a higher limit must have its
        // count in uses as well, since that is read here.
        const bool hasUses = usesMax == mech.usesMax.end() || usesMax->second == 0 || uses->second < usesMax->second;
        if (filter.range && !isOpponentInWeaponRange(fight, fight.currentPlayerID, fight.opponentPlayerID, weapon->itemID)) continue;
        // Used-up weapons drop out here too; the separate filter for uses is for callers that
        // don't ask about the costs.
        if (filter.resources && !(isAffordable(fight, mech, *weapon) && hasUses)) continue;
        // Reaching the maximum exactly is allowed: heat 80 and a cost of 20 pass with heatMax 100.
        if (filter.heat && mech.heat + weapon->costHeat > mech.heatMax) continue;
        if (filter.uses && !hasUses) continue;
        if (filter.script && !isInScript(fight, type, equipmentID)) continue;
        candidates.push_back({std::string(type), equipmentID});
    }
    return candidates;
}

std::vector<WeaponCandidate> getBestWeaponsToFire(const Fight& fight, const WeaponFilter& filter) {
    auto candidates = getWeaponsUnfired(fight, filter);
    for (WeaponCandidate& candidate : candidates) {
        const auto weapon = fight.itemOf(fight.attacker(), candidate.type + std::to_string(candidate.equipmentID));
        const double heat = KrMechStatsResolver::getHeatDamage(weapon->damageHeat, fight.currentPlayerID);
        const double energy = KrMechStatsResolver::getEnergyDamage(weapon->damageEnergy, fight.currentPlayerID);
        const double drain = weapon->resist1 + weapon->resist2 + weapon->resist3;
        // Heat and energy damage count double, and each point of resistance taken counts ten. An
        // average damage of 40 with heat 5 and a resistance loss of 3 scores 40 + 10 + 30 = 80.
        candidate.damage = getWeaponAverageDamage(fight, fight.opponentPlayerID, weapon->itemID) + 2 * (heat + energy) + 10 * drain;
    }
    // Weapons with equal scores stay in the order of WEAPON_SLOTS, side weapons before top
    // weapons.
    std::ranges::stable_sort(candidates, std::greater<>(), &WeaponCandidate::damage);
    return candidates;
}

uint32_t getSideWeaponOf(const Fight& fight, std::string_view effectType) {
    for (uint32_t number = 1; number <= MAX_SIDE_WEAPONS; ++number) {
        const std::string slot = KrMechStructure::getEquipmentSlotByTypeAndID(KrMechStructure::SIDE_WEAPON, number);
        const auto weapon = fight.itemOf(fight.attacker(), slot);
        const auto* animation = weapon ? animationDB(weapon->animation) : nullptr;
        if (animation && animation->effectType == effectType) return number;
    }
    return 0;
}

// Resistance wears down the base first, to no less than 1, and only what is left of it lowers the
// addon. Base 10, addon 20 and resistance 14 become base 1 and addon 16; a chance of 0.5 then adds
// ceil(4), which makes 5. The item must exist, as it is read without a test.
double getWeaponAverageDamage(const Fight& fight, uint32_t defenderID, int32_t itemID) {
    const auto weapon = KrDataManager::gi()->itemsDB[itemID];
    const MechFigures& defender = fight.mech(defenderID);
    // Damage types other than 2 and 3 meet resist1.
    int32_t resistance = weapon->damageType == 2 ? defender.resist2 : weapon->damageType == 3 ? defender.resist3 : defender.resist1;
    int32_t base = weapon->damageBase, addon = weapon->damageAddon;
    if (resistance >= base) {
        resistance -= base;
        base = 1;
    } else {
        base -= resistance;
        resistance = 0;
    }
    if (resistance > 0) addon = std::max(0, addon - resistance);
    return base + std::ceil(chance() * addon / 2);
}
