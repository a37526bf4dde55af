#include "client/game/KrDataManager.h"
#include "client/items/inventory/InventoryNotice.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/shop/KrShopManager.h"

/// There is no room left: the player buys more, or uses up items in upgrades.
class KrScreenInventoryFull final : public InventoryNotice {
    void initialize() override {
        InventoryNotice::initialize();
        write("txtTitle", getScreenText("title_expandItemSlots"));
        write("txtSlots", used("itemSlotsMaxed", countedItems()));
        write("txtSubtitle", getScreenText("itemSlotsFull"));
        write("txtBuySlots", moreSlots());
        write("txtFreeSlots", getScreenText("freeSlots"));
        updateTextInBox(child("txtOr"), getScreenText("or"));
        btnUpgrade.setText(getScreenText("upgrade"));
        onHit("btnClose", &KrScreenInventoryFull::removeMe);
        offerRoom();
        onHit("btnUpgrade", &KrScreenInventoryFull::upgradeClicked);
        if (screensM->isScreenOpened(SCR_MISSION_BASE_MAP)) btnUpgrade.disableMe(); // nothing leads back into the mission
    }
    void upgradeClicked() {
        removeMe();
        KrShopManager::gi()->close();
        if (screensM->isScreenOpened(SCR_HANGER_UPGRADE)) return;
        const auto upgrade = [ways = screensM->screenTransitionsManager()] { ways->upgrade(); };
        // What has come off a mech in the workshop can only be used up once the server knows.
        if (!screensM->tellIfOpened(SCR_WORKSHOP, "updateMech", Answer<>(upgrade))) upgrade();
    }
    KrBasicButton& btnUpgrade = child("btnUpgrade");
};

namespace {
const ScreenClass<KrScreenInventoryFull> KR_SCREEN_INVENTORY_FULL;
}
