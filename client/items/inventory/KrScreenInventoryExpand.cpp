/*
 * Shows the item count against the limit and what an expansion adds. As it has btnBuy,
 * InventoryNotice closes it when new player data arrives or the purchase is clicked.
 */
#include "client/items/inventory/InventoryNotice.h"
#include "client/screens/ScreenClass.h"

/// Offers more room before there is none left.
class KrScreenInventoryExpand final : public InventoryNotice {
    void initialize() override {
        InventoryNotice::initialize();
        write("txtTitle", getScreenText("title_expandItemSlots"));
        write("txtSubtitle", used("itemSlots", countedItems()));
        write("txtBody", moreSlots());
        onHit("btnClose", &KrScreenInventoryExpand::removeMe);
        offerRoom();
    }
};

namespace {
const ScreenClass<KrScreenInventoryExpand> KR_SCREEN_INVENTORY_EXPAND;
}
