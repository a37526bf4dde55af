/*
 * Declares the messages the base can send; callers get no result, as it comes back later as an
 * answer.
 */
#pragma once

#include "client/link/RequestSender.h"

/// Requests of base building.
class BaseRequests final : public FeatureRequests {
public:
    void baseBuilding_buildStructure(uint32_t position, uint32_t type);
    void baseBuilding_upgradeStructure(uint32_t position);
    void baseBuilding_collectResources(uint32_t position);
    void baseBuilding_addToItemFactoryBuildQueue(uint32_t position, uint32_t itemType, uint32_t amount);
    void baseBuilding_removeFromItemFactoryBuildQueue(uint32_t position, uint32_t amount);
    // The price goes along as the caller worked it out, and comes back with the answer's request.
    void baseBuilding_skipBaseBuildingQueue(uint32_t position, uint32_t expectedCostTokens);
    void baseBuilding_swapStructurePositions(uint32_t srcPosition, uint32_t dstPosition);
    void baseBuilding_optIn();
};
