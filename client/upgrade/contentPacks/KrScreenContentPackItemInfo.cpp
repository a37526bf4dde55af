/*
 * Shows one item in a popup: its name, tile, properties, transform range and a text about
 * fragments. Another screen opens it and then sends "showItemInfo", which fills everything; until
 * then only the close button is set up. The same message may come again for another item, so old
 * tiles and properties are taken away first.
 */
#include "client/game/KrDataManager.h"
#include "client/items/ItemPictures.h"
#include "client/items/ItemTiles.h"
#include "client/items/KrInventoryTileListItem.h"
#include "client/items/KrItemData.h"
#include "client/items/KrItemPropertiesPanel.h"
#include "client/items/KrWorkshopItemProperty.h"
#include "client/kit/buttons/KrBasicButton.h"
#include "client/screens/ScreenClass.h"
#include "client/texts/KrLanguageManager.h"

/// A single item that need not be owned.
class KrScreenContentPackItemInfo final : public KrBaseScreen {
public:
    KrScreenContentPackItemInfo() {
        // The default stands for the last argument, the fragments, so that a sender may give just
        // the item and whether it is locked.
        handler("showItemInfo", &KrScreenContentPackItemInfo::showItemInfo, {""});
        handler("backClicked", &KrScreenContentPackItemInfo::backClicked);
    }
    void initialize() override {
        KrBaseScreen::initialize();
        child("closeBtn").operator KrBasicButton&().on(HIT, this, &KrScreenContentPackItemInfo::removeMe);
    }
    void showItemInfo(int32_t itemID, bool locked, const std::string& fragments);
    void backClicked() override { removeMe(); }

private:
    void showProperties(const KrItemData& item);

    Node& mcItemSizer = child("mcItemSizer");
    Clip& mcTransformRangeHolder = child("mcTransformRangeHolder");
    Ref<KrInventoryTileListItem> _tile;
};

namespace {
const ScreenClass<KrScreenContentPackItemInfo> KR_SCREEN_CONTENT_PACK_ITEM_INFO;
}

void KrScreenContentPackItemInfo::showItemInfo(int32_t itemID, bool locked, const std::string& fragments) {
    const auto item = dataM->itemsDB[itemID];
    updateTextAndFormat(child("txtTitle"), languageM->getItemNameByItemData(*item));
    showProperties(*item);

    if (_tile) _tile->removeFromParent();
    _tile = dataM->itemTiles->createItemTileListItem(itemID, mcItemSizer.width(), 0, locked);
    _tile->setPosition(mcItemSizer.position());
    addChild(_tile);
    dataM->itemPictures->showItemTransformRange(*item, mcTransformRangeHolder);
    // Centres the range beneath the tile, and has to follow the filling because it reads the
    // resulting width: a sizer at 10 that is 100 wide and a range of 60 give 10 + 20 = 30.
    mcTransformRangeHolder.setX(mcItemSizer.x() + (mcItemSizer.width() - mcTransformRangeHolder.width()) / 2);
    updateTextAndFormat(child("txtFragmentsRequired"), fragments);
}

/// Relics have none.
void KrScreenContentPackItemInfo::showProperties(const KrItemData& item) {
    Container& holder = child("mcPropertiesHolder");
    holder.removeChildren();
    if (item.isAscensionKit() || item.isTransformKit()) return;
    const auto properties = make<KrItemPropertiesPanel>();
    properties->propertiesPerLine = 1;
    properties->setPropetyViewCls<KrWideItemProperty>();
    properties->show(item);
    const Node& room = child("mcPropertiesSizer");
    const Rect box = properties->ownBounds();
    // The tightest limit wins: a box of 400 by 100 in a room of 300 by 200 gives min(1.5, 0.75, 2)
    // = 0.75. The floor of 1.0 keeps an empty panel from dividing by zero.
    properties->setScale(std::min({1.5, room.width() / std::max(box.width, 1.0), room.height() / std::max(box.height, 1.0)}));
    holder.addChild(properties);
}
