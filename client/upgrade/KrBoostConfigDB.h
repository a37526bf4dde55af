#pragma once

#include "runtime/base/Object.h"

class Value;

/// How much more a material adds to an item that it resembles.
class KrBoostConfigDB final : public Object {
public:
    explicit KrBoostConfigDB(const Value& serverObject);
    double subtypeContributionBonus = 1; ///< for the same type and sub-type
    double elementContributionBonus = 1; ///< for the same element
};
