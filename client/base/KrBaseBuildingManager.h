#pragma once

#include "client/base/BaseFigures.h"
#include "client/common/ManagerArea.h"

class KrRewardData;

/// The player's base: a headquarters, gold mines and item factories, reached as `dataM->baseBuildingManager`. The server decides what
/// becomes of it, and every answer brings the whole base; what has been paid for is worked out here.
class KrBaseBuildingManager final : public ManagerArea, public BaseFigures { // what it is like now
public:
    void forgetPlayer() override;
    void parseRules(const Value& rules);      ///< nothing changes without any, as with the next
    void updateState(const Value& baseState); ///< and tells the bus

    // Whether the player has a base, or may have one.
    bool isEnabled() const;
    bool isOptInAllowed() const;
    bool shouldShowEnableBaseBuildingDialogInMainMenu(); ///< once for every user, which the device remembers
    void showEnableBaseBuildingDialog();

    // Requests. The answer ends in `updateState`, or the player reads why not.
    void buildStructure(uint32_t position, uint32_t type);
    void upgradeStructure(uint32_t position);
    void collectResources(uint32_t position);
    void addToItemFactoryBuildQueue(uint32_t position, uint32_t itemType, uint32_t amount);
    void removeFromItemFactoryBuildQueue(uint32_t position, uint32_t amount);
    void skipStructureQueueWithTokens(uint32_t position);
    void swapStructurePositions(uint32_t srcPosition, uint32_t dstPosition);
    void optInToFeature();

    // The server has answered a request. It says what was asked for, so that each answer takes the price of its own request.
    void notifyBuildStructureSucceeded(const Value& baseState, const Value& request);
    void notifyUpgradeStructureSucceeded(const Value& baseState, const Value& request);
    void notifyCollectResourcesSucceeded(const Value& baseState, const Ref<KrRewardData>& reward);
    void notifyAddToItemFactoryQueueSucceeded(const Value& baseState, const Value& request);
    void notifyRemoveFromItemFactoryQueueSucceeded(const Value& baseState, const Value& request);
    void notifySkipQueueWithTokensSucceeded(const Value& baseState, const Ref<KrRewardData>& reward, uint32_t tokens);
    void notifySwapStructurePositionsSucceeded(const Value& baseState) { updateState(baseState); }
    void notifyOptInSucceeded(); ///< the next login brings the base
    void notifyOptInFailed();
    void handleGenericError(std::string_view error);

private:
    bool _wasOffered = false; // since the last login: what the very first start stores counts from the next one on

    void payGold(int64_t price);
    void giveItems(const Ref<KrRewardData>& reward);
};
