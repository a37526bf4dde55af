#pragma once

#include "client/common/ManagerAccess.h"
#include "client/mobiles/lists/TileHandler.h"
#include "runtime/base/Answer.h"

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

    // Tiles for lists. One whose picture comes from the zip of extra assets is empty at first.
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
    Ref<KrTileListItem> createShopTileListItem_basedOnItemID(int32_t itemID, std::string_view listType);
    Ref<KrTileListItem> createEmptyInvntoryTileList2(double size, uint32_t tier = 0, double tintAmount = 0.5);
    Ref<KrTileListItem> createUnoccupiedTile(double size);
    Ref<KrTileListItem> createInventorySizeTile(double size);      ///< a click buys more room
    void onInventorySizeTileClick(int32_t tileID, int64_t itemID); ///< not during the tutorial

    // Pictures.
    Ref<KrItem> createItem_basedOnItemID(int32_t itemID, std::string_view listType);
    Ref<KrItem> createItem_basedOnPlayerItemID(uint32_t playerID, uint32_t playerItemID); ///< to be dragged, around its origin
    struct MechIconLook {
        Ref<KrMechViewManualColors> manualColors;
        double size = 0;
        double innerPadding = 0;
        bool centre = false;
        bool hideSizer = false;
        bool noBackground = false;
        bool mirror = false;
    };
    /// A mech of a player, or, for slot 0, the one that is given.
    Ref<KrItem> createMechIcon(uint32_t playerID, uint32_t mechID, const Ref<KrMechStructure>& structure, const MechIconLook& look);
    void resizeMechViewBySizer(KrMechView& mechView, const Clip& sizer);
    Ref<Clip> getLanguageIcon(uint32_t languageID = 0); ///< 0 is the current one
    Ref<Clip> getLocalGraphicIcon(std::string_view grp);
    void showItemTransformRange(const KrItemData& item, Clip& into); ///< a dot for each rarity that its chain goes through

    // Colours. Colouring a clip can't be undone; 0 leaves it as it is.
    void colorItemGrp(Clip& itemGrp, uint32_t colorID);
    void colorItem(KrItem& item, uint32_t colorID);
    void colorClip(Clip& clip, uint32_t colorID); ///< as a whole, and never with a pattern

private:
    static Ref<Clip> getItemClip(const KrItemData& item);
    static void useItemClip(const KrItemData& item, Answer<Ref<Clip>> use); // once it has come from the zip of extra assets
    Ref<KrTileListItem> createEmptyTile(double size, uint32_t tier, double tintAmount, const Ref<KrItem>& item = {},
                                        const TileHandler& click = {});
};
