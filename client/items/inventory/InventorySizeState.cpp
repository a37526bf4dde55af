/*
 * Reads the slot limit, the expansion's terms and the grace period's end; without a server object
 * the defaults stand, such as 100 slots.
 */
#include "client/items/inventory/InventorySizeState.h"

#include "runtime/value/Value.h"

InventorySizeState::InventorySizeState(const Value& serverObject) {
    if (serverObject.isNothing()) return;
    maxSize = serverObject["maxSize"].toInt();
    expansionTokensCost = serverObject["expansionTokensCost"].toInt();
    expansionSlotsIncrease = serverObject["expansionSlotsIncrease"].toInt();
    gracePeriodFinishTime = serverObject["gracePeriodFinishTime"].toReal(0);
}
