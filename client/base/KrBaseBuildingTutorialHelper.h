#pragma once

#include "runtime/base/Object.h"
#include "runtime/value/Value.h"

class KrRewardData;

/// What the tutorial's lesson at the base goes by: rules and states of its own, as a server would send them, and what it gives.
class KrBaseBuildingTutorialHelper {
public:
    KrBaseBuildingTutorialHelper() = delete;
    static Value getTutorialBaseBuildingDBData();

    // The base, one moment after the other.
    static Value getTutorialBaseBuildingInitialStateData();
    static Value getTutorialBaseBuildingStateDataAfterBuildingItemFactory();
    static Value getTutorialBaseBuildingStateDataAfterProducingFirstItem();
    static Value getTutorialBaseBuildingStateDataAfterProducingSecondItem();
    static Value getTutorialBaseBuildingStateDataAfterSkippingProductionQueue();

    static Ref<KrRewardData> getRewardDataAfterSkippingProductionQueue();
};
