/*
 * Shows the item that the target will turn into and fills the sockets with the materials for it.
 * The catalogue entry of the target gives both the number of sockets and the next item, while the
 * upgrade manager lists which of the player's items will do. The preview and the result screen get
 * the same pair of item ids, the present one and the next.
 */
#include "client/game/KrDataManager.h"
#include "client/items/ItemRarityResolver.h"
#include "client/items/ItemTiles.h"
#include "client/items/KrInventoryTileListItem.h"
#include "client/items/KrItemData.h"
#include "client/items/KrPlayerItemData.h"
#include "client/kit/buttons/KrBasicButton.h"
#include "client/screens/KrScreensManager.h"
#include "client/upgrade/ItemShow.h"
#include "client/upgrade/KrUpgradeManager.h"
#include "client/upgrade/SocketsPanel.h"
#include "runtime/time/Tween.h"

/// Makes an item of the next rarity: by evolving it with others of its own, or by ascending a mythical one with relics.
class KrUpgradeTransformPanel final : public SocketsPanel {
public:
    KrUpgradeTransformPanel();
    bool canItemBeAddedAsSource(uint32_t playerItemID) const override;
    // One source is not enough here, unlike in the base panel: a target that needs 3 items waits
    // for all 3. The target is tested too, as without one there are no sockets to fill.
    bool allowClickOnUpgrade() const override { return targetItemPlayerItemID() > 0 && isSourceFull(); }
    void doUpgrade() override;
    void onUpgradeSuccess() override;

private:
    size_t sockets() const override;
    bool ascends() const override { return targetItem()->canAscend(); }
    void showTarget(const KrPlayerItemData& target) override;
    void previewClicked();

    TextField& txtNew = child("txtNew");
    Container& mcNew = child("mcNew");
    Node& mcNewSizer = child("mcNewSizer");
    Node& mcRises = child("mcRises");
    KrBasicButton& btnPreview = child("btnPreview");
};

namespace {
const ClipClass<KrUpgradeTransformPanel> KR_UPGRADE_TRANSFORM_PANEL;
}

KrUpgradeTransformPanel::KrUpgradeTransformPanel() {
    btnPreview.on(HIT, this, &KrUpgradeTransformPanel::previewClicked);
    tween(mcRises, this).seconds(.6).by(X, 8).repeat(-1, true);
}

// Without a target there is no catalogue entry to ask, so the count is 0.
size_t KrUpgradeTransformPanel::sockets() const { return targetItemPlayerItemID() ? size_t(targetItem()->numOfItemsForTransform()) : 0; }

bool KrUpgradeTransformPanel::canItemBeAddedAsSource(uint32_t playerItemID) const {
    const uint32_t target = targetItemPlayerItemID();
    // The target can't be used up for itself, and a full panel takes nothing more.
    if (isSourceFull() || playerItemID == target) return false;
    return std::ranges::count(KrUpgradeManager::gi()->getPlayerItemIdsForTransform(target), playerItemID) > 0;
}

void KrUpgradeTransformPanel::showTarget(const KrPlayerItemData& target) {
    const auto next = dataM->itemsDB[dataM->itemsDB[target.itemID]->upgradeToItemID];
    // Cleared before the check below, so the tile of an earlier target doesn't stay when there is
    // no next item.
    mcNew.removeChildren();
    if (!next) return; // the catalogue has a gap
    const double size = mcNewSizer.width();
    const auto tile = dataM->itemTiles->createItemTileListItem(next->itemID, size, target.colorID);
    // Centres the tile on the origin of mcNew, so that it swells evenly on all sides: a size of 80
    // puts its corner at -40.
    tile->setPosition(-size / 2, -size / 2);
    mcNew.addChild(tile);
    tween(mcNew, this).seconds(.9).from(SCALE, 1).to(SCALE, 1.05).repeat(-1, true);
    updateTextAndFormat(txtNew, inRarityColour(next->specialStatus, ItemRarityResolver::getItemTierName(next->specialStatus)));
}

void KrUpgradeTransformPanel::previewClicked() {
    const auto item = targetItem();
    // The screen is added first, so that it is there to receive the message.
    screensM->addScreen(SCR_HANGER_TRANSFORM_PREVIEW);
    screensM->tell(SCR_HANGER_TRANSFORM_PREVIEW, "refreshScreen", item->itemID, item->upgradeToItemID);
}

void KrUpgradeTransformPanel::doUpgrade() {
    const auto item = targetItem();
    screensM->addScreen(SCR_HANGER_TRANSFORM_COMPLETE);
    screensM->tell(SCR_HANGER_TRANSFORM_COMPLETE, "refreshScreen", item->itemID, item->upgradeToItemID, placeOfTarget(), sizeOfTarget(),
                   paint());
}

// The confirmation comes later than the opening, and by then the result screen may be closed.
void KrUpgradeTransformPanel::onUpgradeSuccess() { screensM->tellIfOpened(SCR_HANGER_TRANSFORM_COMPLETE, "onUpgradeSuccess"); }
