/*
 * Draws one entry of a pack: a resource, an item box or a single item. Each of the three
 * initializers picks the picture and then hands over to show, which sets the background, the frame
 * and the amount in the same way for all. An item can also be touched, which opens a screen with
 * its details by the ID kept here.
 */
#include "client/shop/offers/KrStarterPackBundleItem.h"

#include "client/game/KrDataManager.h"
#include "client/items/ItemTypes.h"
#include "client/items/KrItem.h"
#include "client/items/KrItemData.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/utils/IsOneOf.h"
#include "client/utils/TextUtils.h"
#include "runtime/input/PointerEvent.h"

namespace {
const ClipClass<KrStarterPackBundleItem> KR_STARTER_PACK_BUNDLE_ITEM;

constexpr int32_t LOWEST_RARITY = 2, HIGHEST_RARITY = 5;
// Boxes with a picture of their own. Box 5 stops at "itemBox5", while box 7 falls back to
// "itemBox0".
constexpr std::array DRAWN_BOXES{1, 2, 5, 19};
}

KrStarterPackBundleItem::KrStarterPackBundleItem() { generateSingletonClassesPointers(); }

void KrStarterPackBundleItem::initializeResource(std::string_view resource, uint32_t amount, int32_t rarity) {
    mcIcons.stopAt(resource);
    show(amount, rarity, "resource");
}

void KrStarterPackBundleItem::initializeItemBox(int32_t boxID, uint32_t amount, int32_t rarity) {
    mcIcons.stopAt("itemBox" + std::to_string(isOneOf(boxID, DRAWN_BOXES) ? boxID : 0));
    show(amount, rarity, "item");
}

void KrStarterPackBundleItem::initializeItem(int32_t itemID, uint32_t amount, int32_t rarity, bool clickable) {
    _itemID = itemID;
    mcIcons.setVisible(false);
    // An ID that the database doesn't know leaves out just the picture. The frame, the amount and
    // the touch are still set up.
    if (const auto item = dataM->itemsDB[itemID]) {
        const auto picture = make<KrItem>();
        // The sizer's width serves for both sides, so the item is fitted into a square.
        const double size = mcSizer_item.width();
        picture->initialize(itemID, size, size, externalAssetsM->getAssetAtOnce(itemTypeSourceDB(item->type), item->grp()),
                            {.centre = true});
        mcItemHolder.addChild(picture);
    }
    if (clickable) mcHitArea.on(POINTER_CLICK, this, &KrStarterPackBundleItem::clicked);
    show(amount, rarity, "item");
}

void KrStarterPackBundleItem::show(uint32_t amount, int32_t rarity, std::string_view style) {
    // Keeps to the rarities that have frames: 1 is drawn as 2, and 7 as 5.
    const std::string shown = std::to_string(std::clamp(rarity, LOWEST_RARITY, HIGHEST_RARITY));
    mcBackground.stopAt("rarity" + shown);
    // The frame's label joins both, such as "3_item" or "3_resource".
    mcFrame.stopAt(shown + "_" + std::string(style));
    const std::string text = TextUtils::getNumberWithComma(amount);
    // Items and resources have separate text fields, and the one not in use is emptied so that it
    // shows no leftover text.
    updateTextInBox(txtItemValue, style == "item" ? text : "");
    updateTextInBox(txtResourceValue, style == "item" ? "" : text);
}

void KrStarterPackBundleItem::clicked() {
    // The screen has to be added before it can be told which item to show.
    screensM->addScreen(SCR_CONTENT_PACK_ITEM_INFO);
    screensM->tell(SCR_CONTENT_PACK_ITEM_INFO, "showItemInfo", _itemID, false);
}
