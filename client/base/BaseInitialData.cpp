/*
 * Passes the base's rules and state from the initial data message to its manager, in separate
 * steps; a message without a state leaves the manager's state alone.
 */
#include "client/base/KrBaseBuildingManager.h"
#include "client/game/KrDataManager.h"
#include "client/link/initialData/InitialDataArea.h"

namespace {
void readRules(const Value& message) { KrDataManager::gi()->baseBuildingManager->parseRules(message["general"]["baseBuildingDB"]); }
const InitialDataArea RULES(InitialDataStep::Settings, readRules);

void readState(const Value& message) {
    if (!message["baseState"].isNothing()) KrDataManager::gi()->baseBuildingManager->updateState(message["baseState"]);
}
const InitialDataArea STATE(InitialDataStep::Features, readState);
}
