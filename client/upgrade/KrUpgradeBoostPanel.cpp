#include "client/game/KrDataManager.h"
#include "client/items/ItemPictures.h"
#include "client/items/KrItem.h"
#include "client/items/KrItemData.h"
#include "client/items/KrPlayerItemData.h"
#include "client/screens/KrScreensManager.h"
#include "client/upgrade/KrUpgradeBasePanel.h"
#include "client/upgrade/KrUpgradeManager.h"

#include <algorithm>

namespace {
/// Adds power to an item.
class KrUpgradeBoostPanel final : public KrUpgradeBasePanel {
public:
    std::vector<uint32_t> getSourcePlayerItemIDs() const override { return _sources; }
    uint32_t getNumOfSource() const override { return uint32_t(_sources.size()); }
    bool isSourceEmpty() const override { return _sources.empty(); }
    bool isItemInSource(uint32_t id) const override { return std::ranges::count(_sources, id) > 0; }
    void addToSource(uint32_t id) override {
        _sources.push_back(id);
        refreshCost();
    }
    void removeFromSource(uint32_t id) override {
        std::erase(_sources, id);
        refreshCost();
        dispatch(ON_SOURCE_REMOVED, std::to_string(id));
    }
    void removeAllSourceItems() override {
        _sources.clear();
        refreshCost();
        dispatch(ON_ALL_SOURCE_ITEMS_REMOVED);
    }
    void setTarget(uint32_t id) override {
        reset();
        _target = id;
    }
    uint32_t targetItemPlayerItemID() const override { return _target; }
    bool isTargetMaxLevel() const override {
        const auto upgrade = getUpgardedData();
        return upgrade && upgrade->newItemData->isMaxLevel();
    }
    void reset() override {
        _sources.clear();
        _target = 0;
        _cost = 0;
    }
    std::optional<KrItemUpgradeData> getUpgardedData() const override {
        const auto item = dataM->getPlayerItemData(0, _target);
        if (!item) return {};
        const KrUpgradeManager& upgrades = *KrUpgradeManager::gi();
        return upgrades.getUpgradeData(item->itemID, int32_t(item->power), upgrades.calcSourcePower(_target, _sources));
    }
    void onUpgradeSuccess() override { screensM->tell(SCR_HANGER_UPGRADE, "onUpgradeComplete"); }

private:
    void refreshCost() { _cost = getUpgardedData()->cost; }

    uint32_t _target = 0;
    std::vector<uint32_t> _sources;
};
const ClipClass<KrUpgradeBoostPanel> KR_UPGRADE_BOOST_PANEL;
}
