/*
 * Turns the server's description of the base into structures sorted by position. What belongs only
 * to gold mines or item factories is read for that type alone and stays 0 for the others.
 */
#include "client/base/KrBaseBuildingState.h"

#include "client/base/KrBaseBuildingDB.h"
#include "client/common/ServerLists.h"

KrBaseBuildingStructureState::KrBaseBuildingStructureState(const Value& structure)
    : type(structure["type"].toUint()), level(structure["level"].toUint()), upgradeFinishTime(structure["upgradeFinishTime"].toUint()) {
    if (type == KrBaseBuildingDB::STRUCTURE_TYPE_GOLD_MINE) goldMineLastCollectTime = structure["lastCollectTime"].toUint();
    if (type != KrBaseBuildingDB::STRUCTURE_TYPE_ITEM_FACTORY) return;
    itemFactoryItemsInQueue = structure["itemsInQueue"].toUint();
    itemFactoryQueueFinishTime = structure["queueFinishTime"].toUint();
    itemFactoryItemTypeInQueue = structure["itemTypeInQueue"].toUint();
}

void KrBaseBuildingState::updateFromData(const Value& baseState) {
    // Destroys all entries, so a pointer from `getStructureState` doesn't outlive an update.
    // Anything that isn't an object is passed over, and its place counts as empty.
    _structures.clear();
    for (const auto& [position, structure] : numberedValues(baseState))
        if (structure.isObject()) _structures.emplace(position, structure);
}

const KrBaseBuildingStructureState* KrBaseBuildingState::getStructureState(uint32_t position) const {
    const auto found = _structures.find(position);
    return found != _structures.end() ? &found->second : nullptr;
}
