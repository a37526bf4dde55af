/*
 * Packs the arguments of each base order into an object and sends it under the name of its
 * message. Nothing is checked here and nothing returned: the outcome arrives as an answer, handled
 * under the same name in BaseMessages.cpp.
 */
#include "client/base/BaseRequests.h"

void BaseRequests::baseBuilding_buildStructure(uint32_t position, uint32_t type) {
    sendObjectToSocket("KRV_BASE_BUILD_STRUCTURE", {{"position", position}, {"type", type}});
}

void BaseRequests::baseBuilding_upgradeStructure(uint32_t position) {
    sendObjectToSocket("KRV_BASE_UPGRADE_STRUCTURE", {{"position", position}});
}

void BaseRequests::baseBuilding_collectResources(uint32_t position) {
    sendObjectToSocket("KRV_BASE_COLLECT_RESOURCES", {{"position", position}});
}

void BaseRequests::baseBuilding_addToItemFactoryBuildQueue(uint32_t position, uint32_t itemType, uint32_t amount) {
    sendObjectToSocket("KRV_BASE_ADD_TO_ITEM_FACTORY_QUEUE", {{"position", position}, {"itemType", itemType}, {"amount", amount}});
}

void BaseRequests::baseBuilding_removeFromItemFactoryBuildQueue(uint32_t position, uint32_t amount) {
    // The removal names a number of items but no type, so the request doesn't say which kind
    // leaves the queue.
    sendObjectToSocket("KRV_BASE_REMOVE_FROM_ITEM_FACTORY_QUEUE", {{"position", position}, {"amount", amount}});
}

void BaseRequests::baseBuilding_skipBaseBuildingQueue(uint32_t position, uint32_t expectedCostTokens) {
    // The key expectedCostTokens is read again from this request when its answer comes; renaming
    // it here alone would lose the price there.
    sendObjectToSocket("KRV_BASE_SKIP_QUEUE_WITH_TOKENS", {{"position", position}, {"expectedCostTokens", expectedCostTokens}});
}

void BaseRequests::baseBuilding_swapStructurePositions(uint32_t srcPosition, uint32_t dstPosition) {
    sendObjectToSocket("KRV_BASE_SWAP_STRUCTURE_POSITIONS", {{"srcPosition", srcPosition}, {"dstPosition", dstPosition}});
}

void BaseRequests::baseBuilding_optIn() { sendObjectToSocket("KRV_BASE_OPT_IN"); }
