#pragma once

#include "client/kit/buttons/KrBasicSelectable.h"
#include "client/workshop/WorkshopCategories.h"
#include "client/workshop/WorkshopSubject.h"

class KrInventoryTileListItem;

/// The tabs, and the slots of the selected one. A slot is found by its place there, and on the mech by its type and its equipment number,
/// which counts from 1 where the mech has several of the type and is 0 elsewhere.
class WorkshopSlots final : public WorkshopSubject {
public:
    static constexpr int MAX_SLOTS = 8;

    explicit WorkshopSlots(KrScreenWorkshop& screen) : WorkshopSubject(screen) {}
    void initialize();

    void categoryClicked(const KrBasicSelectable& button);
    void selectCategory(int category);
    const KrWorkshopCategoryData& selectedCatData() const { return CATEGORIES_DATA.at(size_t(std::max(0, _category))); }
    static int getCategoryForType(std::string_view type); ///< the first one for types that have none
    void disableCategories() { _areCategoriesEnabled = false; }

    uint32_t slotToEquipmentID(int slot) const;
    int equipmentIDToSlot(uint32_t equipmentID, std::string_view type) const; ///< -1 for a type of another tab
    uint32_t getPlayerItemIdInSlot(int slot) const;
    bool isSlotLocked(int slot) const { return isEquipmentLocked(slotToEquipmentID(slot), selectedCatData().getEquipmentTypeAt(slot)); }
    bool isEquipmentLocked(uint32_t equipmentID, std::string_view type) const;
    uint32_t getSlotUnlockLevel(int slot) const;

    void refreshCategorySlots();
    void refreshSlotView(int slot);
    void snapIn(int slot); ///< its item has just been put there
    KrBasicSelectable& getCategoryBtn(int category) const;
    KrBasicSelectable& getSlotViewAt(int slot) const;
    KrInventoryTileListItem* tileAt(int slot) const; ///< nothing in an empty slot

private:
    std::string slotName(int slot) const;
    Ref<KrInventoryTileListItem> createTile(uint32_t playerItemID);
    Ref<Clip> createEmptySlotMc(int slot);

    int _category = -1;
    bool _areCategoriesEnabled = true;
};
