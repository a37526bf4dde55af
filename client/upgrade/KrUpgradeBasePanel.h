#pragma once

#include "client/screens/KrBaseScreen.h"
#include "client/upgrade/UpgradeCosts.h"

#include <optional>

// What the panels tell the upgrade screen, with `dispatch`.
constexpr const char* ON_SOURCE_REMOVED = "ON_SOURCE_REMOVED"; ///< with the player item id as a text
constexpr const char* ON_ALL_SOURCE_ITEMS_REMOVED = "ON_ALL_SOURCE_ITEMS_REMOVED";
constexpr const char* ON_TAGET_REMOVED = "ON_TAGET_REMOVED";
constexpr const char* ON_ASCEND_CLICKED = "ON_ASCEND_CLICKED";
constexpr const char* ON_ENHANCE_CLICKED = "ON_ENHANCE_CLICKED";

/// A panel of the upgrade screen: the item to be upgraded (the target), what is used up for it (the sources) and what that costs.
/// The screen decides which panel is current and which items it is offered; the panel decides which of them it takes.
///
/// A panel is 480 × 344 and stands to the left of the list of items, above the upgrade button, on the screen's scenery.
class KrUpgradeBasePanel : public KrBaseScreen {
public:
    KrUpgradeBasePanel();

    int32_t cost() const { return _cost; } ///< in gold, as the upgrade manager will take it

    // The sources, in the order in which they will be used up.
    virtual std::vector<uint32_t> getSourcePlayerItemIDs() const { return {}; }
    virtual uint32_t getNumOfSource() const { return 0; }
    virtual bool isSourceFull() const { return false; }
    virtual bool isSourceEmpty() const { return false; }
    virtual bool isItemInSource(uint32_t) const { return false; }
    virtual bool canItemBeAddedAsSource(uint32_t) const { return true; }
    virtual void addToSource(uint32_t) {}
    virtual void removeFromSource(uint32_t) {}
    virtual void removeAllSourceItems() {}
    /// The enhance panel's: an item that it can't take may be one that it can give back.
    virtual void tryToRemoveSourceItemByPlayerItemID(uint32_t) {}

    // The target.
    virtual void setTarget(uint32_t) {}
    virtual uint32_t targetItemPlayerItemID() const { return 0; }
    virtual bool isTargetMaxLevel() const { return false; } ///< it can take no more power
    virtual void reset() {}                                 ///< forgets the target and the sources

    // The upgrade.
    virtual bool allowClickOnUpgrade() const { return getNumOfSource() > 0; }
    virtual std::optional<KrItemUpgradeData> getUpgardedData() const { return {}; }
    virtual void doUpgrade() {} ///< opens the result screen; the request is sent right after, and the sources stay until `reset`
    virtual void onUpgradeSuccess() {}

    // Items that the screen chooses, not the player.
    void beginAddToSourceBatch() { _isInAddToSourceBatch = true; }
    void endAddToSourceBatch() { _isInAddToSourceBatch = false; }
    bool isInAddToSourceBatch() const { return _isInAddToSourceBatch; }

protected:
    int32_t _cost = 0;

private:
    bool _isInAddToSourceBatch = false;
};
