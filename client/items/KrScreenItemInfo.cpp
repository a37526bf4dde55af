/*
 * Fills a small screen with one item's figures once it is told "showItemInfo", fitting the list to
 * its room and the background to the item's tier.
 */
#include "client/items/KrScreenItemInfo.h"

#include "client/game/KrDataManager.h"
#include "client/items/KrItemData.h"
#include "client/items/KrItemPropertiesPanel.h"
#include "client/items/KrWorkshopItemProperty.h"
#include "client/screens/ScreenClass.h"

namespace {
const ScreenClass<KrScreenItemInfo> KR_SCREEN_ITEM_INFO;
constexpr int32_t TIERS = 5; // with a background of their own
}

KrScreenItemInfo::KrScreenItemInfo() { handler("showItemInfo", &KrScreenItemInfo::showItemInfo); }

void KrScreenItemInfo::showItemInfo(uint32_t itemID) {
    const KrItemData& item = *dataM->itemsDB[int32_t(itemID)];
    updateTextAndFormat(txtTitle, getSpecificText("missionBaseMap_stats"));
    const auto properties = make<KrItemPropertiesPanel>();
    properties->propertiesPerLine = 1;
    properties->setPropetyViewCls<KrWideItemProperty>();
    properties->show(item);
    mcPropertiesHolder.removeChildren();
    mcPropertiesHolder.addChild(properties);
    // The list is shrunk but never enlarged: 400 high in a room of 300 it gets 0.75. The inner
    // maximum keeps an empty list from dividing by zero.
    mcPropertiesHolder.setScale(std::min(1., mcPropertiesSizer.height() / std::max(1., properties->height())));
    // Frames count from 1, so tier 4 stops at frame 5; higher tiers share the first frame.
    mcBackground.stopAt(item.specialStatus < TIERS ? item.specialStatus + 1 : 1);
}
