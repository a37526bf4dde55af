#pragma once

#include "client/common/Unbuilt.h"
#include "runtime/base/Object.h"

/// Offers to equip new items that are better.
class KrMechEquipmentRecommender final : public Object {
public:
    bool checkRecommendationForNextItem() { return unbuilt("KrMechEquipmentRecommender.checkRecommendationForNextItem"); }
};
