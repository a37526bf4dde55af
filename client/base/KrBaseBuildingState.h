#pragma once

#include <cstdint>
#include <map>

class Value;

/// A structure of the base. Times are the server's seconds.
struct KrBaseBuildingStructureState {
    explicit KrBaseBuildingStructureState(const Value& structure);

    uint32_t type;
    uint32_t level; ///< while it is being built or upgraded, the one that it will have
    uint32_t upgradeFinishTime;
    // Of a gold mine.
    uint32_t goldMineLastCollectTime = 0;
    // Of an item factory.
    uint32_t itemFactoryItemsInQueue = 0; ///< with those that are finished and wait
    uint32_t itemFactoryQueueFinishTime = 0;
    uint32_t itemFactoryItemTypeInQueue = 0; ///< 0 when there is none
};

/// The player's base as the server has told it last.
class KrBaseBuildingState final {
public:
    void updateFromData(const Value& baseState);                                                       ///< replaces everything
    const std::map<uint32_t, KrBaseBuildingStructureState>& structures() const { return _structures; } ///< by position
    const KrBaseBuildingStructureState* getStructureState(uint32_t position) const;                    ///< nothing for an empty place

private:
    std::map<uint32_t, KrBaseBuildingStructureState> _structures;
};
