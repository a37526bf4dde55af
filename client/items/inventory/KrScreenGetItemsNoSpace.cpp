#include "client/items/inventory/InventoryNotice.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"

/// A box that was won waits in the shop until there is room for what it holds. The reward display goes on when this has closed.
class KrScreenGetItemsNoSpace final : public InventoryNotice {
    void initialize() override {
        InventoryNotice::initialize();
        write("txtTitle", getScreenText("title_noSpace"));
        // The clan's own boxes are opened in its chat, and the shop doesn't have them. That of a war is a reward, and waits in the shop.
        const bool waitsInClan = screensM->isScreenOpened(SCR_CLAN_CHAT) && !screensM->isScreenOpened(SCR_DISPLAY_REWARD);
        write("txtBody", getScreenText(waitsInClan ? "boxIsKept" : "unclaimedBoxDescription"));
        write("txtSlots", used("itemSlotsMaxed", countedItems()));
        btnContinue.setText(getScreenText("continue"));
        onHit("btnContinue", &KrScreenGetItemsNoSpace::removeMe);
    }
    KrBasicButton& btnContinue = child("btnContinue");
};

namespace {
const ScreenClass<KrScreenGetItemsNoSpace> KR_SCREEN_GET_ITEMS_NO_SPACE;
}
