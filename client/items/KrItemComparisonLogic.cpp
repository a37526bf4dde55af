/*
 * Decides whether a candidate item beats the equipped one without any drawback. Rarity must rise
 * in every case; weapons with a range must also keep their reach and number of uses.
 */
#include "client/items/KrItemComparisonLogic.h"

#include "client/items/KrItemData.h"
#include "client/mech/KrMechStructure.h"
#include "client/utils/IsOneOf.h"

namespace {
using Mech = KrMechStructure;

/// No limit of uses counts as 10.
auto uses(const KrItemData& item) { return item.uses == 0 ? decltype(item.uses)(10) : item.uses; }

bool reachesAsFar(const KrItemData& candidate, const KrItemData& equipped) {
    // The candidate's range must enclose the equipped one: 1-5 covers 2-5, but 3-7 does not, as it
    // starts too late.
    return candidate.rangeBase <= equipped.rangeBase &&
           candidate.rangeBase + candidate.rangeAddon >= equipped.rangeBase + equipped.rangeAddon;
}
}

bool KrItemComparisonLogic::shouldRecommendReplacingItem(const KrItemData& equipped, const KrItemData& candidate) {
    constexpr std::array WITH_RANGE{Mech::SIDE_WEAPON, Mech::TOP_WEAPON, Mech::DRONE};
    constexpr std::array OTHERS{Mech::TORSO, Mech::LEG, Mech::MODULE, Mech::TELEPORT, Mech::CHARGE, Mech::HARPOON};
    const bool countsRange = isOneOf(equipped.type, WITH_RANGE);
    if (!countsRange && !isOneOf(equipped.type, OTHERS))
        throw std::invalid_argument("KrItemComparisonLogic invalid item type: " + equipped.type);
    if (equipped.type != candidate.type) throw std::invalid_argument("KrItemComparisonLogic items are not of the same type");
    // Equal rarity is never enough, however good the other figures are.
    if (equipped.specialStatus >= candidate.specialStatus) return false;
    // With 0 uses counted as 10, an equipped 0 refuses a candidate with 8.
    return !countsRange || (reachesAsFar(candidate, equipped) && uses(candidate) >= uses(equipped));
}
