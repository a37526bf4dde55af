#pragma once

#include "client/rewards/KrRewardData.h"

/// What a clan gets for a number of wins.
class KrClanRewardData final : public Object {
public:
    uint32_t winsRequired = 0;
    Ref<KrRewardData> reward;
};
