/*
 * Hands the mechBuilds part of the initial data to the builds manager, in the Features step.
 */
#include "client/game/KrDataManager.h"
#include "client/link/initialData/InitialDataArea.h"
#include "client/workshop/KrMechBuildsManager.h"

namespace {
void readBuilds(const Value& message) { KrDataManager::gi()->mechBuildsM->addPendingParseData(message["mechBuilds"]); }
const InitialDataArea BUILDS(InitialDataStep::Features, readBuilds);
}
