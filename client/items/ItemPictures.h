#pragma once

#include "client/common/ManagerArea.h"

class Clip;
class KrItem;
class KrItemData;
class KrMechStructure;
class KrMechView;
class KrMechViewManualColors;

/// Pictures and colours of items and mechs.
class ItemPictures final : public ManagerArea {
public:
    static constexpr double SHOP_REGULAR_TILE_LIST_ITEM_SIZE = 90, SHOP_REGULAR_TILE_LIST_ITEM_SIZE_MOBILE = 93,
                            MECH_GENERATOR_TILE_LIST_ITEM_SIZE = 60, REWARD_TILE_LIST_ITEM_SIZE = 56,
                            REWARD_TILE_LIST_ITEM_SIZE_MOBILE = 56, DRAG_TILE_LIST_ITEM_SIZE = 80;

    // Pictures of items.
    static Ref<Clip> getItemClip(const KrItemData& item);
    static double sizeInList(std::string_view listType); ///< "packageItem", "reward" or "mechGenerator"
    Ref<KrItem> createItem_basedOnItemID(int32_t itemID, std::string_view listType);
    Ref<KrItem> createItem_basedOnPlayerItemID(uint32_t playerID, uint32_t playerItemID); ///< to be dragged, around its origin

    // Pictures of mechs.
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

    // Other pictures.
    Ref<Clip> getLanguageIcon(uint32_t languageID = 0); ///< 0 is the current one
    Ref<Clip> getLocalGraphicIcon(std::string_view grp);
    void showItemTransformRange(const KrItemData& item, Clip& into); ///< a dot for each rarity that its chain goes through

    // Colours. Colouring a clip can't be undone; 0 leaves it as it is.
    void colorItemGrp(Clip& itemGrp, uint32_t colorID);
    void colorItem(KrItem& item, uint32_t colorID);
    void colorClip(Clip& clip, uint32_t colorID); ///< as a whole, and never with a pattern
};
