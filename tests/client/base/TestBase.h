/*
 * Builds small, fixed base-building data for tests: rules, single structures and a complete base.
 * The type numbers that hqOf, mineSince and factoryWith write are the keys under which testRules
 * lists the structures, so the two have to change together. All times are counted from TEST_TIME,
 * to which useBase also sets the clock. useBase loads the rules, then the state, into the manager
 * that the data manager holds.
 */
#pragma once

#include "client/base/KrBaseBuildingManager.h"
#include "client/game/KrDataManager.h"

/// Rules of a small base: a mine that costs 250 and fills at 300 an hour, up to 1000; an item factory with 20 levels.
inline Value testRules() {
    // One entry for each level, from level 1 upwards. An upgrade entry of the factory costs 500
    // times its level, and an item costs 2500 at level 1 and 1500 from level 2 on.
    Value factory = Value::list(), mines = Value::list();
    for (int level = 1; level <= 20; ++level)
        factory.add(Value::object({{"upgradeCost", 500 * level},
                                   {"upgradeSeconds", 333},
                                   {"productionPrice", level == 1 ? 2500 : 1500},
                                   {"productionSeconds", 900},
                                   {"visualID", level},
                                   {"title", "itemFactory_commonTitle"},
                                   {"description", "itemFactory_commonDescription"}}));
    // Two levels of mine that differ in capacity alone. At 300 an hour the first is full after 3
    // hours and 20 minutes.
    for (const int capacity : {1000, 1250})
        mines.add(Value::object({{"upgradeCost", 250}, {"upgradeSeconds", 100}, {"miningRate", 300}, {"capacity", capacity}}));
    const Value hq = Value::object({{"upgradeCost", 100'000}, {"upgradeSeconds", 90'000}});
    const auto allowedAt = [](std::initializer_list<Value> levels) { return Value::object({{"levelsUnlocked", Value::list(levels)}}); };
    const auto period = [](int seconds, int tokens) { return Value::object({{"periodSeconds", seconds}, {"skipCostTokens", tokens}}); };
    return Value::object({{"base_definition", Value::object({{"1", allowedAt({1})}, {"2", allowedAt({1, 2})}, {"3", allowedAt({1, 3})}})},
                          {"structures", Value::object({{"1", Value::list({hq, hq, hq})}, {"2", mines}, {"3", factory}})},
                          {"skipping_queues_config", Value::list({period(60, 1), period(3600, 20), period(86'400, 300)})},
                          {"skipping_upgrade_queue_grace_seconds", 300}});
}

constexpr double TEST_TIME = 1'000'000;

// upgradeEnd is a point in time, not a duration: give TEST_TIME + 99 for an upgrade with 99
// seconds left. The default 0 stands for no upgrade.
inline Value hqOf(int level, double upgradeEnd = 0) {
    return Value::object({{"type", 1}, {"level", level}, {"upgradeFinishTime", upgradeEnd}});
}
// Counts backwards from TEST_TIME: mineSince(598) was last collected at 999'402.
inline Value mineSince(double seconds, int level = 1) {
    return Value::object({{"type", 2}, {"level", level}, {"upgradeFinishTime", 0}, {"lastCollectTime", TEST_TIME - seconds}});
}
// secondsLeft covers the whole queue, not one item. With 900 seconds an item, factoryWith(1, 900)
// has just begun and factoryWith(3, 0) has finished all three. An empty queue has item type 0,
// whatever itemType says.
inline Value factoryWith(int items, double secondsLeft, int level = 1, int itemType = 1) {
    return Value::object({{"type", 3},
                          {"level", level},
                          {"upgradeFinishTime", 0},
                          {"itemsInQueue", items},
                          {"queueFinishTime", TEST_TIME + secondsLeft},
                          {"itemTypeInQueue", items ? itemType : 0}});
}
/// The base of a player who has one, with a headquarters at place 0.
inline KrBaseBuildingManager& useBase(std::initializer_list<std::pair<std::string_view, Value>> structures, int hqLevel = 1) {
    KrDataManager& data = *KrDataManager::gi();
    data.generalSettings.set("enableBaseBuilding", 1);
    data.setCurrentTime(TEST_TIME);
    // The headquarters goes in first, so a structure given for place "0" replaces it and hqLevel
    // then has no effect.
    Value state = Value::object({{"0", hqOf(hqLevel)}});
    for (const auto& [position, structure] : structures) state.set(position, structure);
    data.baseBuildingManager->parseRules(testRules());
    data.baseBuildingManager->updateState(state);
    return *data.baseBuildingManager;
}
