/*
 * Adds a mech to the shop's close-up: its name and description, tiles of its parts and a breathing
 * figure. The base screen calls initMech at the end of showCard, hands on its ticks to move the
 * figure and calls removedFromStageSub when it leaves the stage. _mech is empty while no figure
 * stands there, and both of those calls test it.
 */
#include "client/game/KrDataManager.h"
#include "client/items/ItemTiles.h"
#include "client/items/KrInventoryTileListItem.h"
#include "client/mech/KrMechStructure.h"
#include "client/mech/view/KrMechView.h"
#include "client/mech/view/MechBreathing.h"
#include "client/screens/ScreenClass.h"
#include "client/shop/KrScreenShopItemInfo.h"

namespace {
constexpr uint32_t MECH_PLAYER_ID = 100;
constexpr double MECH_SIZE = 1;
}

/// A mech stands there as it will in the workshop.
class KrScreenShopItemInfoMech final : public KrScreenShopItemInfo {
    void initMech() override {
        const KrShopItemViewData& card = getShopItemData();
        updateTextInBox(txtMechName, card.infoOnlyText1);
        updateTextAndFormat(txtMechDescription, card.infoOnlyText2);
        // Clears away the figure of a card shown before; otherwise a second showCard would put
        // another one beside it.
        removedFromStageSub();
        if (!card.mechStructure) return;
        showParts(*card.mechStructure);
        _mech = make<KrMechView>();
        _mech->initialize(MECH_PLAYER_ID, "hanger", KrMechStructure::ITEM_TYPE_ITEM_ID, MECH_SIZE);
        _mech->buildMech(*card.mechStructure);
        mcMechHolder.addChild(_mech);
        _mech->resetYPos();
        _mech->breathing->activateBreathing();
    }
    void showParts(const KrMechStructure& mech) {
        constexpr double TILE = 62, STEP = 70;
        constexpr int IN_A_ROW = 6, MOST = 2 * IN_A_ROW;
        mcPartsHolder.removeChildren();
        int shown = 0;
        for (const std::string_view slot : KrMechStructure::ALL_PARTS) {
            const auto itemID = int32_t(mech.getSlot(slot));
            // Empty slots take no place, and parts beyond twelve are left out. The eighth tile has
            // shown = 7, so it goes to column 1, row 1, at (70, 70).
            if (itemID == 0 || shown == MOST) continue;
            const auto tile = dataM->itemTiles->createItemTileListItem(itemID, TILE, mech.getColorID(slot));
            tile->setPosition(shown % IN_A_ROW * STEP, shown / IN_A_ROW * STEP);
            mcPartsHolder.addChild(tile);
            ++shown;
        }
    }
    void onEnterFrameTriggerSub() override {
        if (_mech) _mech->onEnterFrameTrigger();
    }
    void removedFromStageSub() override {
        // The member is emptied before the figure is removed, so a repeated call finds nothing to
        // do.
        if (const auto mech = std::exchange(_mech, nullptr)) mech->removeMe();
    }
    bool isMech() const override { return true; }

    Container &mcMechHolder = child("mcMechHolder"), &mcPartsHolder = child("mcPartsHolder");
    TextField &txtMechName = child("txtMechName"), &txtMechDescription = child("txtMechDescription");
    Ref<KrMechView> _mech;
};

namespace {
const ScreenClass<KrScreenShopItemInfoMech> KR_SCREEN_SHOP_ITEM_INFO_MECH;
}
