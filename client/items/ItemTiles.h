#pragma once

#include "client/common/ManagerArea.h"
#include "client/kit/lists/TileHandler.h"

class KrInventoryTileListItem;
class KrItem;
class KrTileListItem;

/// Tiles that show items in lists. One whose picture comes from the zip of extra assets is empty at first.
class ItemTiles final : public ManagerArea {
public:
    /// An item of the user. A count above 0 stands in the place of its level.
    Ref<KrInventoryTileListItem> createInventoryTileListItem2(uint32_t playerItemID, const TileHandler& click, double size,
                                                              const TileHandler& press = {}, const TileHandler& release = {},
                                                              bool noBackground = false, bool considerBuilds = false, uint32_t count = 0);
    Ref<KrInventoryTileListItem> createItemTileListItem(int32_t itemID, double size, uint32_t colorID = 0, bool silhouette = false,
                                                        const TileHandler& click = {}, const TileHandler& press = {},
                                                        const TileHandler& release = {}, bool ownPointerInput = false,
                                                        bool fragmentStyle = false);
    Ref<KrInventoryTileListItem> createItemFragmentTileListItem(int32_t itemID, double size, const TileHandler& click = {},
                                                                bool ownPointerInput = false);
    Ref<KrTileListItem> createShopTileListItem_basedOnItemID(int32_t itemID, std::string_view listType, const TileHandler& click = {});
    Ref<KrTileListItem> createEmptyInvntoryTileList2(double size, uint32_t tier = 0, double tintAmount = 0.5);
    Ref<KrTileListItem> createUnoccupiedTile(double size);
    Ref<KrTileListItem> createInventorySizeTile(double size);      ///< a click buys more room
    void onInventorySizeTileClick(int32_t tileID, int64_t itemID); ///< not during the tutorial

private:
    Ref<KrTileListItem> createEmptyTile(double size, uint32_t tier, double tintAmount, const Ref<KrItem>& item = {},
                                        const TileHandler& click = {});
};
