#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

/// The workshop shows a mech's slots by kinds, a tab for each. Kits have none.
struct KrWorkshopCategoryData {
    std::vector<std::string_view> types; ///< one for every slot, or one for all
    int slots;
    std::string_view picture;

    int numOfSlots() const { return slots; }
    std::string_view getEquipmentTypeAt(int slot) const { return types[size_t(slot) < types.size() ? size_t(slot) : 0]; }
    int getEquipmentSlotForType(std::string_view type) const; ///< -1 when it isn't here
};

extern const std::array<KrWorkshopCategoryData, 5> WORKSHOP_CATEGORIES;
