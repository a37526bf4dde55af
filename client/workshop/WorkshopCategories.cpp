/*
 * Holds the fixed table of the workshop's tabs, with the item types, the tab's picture and the
 * pictures of empty slots for each, and finds a type's place in a tab.
 */
#include "client/workshop/WorkshopCategories.h"

#include "client/mech/KrMechStructure.h"

using Slots = KrMechStructure;

// The number of empty pictures decides how many slots a tab has. A single type, as for the 8
// modules, serves each of them, because getEquipmentTypeAt falls back to the first.
const std::array<KrWorkshopCategoryData, 5> CATEGORIES_DATA{{
    {{Slots::TORSO, Slots::LEG}, "subType_inventory_torsoLeg", {"emptyItem_torso", "emptyItem_leg"}},
    {{Slots::SIDE_WEAPON},
     "subType_inventory_sideWeapon",
     {"emptyItem_sideWeaponLeft", "emptyItem_sideWeaponRight", "emptyItem_sideWeaponLeft", "emptyItem_sideWeaponRight"}},
    {{Slots::TOP_WEAPON}, "subType_inventory_topWeapon", {"emptyItem_topWeaponLeft", "emptyItem_topWeaponRight"}},
    {{Slots::DRONE, Slots::CHARGE, Slots::SHIELD, Slots::HARPOON, Slots::TELEPORT, Slots::PERK},
     "subType_inventory_special",
     {"emptyItem_drone", "emptyItem_charge", "emptyItem_shield", "emptyItem_harpoon", "emptyItem_teleport", "emptyItem_perk"}},
    {{Slots::MODULE}, "subType_inventory_module", std::vector<std::string_view>(8, "emptyItem_module")},
}};

// For a shared type this is the first slot.
int KrWorkshopCategoryData::getEquipmentSlotForType(std::string_view type) const {
    const auto found = std::ranges::find(equipmentTypesSlots, type);
    return found != equipmentTypesSlots.end() ? int(found - equipmentTypesSlots.begin()) : -1;
}
