/*
 * Adds to the shop's close-up of a box the items with a raised chance. initItemsExtraChance lays
 * out a tile for each and picks the first; a touch on another goes through tileClicked to
 * showItem. That method points at the tile, names the item and sets it beside the strongest
 * mounted item of the same type, with the differences in figures. The ticks keep the time left up
 * to date.
 */
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/items/ItemPictures.h"
#include "client/items/ItemRarityResolver.h"
#include "client/items/ItemTiles.h"
#include "client/items/KrInventoryTileListItem.h"
#include "client/items/KrItemData.h"
#include "client/items/KrItemPropertiesPanel.h"
#include "client/items/KrPlayerItemData.h"
#include "client/screens/ScreenClass.h"
#include "client/shop/KrItemsExtraChanceData.h"
#include "client/shop/KrScreenShopItemInfo.h"
#include "client/shop/KrShopItemProperty.h"
#include "client/texts/KrLanguageManager.h"
#include "client/utils/ColourText.h"
#include "client/utils/TimeUtils.h"
#include "runtime/display/Graphics.h"
#include "runtime/text/TextField.h"
#include "runtime/value/Numbers.h"

/// A box, the items that it gives more often for a while, and one of them beside what the player's mech has instead.
class KrScreenShopItemInfoWithExtraChance final : public KrScreenShopItemInfo {
    static constexpr double TILE = 62, STEP = 79;

    void initItemsExtraChance() override {
        updateTextInBox(txtExtraChance, getSpecificText("globalShop_extraChance"));
        mcFoundHolder.removeChildren();
        const auto& found = getShopItemData().extraChanceItemIDs;
        for (size_t i = 0; i < found.size(); ++i) {
            const auto tile = dataM->itemTiles->createItemTileListItem(
                found[i], TILE, 0, false, {this, &KrScreenShopItemInfoWithExtraChance::tileClicked}, {}, {}, true);
            // The tile carries its place in the list, not its item ID, because tileClicked looks
            // up both the item and the tile's position by place.
            tile->tileID = int32_t(i);
            tile->setX(tileX(i));
            mcFoundHolder.addChild(tile);
        }
        // The first item is picked at once, so the comparison is filled before any touch. An empty
        // list leaves it as it is.
        if (!found.empty()) tileClicked(0, found[0]);
    }
    // The row ends at the holder's origin and grows to the left. With three items the first stands
    // at -3 * 79 + 17 = -220 and the last at -62, its right edge at 0. Both sizes become double
    // before the subtraction, since unsigned ones would wrap below 0.
    double tileX(size_t place) const { return (double(place) - double(getShopItemData().extraChanceItemIDs.size())) * STEP + STEP - TILE; }

    void tileClicked(int32_t place, int64_t) {
        const auto& found = getShopItemData().extraChanceItemIDs;
        if (place < 0 || std::cmp_greater_equal(place, found.size())) return;
        // The middle of the tile is given in the screen's coordinates: with the holder at x 400,
        // the last tile yields 400 - 62 + 31 = 369.
        if (const auto item = dataM->itemsDB[found[size_t(place)]]) showItem(*item, mcFoundHolder.x() + tileX(size_t(place)) + TILE / 2);
    }

    void showItem(const KrItemData& item, double tileMiddle) {
        const std::string_view colour = ItemRarityResolver::getItemTierColor(item.specialStatus);
        mcFoundPointer.setX(tileMiddle);
        updateTextInBox(txtFoundName, coloured(colour, languageM->getItemNameByItemData(item)));
        updateTextInBox(txtTransform, getGeneralText("transformRange") + ":");
        dataM->itemPictures->showItemTransformRange(item, mcTransformRange);
        // The picture follows the label at a gap of 12, so the label's text has to be set before
        // its width is read.
        mcTransformRange.setX(txtTransform.x() + txtTransform.textWidth() + 12);
        const Rect column = mcFoundColumn.bounds(this);
        // Without clearing, each pick would lay another translucent fill over the last and the
        // column would grow denser.
        mcColumnLight.graphics().clear();
        mcColumnLight.graphics().fill(colourOf(colour), 0.38).rect(column.x, column.y, column.width, column.height);

        mcComparedTiles.removeChildren();
        addTile(item.itemID, 0, mcSizer_found);
        const auto own = mountedInstead(item);
        // With nothing mounted, or an item that the database lacks, ownItem stays empty: its tile
        // is left out and the figures are compared with a blank item.
        const auto ownItem = own ? dataM->itemsDB[own->itemID] : nullptr;
        if (ownItem) addTile(ownItem->itemID, own->colorID, mcSizer_owned);
        showFigures(item, ownItem);
    }

    void addTile(int32_t itemID, uint32_t colorID, const Node& place) {
        const auto tile = dataM->itemTiles->createItemTileListItem(itemID, place.width(), colorID);
        tile->setPosition(place.position());
        mcComparedTiles.addChild(tile);
    }

    /// The best of its kind on a mech; without one, there is nothing to compare.
    Ref<KrPlayerItemData> mountedInstead(const KrItemData& found) const {
        Ref<KrPlayerItemData> best;
        uint32_t rating = 0;
        for (const auto& owned : dataM->myPlayerData()->items) {
            const auto item = owned->equipped > 0 ? dataM->itemsDB[owned->itemID] : nullptr;
            // Only a lower rating is passed over, so among equals the later one wins: of 5, 8 and
            // 8 the third is taken. An item rated 0 can still be chosen when nothing better is
            // mounted.
            if (!item || item->type != found.type || item->powerRating() < rating) continue;
            rating = item->powerRating();
            best = owned;
        }
        return best;
    }

    void showFigures(const KrItemData& item, const Ref<KrItemData>& own) {
        static const KrItemData nothing;
        const auto figures = make<KrItemPropertiesPanel>();
        figures->propertiesPerLine = 1;
        figures->setPropetyViewCls<KrShopItemProperty>();
        figures->showDifference(item, own ? *own : nothing, false);
        const double room = mcSizer_figures.height(), height = figures->propertiesCount() * ROW;
        // Lines are squeezed in height only, and never stretched. Ten lines need 280, so a room of
        // 140 gives 0.5, while three lines stay at 1. With no lines the division by zero gives
        // infinity, and the minimum is again 1.
        figures->setScaleY(std::min(1., room / height));
        mcFoundFigures.removeChildren();
        mcFoundFigures.addChild(figures);
    }

    void onEnterFrameTriggerSub() override {
        const int32_t left = toInt32(dataM->itemsExtraChanceData->timeLeft());
        if (left == std::exchange(_shownSeconds, left)) return;
        txtExtraTimeLeft.setText(TimeUtils::formatTimeLeft(left));
    }

    static constexpr double ROW = 28;
    TextField &txtExtraChance = child("txtExtraChance"), &txtExtraTimeLeft = child("txtExtraTimeLeft"),
              &txtFoundName = child("txtFoundName"), &txtTransform = child("txtTransform");
    Container &mcFoundHolder = child("mcFoundHolder"), &mcFoundFigures = child("mcFoundFigures"),
              &mcComparedTiles = child("mcComparedTiles");
    Clip &mcTransformRange = child("mcTransformRange"), &mcColumnLight = child("mcColumnLight");
    Node &mcFoundPointer = child("mcFoundPointer"), &mcFoundColumn = child("mcFoundColumn");
    Node &mcSizer_owned = child("mcSizer_owned"), &mcSizer_found = child("mcSizer_found"), &mcSizer_figures = child("mcSizer_figures");
    // No time left equals -1 at the start, so the first tick writes the text even when 0 seconds
    // remain.
    int32_t _shownSeconds = -1;
};

namespace {
const ScreenClass<KrScreenShopItemInfoWithExtraChance> KR_SCREEN_SHOP_ITEM_INFO_WITH_EXTRA_CHANCE;
}
