/*
 * Builds a reward range from one mode entry: its "min" and "max" values each become a KrRewardData
 * object of their own.
 */
#include "client/data/KrRewardRange.h"

#include "client/data/KrRewardData.h"
#include "runtime/value/Value.h"

KrRewardRange::KrRewardRange(const Value& modeEntry)
    : min(make<KrRewardData>(modeEntry["min"])), max(make<KrRewardData>(modeEntry["max"])) {}
KrRewardRange::~KrRewardRange() = default;
