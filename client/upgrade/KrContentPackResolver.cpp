/*
 * Sorts item types into pack types by looking them up in two lists.
 */
#include "client/upgrade/KrContentPackResolver.h"

#include "client/mech/KrMechStructure.h"

std::string_view KrContentPackResolver::getPackTypeByItemType(std::string_view itemType) {
    using Mech = KrMechStructure;
    static constexpr std::array OWN_PACKS{Mech::TORSO, Mech::LEG, Mech::SIDE_WEAPON, Mech::TOP_WEAPON, Mech::MODULE, Mech::KIT};
    // Returns the constant rather than the argument, so the view does not depend on the caller's
    // string.
    if (const auto pack = std::ranges::find(OWN_PACKS, itemType); pack != OWN_PACKS.end()) return *pack;
    return std::ranges::count(Mech::ALL_SPECIAL_ITEMS, itemType) > 0 ? "special" : "none";
}
