/*
 * Puts together item lists for machines: fixed ones for the tutorial and partly random ones for
 * campaign jeeps and tanks. Most items come from mounted, which marks them as equipped, and
 * makeMachine joins a given torso and leg with drawn weapons. Callers of the campaign functions
 * pass the ids to draw from; the two differ just in torso and leg.
 */
#include "client/campaign/KrCampaignMechsHelper.h"

#include "client/mech/KrMechStructure.h"
#include "client/utils/RandomUtils.h"

namespace {
using Helper = KrCampaignMechsHelper;
using Mech = KrMechStructure;

constexpr int32_t JEEP_TORSO = 914, JEEP_LEG = 916, TANK_TORSO = 915, TANK_LEG = 917;

// Torso and leg keep equipmentID 0, while weapons are numbered 1 and 2 by their place.
KrPlayerItemDataTemplate mounted(int32_t itemID, std::string_view type, uint32_t equipmentID = 0) {
    return {.itemID = itemID, .equipmentType = std::string(type), .equipmentID = equipmentID, .equipped = 1};
}

/// A candidate, or no item where there is none.
int32_t draw(const std::vector<int32_t>& itemIDs) { return itemIDs.empty() ? 0 : RandomUtils::chooseRandomElement(itemIDs); }

Helper::Items makeMachine(int32_t torso, int32_t leg, const std::vector<int32_t>& sideWeaponIDs, const std::vector<int32_t>& topWeaponIDs) {
    // Braced items are made from left to right, so the first side weapon is drawn before the
    // choice below. An empty list gives itemID 0 but still an entry: the result has four items
    // whatever the lists hold.
    Helper::Items items{mounted(torso, Mech::TORSO), mounted(leg, Mech::LEG), mounted(draw(sideWeaponIDs), Mech::SIDE_WEAPON, 1)};
    // The second weapon is either a top weapon or another draw from the same side list, which can
    // repeat the first.
    items.push_back(chance(2) == 0 ? mounted(draw(sideWeaponIDs), Mech::SIDE_WEAPON, 2) : mounted(draw(topWeaponIDs), Mech::TOP_WEAPON, 2));
    return items;
}
}

Helper::Items Helper::getTutorialItems_hanger1() {
    // Written out without mounted, so equipped and equipmentID keep their defaults; the torso
    // alone is given a power.
    return {{.itemID = getTutorial_hanger1_torso(), .equipmentType = std::string(Mech::TORSO), .power = 10},
            {.itemID = getTutorial_hanger1_leg(), .equipmentType = std::string(Mech::LEG)},
            {.itemID = getTutorial_hanger1_sideWeapon(), .equipmentType = std::string(Mech::SIDE_WEAPON)}};
}

Helper::Items Helper::getTutorialEnemyMech_mission1() {
    return {mounted(getTutorial_opponent3_torso(), Mech::TORSO), mounted(getTutorial_opponent3_leg(), Mech::LEG),
            mounted(getTutorial_opponent3_sideWeapon(), Mech::SIDE_WEAPON, 1)};
}

Helper::Items Helper::getTutorialEnemyMech_mission2() {
    return {mounted(getTutorial_opponent4_torso(), Mech::TORSO), mounted(getTutorial_opponent4_leg(), Mech::LEG),
            mounted(getTutorial_opponent4_sideWeapon1(), Mech::SIDE_WEAPON, 1),
            mounted(getTutorial_opponent4_sideWeapon2(), Mech::SIDE_WEAPON, 2)};
}

// Nothing is drawn here: this jeep shares torso and leg with the campaign's but has one fixed
// weapon, so three items and not four.
Helper::Items Helper::getTutorialEnemyJeep_mission2() {
    return {mounted(JEEP_TORSO, Mech::TORSO), mounted(JEEP_LEG, Mech::LEG),
            mounted(getTutorial_hanger3_sideWeapon(), Mech::SIDE_WEAPON, 1)};
}

Helper::Items Helper::getCampaignEnemyJeep(const std::vector<int32_t>& sideWeaponIDs, const std::vector<int32_t>& topWeaponIDs) {
    return makeMachine(JEEP_TORSO, JEEP_LEG, sideWeaponIDs, topWeaponIDs);
}

Helper::Items Helper::getCampaignEnemyTank(const std::vector<int32_t>& sideWeaponIDs, const std::vector<int32_t>& topWeaponIDs) {
    return makeMachine(TANK_TORSO, TANK_LEG, sideWeaponIDs, topWeaponIDs);
}
