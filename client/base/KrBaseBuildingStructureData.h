#pragma once

#include <cstdint>
#include <functional>

/// What one place of the base shows and offers at this moment. Only the price of skipping and the countdown move on with the clock.
struct KrBaseBuildingStructureData {
    explicit KrBaseBuildingStructureData(uint32_t position);

    enum CollectType : uint32_t {
        COLLECT_TYPE_NONE = 0,
        COLLECT_TYPE_GOLD_0 = 10, ///< hardly any
        COLLECT_TYPE_GOLD_1 = 11,
        COLLECT_TYPE_GOLD_2 = 12,
        COLLECT_TYPE_GOLD_3 = 13,
        COLLECT_TYPE_GOLD_FULL = 14,
        COLLECT_TYPE_ITEMS_1 = 20,
        COLLECT_TYPE_ITEMS_2 = 21,
        COLLECT_TYPE_ITEMS_3 = 22,
        COLLECT_TYPE_ITEMS_4_PLUS = 23
    };

    uint32_t position;
    uint32_t type = 0;  ///< 0 for an empty place
    uint32_t level = 0; ///< while it is being built or upgraded, the one that it will have
    bool isUnderConstruction = false;
    uint32_t structureViewFrame = 1; ///< of its artwork, which grows with it
    CollectType collectType = COLLECT_TYPE_NONE;
    bool canUpgrade = false;       ///< offered, though it may be shown disabled
    bool highlightUpgrade = false; ///< it can begin now, and the player can pay it
    bool upgradeDisabled = false;
    bool canBuild = false;
    bool buildDisabled = false;
    bool canProduce = false;
    bool isIdle = false; ///< an item factory with nothing to do
    bool produceDisabled = false;
    bool hasInfo = false;
    bool canSkip = false;
    std::function<uint32_t()> timerProvider; ///< seconds that are left of what takes time there; none for nothing

    bool canCollect() const { return collectType != COLLECT_TYPE_NONE; }
    bool isWorthCollecting() const { return canCollect() && collectType != COLLECT_TYPE_GOLD_0; } ///< more than a little gold
    bool canCollectGold() const { return collectType >= COLLECT_TYPE_GOLD_0 && collectType <= COLLECT_TYPE_GOLD_FULL; }
    bool canCollectItems() const { return collectType >= COLLECT_TYPE_ITEMS_1; }
    uint32_t skipCostTokens() const; ///< now

private:
    void fillPlace();
    void fillStructure();
    void fillUpgrade();
};
