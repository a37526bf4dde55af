#pragma once

#include "client/workshop/WorkshopSubject.h"
#include "runtime/display/Geometry.h"

class KrInventoryTileListItem;
class KrItem;
class KrItemComparisonPanel;
class Node;

/// An item on its way under the finger, from the inventory or from a slot: where it fits, what it would change, and what happens where the
/// finger is lifted.
class WorkshopDragging final : public WorkshopSubject {
public:
    static constexpr std::string_view DRAG_TYPE_INVENTORY = "inventory", DRAG_TYPE_MECH = "mech";

    explicit WorkshopDragging(KrScreenWorkshop& screen);
    ~WorkshopDragging() override;

    void onInventoryItemDown(int32_t tileID, int64_t playerItemID);
    void onSlotItemDown(int64_t playerItemID);
    void dragItem(std::string_view origin, uint32_t playerItemID, int32_t position);
    void stopDraggingItem();
    void release();               ///< the finger is lifted
    void itemComparisonHandler(); ///< every tick
    void removeItemComparison();
    void disableInventory() { _isInventoryEnabled = false; }

private:
    bool isOwned(int64_t playerItemID) const;
    KrInventoryTileListItem* startingTile() const;
    Ref<KrItem> createPicture(uint32_t playerItemID) const;
    void flyHome(uint32_t playerItemID, Point from, const Node& home); ///< it was dropped where nothing takes it
    void addDragItemHitAreas(std::string_view type);
    void removeDragItemHitAreas();
    int slotUnderPointer() const;
    bool isOverInventoryItem() const;
    void dropItemAtClosestEquipment(uint32_t playerItemID, const std::string& type);
    void lightTarget();
    bool showItemComparison(int64_t leftPlayerItemID);

    bool _isInventoryEnabled = true;
    Point _lastPointer;
    Ref<KrItemComparisonPanel> _comparison;
};
