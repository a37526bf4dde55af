#pragma once

#include "client/common/ManagerArea.h"
#include "client/common/Unbuilt.h"

class KrRewardData;
class Value;

/// The player's base: gold mines and item factories.
class KrBaseBuildingManager final : public ManagerArea {
public:
    bool isEnabled() const { return unbuilt("KrBaseBuildingManager.isEnabled"); }
    bool isOptInAllowed() const { return unbuilt("KrBaseBuildingManager.isOptInAllowed"); }
    bool shouldShowEnableBaseBuildingDialogInMainMenu() {
        return unbuilt("KrBaseBuildingManager.shouldShowEnableBaseBuildingDialogInMainMenu");
    }
    void showEnableBaseBuildingDialog() { unbuilt("KrBaseBuildingManager.showEnableBaseBuildingDialog"); }
    bool shouldShowMainMenuGoldBadge() const { return unbuilt("KrBaseBuildingNotificationHelper.shouldShowMainMenuGoldBadge"); }
    bool shouldShowMainMenuItemsBadge() const { return unbuilt("KrBaseBuildingNotificationHelper.shouldShowMainMenuItemsBadge"); }
    void parseRules(const Value&) { unbuilt("KrBaseBuildingManager.parseRules"); }
    void updateState(const Value&) { unbuilt("KrBaseBuildingManager.updateState"); }

    // The server has answered a request.
    void notifyBuildStructureSucceeded(const Value&) { unbuilt("KrBaseBuildingManager.notifyBuildStructureSucceeded"); }
    void notifyBuildStructureFailed(std::string_view) { unbuilt("KrBaseBuildingManager.notifyBuildStructureFailed"); }
    void notifyUpgradeStructureSucceeded(const Value&) { unbuilt("KrBaseBuildingManager.notifyUpgradeStructureSucceeded"); }
    void notifyUpgradeStructureFailed(std::string_view) { unbuilt("KrBaseBuildingManager.notifyUpgradeStructureFailed"); }
    void notifyCollectResourcesSucceeded(const Value&, const Ref<KrRewardData>&) {
        unbuilt("KrBaseBuildingManager.notifyCollectResourcesSucceeded");
    }
    void notifyCollectResourcesFailed(std::string_view) { unbuilt("KrBaseBuildingManager.notifyCollectResourcesFailed"); }
    void notifyAddToItemFactoryQueueSucceeded(const Value&) { unbuilt("KrBaseBuildingManager.notifyAddToItemFactoryQueueSucceeded"); }
    void notifyAddToItemFactoryQueueFailed(std::string_view) { unbuilt("KrBaseBuildingManager.notifyAddToItemFactoryQueueFailed"); }
    void notifyRemoveFromItemFactoryQueueSucceeded(const Value&) {
        unbuilt("KrBaseBuildingManager.notifyRemoveFromItemFactoryQueueSucceeded");
    }
    void notifyRemoveFromItemFactoryQueueFailed(std::string_view) {
        unbuilt("KrBaseBuildingManager.notifyRemoveFromItemFactoryQueueFailed");
    }
    void notifySkipQueueWithTokensSucceeded(const Value&, const Ref<KrRewardData>&) {
        unbuilt("KrBaseBuildingManager.notifySkipQueueWithTokensSucceeded");
    }
    void notifySkipQueueWithTokensFailed(std::string_view) { unbuilt("KrBaseBuildingManager.notifySkipQueueWithTokensFailed"); }
    void notifySwapStructurePositionsSucceeded(const Value&) { unbuilt("KrBaseBuildingManager.notifySwapStructurePositionsSucceeded"); }
    void notifySwapStructurePositionsFailed(std::string_view) { unbuilt("KrBaseBuildingManager.notifySwapStructurePositionsFailed"); }
    void notifyOptInSucceeded(const Value&) { unbuilt("KrBaseBuildingManager.notifyOptInSucceeded"); }
    void notifyOptInFailed(std::string_view) { unbuilt("KrBaseBuildingManager.notifyOptInFailed"); }
};
