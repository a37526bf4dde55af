/*
 * Tells the player that boxes can be claimed, beside the item count and limit. Both buttons close
 * the screen, and btnClaim then has the shop manager show the boxes.
 */
#include "client/items/inventory/InventoryNotice.h"
#include "client/screens/ScreenClass.h"
#include "client/screens/ScreenNames.h"
#include "client/shop/KrShopManager.h"

/// There is room again for the boxes that wait in the shop.
class KrScreenUnclaimedBoxes final : public InventoryNotice {
    void initialize() override {
        InventoryNotice::initialize();
        write("txtTitle", getScreenText("title_unclaimedBoxes"));
        // The plain wording, not the "itemSlotsMaxed" that screens for a full inventory use.
        write("txtSlots", used("itemSlots", countedItems()));
        write("txtBody", getScreenText("hasUnclaimedBoxes"));
        btnClaim.setText(getScreenText("claim"));
        onHit("btnClose", &KrScreenUnclaimedBoxes::removeMe);
        onHit("btnClaim", &KrScreenUnclaimedBoxes::claimClicked);
    }
    void claimClicked() {
        removeMe();
        KrShopManager::gi()->showUnclaimedBoxes(SCR_UNCLAIMED_BOXES);
    }
    KrBasicButton& btnClaim = child("btnClaim");
};

namespace {
const ScreenClass<KrScreenUnclaimedBoxes> KR_SCREEN_UNCLAIMED_BOXES;
}
