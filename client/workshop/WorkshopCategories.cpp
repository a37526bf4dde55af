#include "client/workshop/WorkshopCategories.h"

#include "client/mech/KrMechStructure.h"

using Slots = KrMechStructure;

const std::array<KrWorkshopCategoryData, 5> WORKSHOP_CATEGORIES{{
    {{Slots::TORSO, Slots::LEG}, 2, "torso1"},
    {{Slots::SIDE_WEAPON}, 4, "cannon1"},
    {{Slots::TOP_WEAPON}, 2, "cannon11"},
    {{Slots::DRONE, Slots::CHARGE, Slots::SHIELD, Slots::HARPOON, Slots::TELEPORT, Slots::PERK}, 6, "drone1"},
    {{Slots::MODULE}, 8, "module_HP1"},
}};

int KrWorkshopCategoryData::getEquipmentSlotForType(std::string_view type) const {
    const auto found = std::ranges::find(types, type);
    return found != types.end() ? int(found - types.begin()) : -1;
}
