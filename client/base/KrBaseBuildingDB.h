#pragma once

#include "runtime/value/Value.h"

#include <array>
#include <map>

/// The rules of the base: what structures cost, how long they take, what they bring. The server sends them at every login. Whatever they
/// don't have is 0 or empty.
class KrBaseBuildingDB final {
public:
    static constexpr uint32_t STRUCTURE_TYPE_HQ = 1, STRUCTURE_TYPE_GOLD_MINE = 2, STRUCTURE_TYPE_ITEM_FACTORY = 3;
    static constexpr std::array ALL_STRUCTURE_TYPES{STRUCTURE_TYPE_HQ, STRUCTURE_TYPE_GOLD_MINE, STRUCTURE_TYPE_ITEM_FACTORY};
    static constexpr uint32_t HQ_STRUCTURE_POSITION = 0;

    void initializeFromData(const Value& rules);

    /// For each structure of the type that a base may have, the level of the headquarters that allows it.
    const std::vector<uint32_t>& getNumberOfStuctureInstancesLevels(uint32_t type) const;
    uint32_t getStructureMaxLevel(uint32_t type) const;
    uint32_t getGoldRequiredToUpgradeStructure(uint32_t type, uint32_t level) const;    ///< from that level; 0 is building it
    uint32_t getSecondsRequiredToUpgradeStructure(uint32_t type, uint32_t level) const; ///< with the player's skill
    uint32_t getGoldMineMiningRate(uint32_t level) const;                               ///< an hour
    uint32_t getGoldMineCapacity(uint32_t level) const;

    // Every level of an item factory opens a kind of items, which has the same number.
    uint32_t getItemFactoryProductionPrice(uint32_t itemType) const;
    uint32_t getItemFactoryProductionTimeSeconds(uint32_t itemType) const;
    std::string getItemFactoryLevelTitle(uint32_t itemType) const; ///< the key of a text, as the next
    std::string getItemFactoryLevelDescription(uint32_t itemType) const;
    int32_t getItemFactoryLevelVisualID(uint32_t itemType) const;

    /// In tokens. An upgrade that is nearly ready costs nothing.
    uint32_t getTokensCostToSkipQueue(uint32_t seconds, bool isUpgrade) const;

private:
    struct Period {
        uint32_t seconds, tokens;
    };
    const Value& levelEntry(uint32_t type, uint32_t position) const;
    /// What the level itself brings; nothing for level 0.
    const Value& reached(uint32_t type, uint32_t level) const { return level == 0 ? Value::absent() : levelEntry(type, level - 1); }

    std::map<uint32_t, std::vector<uint32_t>> baseDefinition;
    std::map<uint32_t, std::vector<Value>> structureConfigs; // by type; the first entry is level 1
    std::vector<Period> skippingCostEntries;                 // the shortest first
    int32_t skippingUpgradeQueueGraceSeconds = 0;
};
