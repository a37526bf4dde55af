#pragma once

#include "client/common/ManagerAccess.h"
#include "client/mobiles/lists/TileHandler.h"

class Clip;
class KrInventoryTileListItem;
class KrItem;
class KrItemData;
class KrMechStructure;
class KrMechView;
class KrMechViewManualColors;
class KrTileListItem;

/// Tiles, pictures and colours of items and mechs. A list type, such as "reward", says where a picture goes and so how large it is.
class ItemPictures : protected virtual ManagerAccess {
public:
    static constexpr double SHOP_REGULAR_TILE_LIST_ITEM_SIZE = 90, SHOP_REGULAR_TILE_LIST_ITEM_SIZE_MOBILE = 93,
                            MECH_GENERATOR_TILE_LIST_ITEM_SIZE = 60, REWARD_TILE_LIST_ITEM_SIZE = 56,
                            REWARD_TILE_LIST_ITEM_SIZE_MOBILE = 56, DRAG_TILE_LIST_ITEM_SIZE = 80;

    // Tiles for lists.
    Ref<KrInventoryTileListItem> createInventoryTileListItem2(uint32_t playerItemID, TileHandler click, double size, TileHandler press = {},
                                                              TileHandler release = {}, bool noBackground = false,
                                                              bool considerBuilds = false, uint32_t count = 0);
    Ref<KrInventoryTileListItem> createItemTileListItem(int32_t itemID, double size, uint32_t colorID = 0, bool silhouette = false,
                                                        TileHandler click = {}, TileHandler press = {}, TileHandler release = {},
                                                        bool ownPointerInput = false, bool fragmentStyle = false);
    Ref<KrInventoryTileListItem> createItemFragmentTileListItem(int32_t itemID, double size, TileHandler click = {},
                                                                bool ownPointerInput = false);
    Ref<KrTileListItem> createShopTileListItem_basedOnItemID(int32_t itemID, std::string_view listType, TileHandler click = {},
                                                             TileHandler press = {}, TileHandler release = {}, TileHandler over = {},
                                                             TileHandler out = {});
    Ref<KrTileListItem> createEmptyInvntoryTileList2(double size, uint32_t tier = 0, double tintAmount = 0.5);
    Ref<KrTileListItem> createUnoccupiedTile(double size);
    Ref<KrTileListItem> createInventorySizeTile(double size); ///< a click buys more room

    // Pictures.
    Ref<KrItem> createItem_basedOnItemID(int32_t itemID, std::string_view listType);
    Ref<KrItem> createItem_basedOnPlayerItemID(uint32_t playerID, uint32_t playerItemID, std::string_view listType);
    struct MechIconLook {
        Ref<KrMechViewManualColors> manualColors;
        double size = 0;
        double innerPadding = 0;
        bool centre = false;
        bool hideSizer = false;
        bool noBackground = false;
        bool mirror = false;
    };
    Ref<KrItem> createMechIcon(uint32_t playerID, uint32_t mechID, const Ref<KrMechStructure>& structure, const MechIconLook& look);
    void resizeMechViewBySizer(KrMechView& mechView, const Clip& sizer);
    Ref<Clip> getLanguageIcon(uint32_t languageID = 0); ///< 0 is the current one
    Ref<Clip> getLocalGraphicIcon(std::string_view grp);
    void showItemTransformRange(const KrItemData& item, Clip& into);

    // Colours. Colouring a clip can't be undone.
    void colorItemGrp(Clip& itemGrp, uint32_t colorID, bool mediumQuality = false);
    void colorItem(KrItem& item, uint32_t colorID, bool mediumQuality = false);
    void colorClip(Clip& clip, uint32_t colorID);
};
