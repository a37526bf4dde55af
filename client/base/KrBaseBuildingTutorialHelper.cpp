/*
 * Builds the made-up rules, base states and reward that the tutorial's lesson at the base runs on.
 * The rules come from a fixed table of factory levels, and the states share one builder that
 * differs only in what it puts at the third place. Finish times are counted from the manager's
 * clock when a getter is called, so a state is meant to be used at once and not kept. Nothing is
 * stored here: each call makes a new value.
 */
#include "client/base/KrBaseBuildingTutorialHelper.h"

#include "client/base/KrBaseBuildingManager.h"
#include "client/campaign/KrCampaignMechsHelper.h"
#include "client/game/KrDataManager.h"
#include "client/items/KrPlayerItemData.h"
#include "client/rewards/KrRewardData.h"

namespace {
/// A level of the item factory, and the kind of items that it opens.
struct FactoryLevel {
    // The prices and times are plain numbers in seconds and gold, copied unchanged into the rules
    // by factoryLevels().
    uint32_t upgradeCost, upgradeSeconds, productionPrice, productionSeconds;
    const char* name; // of its texts
};
// The order matters: a row's place is its level, so the first row is level 1 and the twentieth
// level 20. A row put in the middle would shift the level and the picture of all that follow.
constexpr FactoryLevel FACTORY_LEVELS[]{
    {500, 5, 2500, 900, "common"},
    {800, 30, 5000, 1800, "commonRare"},
    {3100, 200, 4000, 300, "quick"},
    {7800, 900, 1500, 7200, "lowCost"},
    {14000, 2400, 3000, 1200, "commonTorsosLegs"},
    {21700, 6000, 3500, 1200, "commonWeapons"},
    {31000, 12000, 4000, 1200, "commonSpecials"},
    {38000, 21600, 10000, 120, "superQuick"},
    {52000, 28800, 20000, 2400, "rare"},
    {72000, 40320, 50000, 14400, "rareEpic"},
    {98000, 51840, 12000, 10800, "rareTorsosLegs"},
    {130000, 69120, 13000, 10800, "rareWeapons"},
    {167000, 86400, 14000, 10800, "rareSpecials"},
    {211000, 100800, 1000, 5400, "superCheap"},
    {261000, 115200, 10000, 900, "powerKits"},
    {317000, 129600, 200000, 172800, "epic"},
    {379000, 144000, 200000, 216000, "epicTorsosLegs"},
    {446000, 158400, 200000, 216000, "epicWeapons"},
    {520000, 172800, 200000, 216000, "epicSpecials"},
    {600000, 201600, 300000, 259200, "epicLegend"},
};

// Both come from the first row, 900 seconds for an item and 5 for the building, so that the states
// below agree with the rules if the table is changed.
constexpr uint32_t ITEM_SECONDS = FACTORY_LEVELS[0].productionSeconds, BUILD_SECONDS = FACTORY_LEVELS[0].upgradeSeconds;

// Turns the table into the list that stands under structure "3" in the rules. The text keys are
// put together from the name: "quick" gives "itemFactory_quickTitle" and
// "itemFactory_quickDescription", and both must exist among the texts.
Value factoryLevels() {
    Value levels = Value::list();
    for (const FactoryLevel& level : FACTORY_LEVELS) {
        const std::string text = std::string("itemFactory_") + level.name;
        // The size is read before the new entry is added, so the first level gets visualID 1 and
        // the last one 20.
        levels.add(Value::object({{"upgradeCost", level.upgradeCost},
                                  {"upgradeSeconds", level.upgradeSeconds},
                                  {"productionPrice", level.productionPrice},
                                  {"productionSeconds", level.productionSeconds},
                                  {"visualID", uint32_t(levels.size() + 1)},
                                  {"title", text + "Title"},
                                  {"description", text + "Description"}}));
    }
    return levels;
}

// The manager must exist before a state is asked for. The result is a double, so taking unsigned
// seconds from it below cannot wrap around.
double now() { return KrDataManager::gi()->baseBuildingManager->now(); }

/// Headquarters and a mine, and at the third place what the player has built.
Value stateWith(const Value& factory = {}) {
    // The keys are places counted from 0. The mine's last collection is set to the present, so its
    // time starts with this state.
    Value state =
        Value::object({{"0", Value::object({{"type", KrBaseBuildingDB::STRUCTURE_TYPE_HQ}, {"level", 1}, {"upgradeFinishTime", 0}})},
                       {"1", Value::object({{"type", KrBaseBuildingDB::STRUCTURE_TYPE_GOLD_MINE},
                                            {"level", 1},
                                            {"upgradeFinishTime", 0},
                                            {"lastCollectTime", now()}})}});
    // Without a factory the key "2" is left out altogether, rather than set to an empty value.
    if (!factory.isNothing()) state.set("2", factory);
    return state;
}

// Takes points in time, not durations; 0 stands for no queue.
Value factory(double upgradeFinishTime, double queueFinishTime, int32_t items) {
    // The type in the queue follows from the finish time and not from the number of items. A queue
    // that ended in the past with 0 items therefore still names type 1, while a factory that has
    // never produced names 0.
    return Value::object({{"type", KrBaseBuildingDB::STRUCTURE_TYPE_ITEM_FACTORY},
                          {"level", 1},
                          {"upgradeFinishTime", upgradeFinishTime},
                          {"queueFinishTime", queueFinishTime},
                          {"itemsInQueue", items},
                          {"itemTypeInQueue", queueFinishTime > 0 ? 1 : 0}});
}
}

/// Whatever takes time can be skipped for nothing.
Value KrBaseBuildingTutorialHelper::getTutorialBaseBuildingDBData() {
    const auto allowedAt = [](std::initializer_list<Value> levels) { return Value::object({{"levelsUnlocked", Value::list(levels)}}); };
    // The keys "1" to "3" are the same in both tables, so a structure added to one needs its entry
    // in the other.
    return Value::object(
        {{"base_definition", Value::object({{"1", allowedAt({1})}, {"2", allowedAt({1, 2})}, {"3", allowedAt({1})}})},
         {"skipping_queues_config", Value::list({Value::object({{"periodSeconds", 60}, {"skipCostTokens", 0}})})},
         {"structures",
          Value::object(
              {{"1", Value::list({Value::object({{"upgradeCost", 0}, {"upgradeSeconds", 0}})})},
               {"2", Value::list({Value::object({{"upgradeCost", 250}, {"upgradeSeconds", 0}, {"miningRate", 300}, {"capacity", 1000}})})},
               {"3", factoryLevels()}})}});
}

Value KrBaseBuildingTutorialHelper::getTutorialBaseBuildingInitialStateData() { return stateWith(); }
Value KrBaseBuildingTutorialHelper::getTutorialBaseBuildingStateDataAfterBuildingItemFactory() {
    // The factory is still being built here, with 5 seconds to go and an empty queue.
    return stateWith(factory(now() + BUILD_SECONDS, 0, 0));
}
Value KrBaseBuildingTutorialHelper::getTutorialBaseBuildingStateDataAfterProducingFirstItem() {
    // The upgrade now ended 5 seconds ago, so the factory counts as built, and its one item needs
    // the full 900 seconds.
    return stateWith(factory(now() - BUILD_SECONDS, now() + ITEM_SECONDS, 1));
}
Value KrBaseBuildingTutorialHelper::getTutorialBaseBuildingStateDataAfterProducingSecondItem() {
    // Two items made one after the other share one finish time, 2 * 900 = 1800 seconds from now.
    return stateWith(factory(now() - BUILD_SECONDS, now() + 2 * ITEM_SECONDS, 2));
}
Value KrBaseBuildingTutorialHelper::getTutorialBaseBuildingStateDataAfterSkippingProductionQueue() {
    // The queue's end lies in the past, as after a skip, and no items are left in it.
    return stateWith(factory(now() - BUILD_SECONDS, now() - BUILD_SECONDS, 0));
}

/// What the tutorial's next step is about.
Ref<KrRewardData> KrBaseBuildingTutorialHelper::getRewardDataAfterSkippingProductionQueue() {
    // The player's own number for an item is made from the item's: an item 25 would get 10025. Two
    // different items therefore never share a number within this reward.
    constexpr int32_t FIRST_PLAYER_ITEM_ID = 10'000;
    Value items = Value::list();
    for (const int32_t itemID :
         {KrCampaignMechsHelper::getTutorial_hanger4_topWeapon(), KrCampaignMechsHelper::getTutorial_hanger4_module()})
        items.add(Value::object({{"itemID", itemID}, {"playerItemID", FIRST_PLAYER_ITEM_ID + itemID}}));
    const auto reward = make<KrRewardData>();
    reward->parseItems(items);
    return reward;
}
