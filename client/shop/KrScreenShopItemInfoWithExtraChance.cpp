#include "client/game/KrDataManager.h"
#include "client/items/ItemRarityResolver.h"
#include "client/items/ItemTiles.h"
#include "client/items/KrInventoryTileListItem.h"
#include "client/items/KrItemData.h"
#include "client/kit/tooltip/ItemStatistics.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/screens/ScreenClass.h"
#include "client/shop/KrItemsExtraChanceData.h"
#include "client/shop/KrScreenShopItemInfo.h"
#include "client/utils/ColourText.h"
#include "client/utils/TimeUtils.h"
#include "runtime/text/TextField.h"
#include "runtime/value/Numbers.h"

/// A box, the items that it gives more often for a while, and what one of them can do.
class KrScreenShopItemInfoWithExtraChance final : public KrScreenShopItemInfo {
    static constexpr double TILE = 62, STEP = 79, ICON = 22;
    static constexpr Point FIGURES{198, 30}; // from one to the next
    static constexpr int ROWS = 7;

    void initItemsExtraChance() override {
        updateTextInBox(txtExtraChance, getSpecificText("globalShop_extraChance"));
        mcFoundHolder.removeChildren();
        const auto& found = getShopItemData().extraChanceItemIDs;
        for (size_t i = 0; i < found.size(); ++i) {
            const auto tile = dataM->itemTiles->createItemTileListItem(
                found[i], TILE, 0, false, {this, &KrScreenShopItemInfoWithExtraChance::tileClicked}, {}, {}, true);
            tile->tileID = int32_t(i);
            tile->setX(tileX(i));
            mcFoundHolder.addChild(tile);
        }
        if (!found.empty()) tileClicked(0, found[0]);
    }
    double tileX(size_t place) const { return (double(place) - double(getShopItemData().extraChanceItemIDs.size())) * STEP + STEP - TILE; }

    void tileClicked(int32_t place, int64_t) {
        const auto& found = getShopItemData().extraChanceItemIDs;
        if (place < 0 || std::cmp_greater_equal(place, found.size())) return;
        const auto item = dataM->itemsDB[found[size_t(place)]];
        if (!item) return;
        mcFoundPointer.setX(mcFoundHolder.x() + tileX(size_t(place)) + TILE / 2);
        const ToolTipContent figures = statisticsOf(*item);
        updateTextInBox(txtFoundName, coloured(ItemRarityResolver::getItemTierColor(item->specialStatus), figures.title));
        mcFoundFigures.removeChildren();
        int shown = 0;
        for (const auto& line : figures.lines) {
            if (line.isGap() || shown >= 2 * ROWS) continue;
            const auto figure = makeClip("infoFigure");
            Container& mcIcon = figure->child("mcIcon");
            if (!line.icons.empty()) mcIcon.addChild(externalAssetsM->getAsset("general", line.icons.front(), ICON, ICON, true));
            TextField& text = figure->child("txtFigure");
            text.setMarkup(line.text);
            figure->setPosition(shown / ROWS * FIGURES.x, shown % ROWS * FIGURES.y);
            mcFoundFigures.addChild(figure);
            ++shown;
        }
    }

    void onEnterFrameTriggerSub() override {
        const int32_t left = toInt32(dataM->itemsExtraChanceData->timeLeft());
        if (left == std::exchange(_shownSeconds, left)) return;
        txtExtraTimeLeft.setText(TimeUtils::formatTimeLeft(left));
    }

    TextField &txtExtraChance = child("txtExtraChance"), &txtExtraTimeLeft = child("txtExtraTimeLeft"),
              &txtFoundName = child("txtFoundName");
    Container &mcFoundHolder = child("mcFoundHolder"), &mcFoundFigures = child("mcFoundFigures");
    Node& mcFoundPointer = child("mcFoundPointer");
    int32_t _shownSeconds = -1;
};

namespace {
const ScreenClass<KrScreenShopItemInfoWithExtraChance> KR_SCREEN_SHOP_ITEM_INFO_WITH_EXTRA_CHANCE;
}
