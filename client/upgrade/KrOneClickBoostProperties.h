#pragma once

#include "runtime/base/Object.h"

#include <cstdint>
#include <string>
#include <vector>

/// When a boost with one click is recommended.
class KrOneClickBoostProperties final : public Object {
public:
    uint32_t recommendationMaxLevel = 0;
    uint32_t minBoostLevelsForBoost = 0;
    std::vector<std::string> itemTypesRecommendationOrder;
};
