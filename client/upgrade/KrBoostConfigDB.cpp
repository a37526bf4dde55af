/*
 * Reads two material bonuses from a server object, each with 1 as its fallback.
 */
#include "client/upgrade/KrBoostConfigDB.h"

#include "runtime/value/Value.h"

KrBoostConfigDB::KrBoostConfigDB(const Value& serverObject)
    : subtypeContributionBonus(serverObject["subtypeContributionBonus"].toReal(1)),
      elementContributionBonus(serverObject["elementContributionBonus"].toReal(1)) {}
