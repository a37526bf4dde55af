/*
 * Lets enhancers, and nothing else, into the sockets, and shows the power they would add. The
 * target's enhancer slots set the number of sockets. The result runs in two steps: doUpgrade opens
 * it, and onUpgradeSuccess confirms it.
 */
#include "client/game/KrDataManager.h"
#include "client/items/KrItemData.h"
#include "client/items/KrPlayerItemData.h"
#include "client/upgrade/BoostFigures.h"
#include "client/upgrade/SocketsPanel.h"

/// Fits enhancers into a torso. They add their power to it, as in a boost.
class KrUpgradeEnhancePanel final : public SocketsPanel {
public:
    bool canItemBeAddedAsSource(uint32_t playerItemID) const override;
    void tryToRemoveSourceItemByPlayerItemID(uint32_t playerItemID) override { removeFromSource(playerItemID); }
    void doUpgrade() override { openBoostResult(); }
    void onUpgradeSuccess() override { confirmBoostResult(); }

private:
    // The id is tested first, because without a target there is no item whose slots could be
    // counted.
    size_t sockets() const override { return targetItemPlayerItemID() ? targetItem()->enhancerSlots().size() : 0; }
    void showSources() override;

    BoostFigures& mcFigures = child("mcFigures");
};

namespace {
const ClipClass<KrUpgradeEnhancePanel> KR_UPGRADE_ENHANCE_PANEL;
}

bool KrUpgradeEnhancePanel::canItemBeAddedAsSource(uint32_t playerItemID) const {
    return !isSourceFull() && dataM->getItemByPlayerItemID(playerItemID)->isEnhancer();
}

void KrUpgradeEnhancePanel::showSources() {
    SocketsPanel::showSources();
    // Without upgrade data the figures stay as they were.
    if (const auto boosted = getUpgardedData()) mcFigures.show(*targetItem(), target()->power, *boosted);
}
