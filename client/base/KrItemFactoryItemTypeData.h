#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

/// A kind of items that an item factory can make, as its row shows it.
struct KrItemFactoryItemTypeData {
    uint32_t level = 0; ///< of the factory, which opens it; also its number
    std::string title;
    std::string desc;
    uint32_t visualID = 0;
    uint32_t goldCost = 0; ///< of one item
    bool locked = false;
    uint32_t lockedLevel = 0;
    bool interactable = false; ///< the factory is free for it, or busy with it

    // Of the kind that the factory is making.
    std::function<uint32_t()> tokensCost; ///< to skip all of them now
    uint32_t amountInQueue = 0;           ///< with those that are finished
    uint32_t amountReady = 0;
    uint32_t endBuildTime = 0; ///< of the next one, in the server's seconds

    uint32_t amountInProduction() const { return amountInQueue - amountReady; }
};

/// Those that are open in the factory at that place, the next two, and the best of all.
std::vector<KrItemFactoryItemTypeData> getItemFactoryItemTypesData(uint32_t position);
