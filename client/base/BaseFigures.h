#pragma once

#include "client/base/KrBaseBuildingDB.h"
#include "client/base/KrBaseBuildingState.h"

#include <string>

/// What the base is like now: worked out anew for every question, from the rules, the last state that the server has sent, and its clock.
/// A place without a structure has nothing of anything.
class BaseFigures {
public:
    static constexpr uint32_t MIN_MINED_GOLD_PERCENT_FOR_COLLECTION = 5; ///< with less a mine counts as empty
    static constexpr uint32_t ALL_UNLOCKED = UINT32_MAX;                 ///< in place of a level of the headquarters

    KrBaseBuildingDB db;
    KrBaseBuildingState state;
    uint32_t now() const; ///< the server's seconds

    // Building and upgrading.
    uint32_t getStructureLevel(uint32_t position) const; ///< the one that works, while the next is being built
    bool isStructureUpgrading(uint32_t position) const { return getSecondsLeftToUpgradeStructure(position) > 0; }
    bool isAnyStructureUpgrading() const;
    uint32_t getSecondsLeftToUpgradeStructure(uint32_t position) const;
    enum StructureUpgradeState : uint32_t {
        STRUCTURE_UPGRADE_STATE_CAN_UPGRADE,
        STRUCTURE_UPGRADE_STATE_OTHER_UPGRADE_IN_PROGRESS, ///< this one or another
        STRUCTURE_UPGRADE_STATE_HQ_LEVEL_TOO_LOW,
        STRUCTURE_UPGRADE_STATE_NOT_ENOUGH_GOLD,
        STRUCTURE_UPGRADE_STATE_MAX_LEVEL,
        STRUCTURE_UPGRADE_STATE_MUST_COLLECT_FIRST,
        STRUCTURE_UPGRADE_STATE_CRAFT_IN_PROGRESS
    };
    StructureUpgradeState getStructureUpgradeState(uint32_t position) const;

    // Gold mines.
    uint32_t getGoldReadyToBeCollected(uint32_t position) const;
    uint32_t getGoldPercentReadyToBeCollected(uint32_t position) const;
    uint32_t getSecondsLeftToFillGoldMine(uint32_t position, uint32_t percent = 100) const;

    // Item factories. Prices and times are those of this player, who may have skills.
    uint32_t getItemFactoryProductionPriceForPlayer(uint32_t itemType) const;
    uint32_t getItemFactoryProductionTimeSecondsForPlayer(uint32_t itemType) const;
    uint32_t getSecondsLeftToFinishProducingItems(uint32_t position, uint32_t nth = 0) const; ///< that many, or the whole queue
    uint32_t getNumberOfItemsReadyToBeCollected(uint32_t position) const;
    uint32_t getNumberOfItemsStillInQueue(uint32_t position) const;
    uint32_t getSecondsLeftToItemFactoryNextItemReadyTime(uint32_t position) const;

    uint32_t getCostTokensToSkipStructure(uint32_t position) const; ///< of whatever takes time there
    uint32_t getNextEventTime() const;                              ///< when something changes that is to be seen; 0 for never

    // What can be built.
    uint32_t getNumberOfBuiltInstancesForStructure(uint32_t type) const;
    int32_t getHQLevelRequiredToBuildNextInstanceOfStructure(uint32_t type) const; ///< -1 when all are built
    bool canBuildInstanceOfStructure(uint32_t type) const;
    std::vector<uint32_t> getStructureTypesThatCanBeBuilt() const;
    uint32_t getHQLevelToUnlockNextStructure() const;                                            ///< or `ALL_UNLOCKED`
    uint32_t getNumberOfStructuresAvailableAtHQLevel(uint32_t hqLevel, uint32_t type = 0) const; ///< 0: mines and factories

    static std::string getStructureName(uint32_t type);

private:
    const KrBaseBuildingStructureState* structureOf(uint32_t type, uint32_t position) const;
    uint32_t hqLevel() const;
    uint32_t secondsUntil(double time) const;
};
