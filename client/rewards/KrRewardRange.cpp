/*
 * Builds the lower and upper reward of a range from the "min" and "max" parts of one entry.
 */
#include "client/rewards/KrRewardRange.h"

#include "client/rewards/KrRewardData.h"

KrRewardRange::KrRewardRange(const Value& modeEntry)
    : min(make<KrRewardData>(modeEntry["min"])), max(make<KrRewardData>(modeEntry["max"])) {}
KrRewardRange::~KrRewardRange() = default;
