#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

/// The workshop shows a mech's slots by kinds, a tab for each. Kits have none.
struct KrWorkshopCategoryData {
    std::vector<std::string_view> equipmentTypesSlots; ///< one for every slot, or one for all
    std::string_view catImage;
    std::vector<std::string_view> emptyImages; ///< one for every slot

    int numOfSlots() const { return int(emptyImages.size()); }
    std::string_view getEquipmentTypeAt(int slot) const {
        return equipmentTypesSlots[size_t(slot) < equipmentTypesSlots.size() ? size_t(slot) : 0];
    }
    int getEquipmentSlotForType(std::string_view type) const; ///< -1 when it isn't here
    std::string_view getSlotEmptyImage(int slot) const { return emptyImages.at(size_t(slot)); }
};

extern const std::array<KrWorkshopCategoryData, 5> CATEGORIES_DATA;
