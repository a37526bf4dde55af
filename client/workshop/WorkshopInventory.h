#pragma once

#include "client/kit/lists/KrTileList.h"
#include "client/workshop/WorkshopSubject.h"

#include <vector>

class WheelEvent;

/// The list of what no mech carries: the items, a tile for each free place, and the way to more room.
class WorkshopInventory final : public WorkshopSubject {
public:
    static constexpr double INVENTORY_ITEM_SIZE = 67;

    explicit WorkshopInventory(KrScreenWorkshop& screen);
    void initialize();

    std::vector<uint32_t> getInventoryPlayerItemIds(const std::vector<std::string_view>& types = {}) const; ///< the best first
    void refreshInventory(bool force = false);                                                              ///< for the selected tab
    void onInventorySlotsBought();

    // What a change of the mech means for it, without building it again.
    void itemEquipped(uint32_t playerItemID, uint32_t replacedPlayerItemID); ///< 0 when the slot was empty
    void itemUnequipped(uint32_t playerItemID);

    void refreshScrollButtons();
    void scroll(int pages);

    const Ref<KrTileList> inventoryTileList = make<KrTileList>();

private:
    void wheelTurned(const WheelEvent& wheel);
    void rebuild(const std::vector<uint32_t>& playerItemIDs);
    bool isShown(const std::vector<uint32_t>& playerItemIDs) const;
    int32_t maxSize() const;
    void setColumns(int32_t columns);
    void fillPage();
    KrTileList::Item tileOf(uint32_t playerItemID);
    KrTileList::Item freeTile();

    int32_t _itemTiles = 0; // the other tiles follow them
};
