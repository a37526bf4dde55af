#pragma once

#include "runtime/base/Object.h"

class KrRewardData;
class Value;

/// The least and the most that a mission gives.
class KrRewardRange final : public Object {
public:
    KrRewardRange() = default;
    explicit KrRewardRange(const Value& modeEntry);
    ~KrRewardRange() override;

    Ref<KrRewardData> min;
    Ref<KrRewardData> max;
};
