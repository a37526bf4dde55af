#pragma once

#include "client/common/Unbuilt.h"
#include "runtime/base/Object.h"

/// Recommends items to boost.
class KrMechBoostRecommender final : public Object {
public:
    void allowNextRecommendationByClient() { unbuilt("KrMechBoostRecommender.allowNextRecommendationByClient"); }
};
