/*
 * Answers questions about the base by combining the rules in db, the stored state and the current
 * time, without caching results. Times are kept as finish or last-collect moments, and
 * secondsUntil turns them into seconds left, with 0 for the past. The mine and factory methods
 * build on one another: amounts ready come from elapsed time, and the upgrade check and next event
 * come from those amounts. Crafting prices and times pass through the player's skill bonus first.
 * An empty position yields 0 or null, or counts as being at its maximum level.
 */
#include "client/base/BaseFigures.h"

#include "client/arena/skills/KrPlayerSkillsManager.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/texts/KrLanguageManager.h"

#include <algorithm>
#include <cmath>

namespace {
using Rules = KrBaseBuildingDB;
constexpr double SECONDS_OF_AN_HOUR = 3600;

/// Lowered by the player's skill, if there is such a skill, and never in the player's favour by a fraction.
uint32_t withSkill(uint32_t value, std::string_view skillType) {
    const KrDataManager& data = *KrDataManager::gi();
    const int32_t skill = data.playerSkillsManager->getSkillIDByType(skillType);
    const double bonus = skill < 0 ? 0 : data.playerSkillsManager->getSkillCurrentLevelBonus(data.myPlayerID(), skill);
    // Rounds up: 25 with a bonus of 10 gives 22.5 and so 23. A negative skill id means no such
    // skill, and the value stays as it is.
    return toUint32(std::ceil(value * (100 - bonus) / 100));
}
}

uint32_t BaseFigures::now() const { return toUint32(KrDataManager::gi()->currentTime()); }

// The difference is capped before the cast, because a double too large for 32 bits can't be
// converted. A time already past gives 0, not a negative number.
uint32_t BaseFigures::secondsUntil(double time) const { return time > now() ? uint32_t(std::min(time - now(), double(UINT32_MAX))) : 0; }

// Null for an empty position and for a structure of another type, which lets the mine methods
// answer 0 for both.
const KrBaseBuildingStructureState* BaseFigures::structureOf(uint32_t type, uint32_t position) const {
    const auto* structure = state.getStructureState(position);
    return structure && structure->type == type ? structure : nullptr;
}

// The stored level, which counts a level still being built; getStructureLevel gives the finished
// one.
uint32_t BaseFigures::hqLevel() const {
    const auto* headquarters = state.getStructureState(Rules::HQ_STRUCTURE_POSITION);
    return headquarters ? headquarters->level : 0;
}

// Building and upgrading.

uint32_t BaseFigures::getStructureLevel(uint32_t position) const {
    const auto* structure = state.getStructureState(position);
    if (!structure || structure->level == 0) return 0;
    // The stored level is raised as soon as an upgrade starts. While level 3 is being built this
    // gives 2, and a new structure at level 1 gives 0. Level 0 was returned above, so the
    // subtraction can't wrap.
    return structure->level - (isStructureUpgrading(position) ? 1 : 0);
}

uint32_t BaseFigures::getSecondsLeftToUpgradeStructure(uint32_t position) const {
    const auto* structure = state.getStructureState(position);
    return structure ? secondsUntil(structure->upgradeFinishTime) : 0;
}

bool BaseFigures::isAnyStructureUpgrading() const {
    return std::ranges::any_of(state.structures(), [this](const auto& place) { return isStructureUpgrading(place.first); });
}

// The order of the checks decides which reason is reported when several apply: a structure at its
// maximum says so even while another is being upgraded.
BaseFigures::StructureUpgradeState BaseFigures::getStructureUpgradeState(uint32_t position) const {
    const auto* structure = state.getStructureState(position);
    if (!structure || structure->level >= db.getStructureMaxLevel(structure->type)) return STRUCTURE_UPGRADE_STATE_MAX_LEVEL;
    if (isAnyStructureUpgrading()) return STRUCTURE_UPGRADE_STATE_OTHER_UPGRADE_IN_PROGRESS;
    // Other structures must be below the headquarters' level, so one at level 3 needs headquarters
    // of level 4. The headquarters are exempt, or they would block themselves.
    if (structure->type != Rules::STRUCTURE_TYPE_HQ && structure->level >= hqLevel()) return STRUCTURE_UPGRADE_STATE_HQ_LEVEL_TOO_LOW;
    const uint32_t price = db.getGoldRequiredToUpgradeStructure(structure->type, structure->level);
    // Price is unsigned and gold signed; the plain operator would turn a negative balance into a
    // huge one.
    if (std::cmp_greater(price, KrDataManager::gi()->myProfile()->gold)) return STRUCTURE_UPGRADE_STATE_NOT_ENOUGH_GOLD;
    // Gold below the minimum percent doesn't hold up an upgrade, but a single finished item does.
    if (getGoldPercentReadyToBeCollected(position) >= MIN_MINED_GOLD_PERCENT_FOR_COLLECTION ||
        getNumberOfItemsReadyToBeCollected(position) > 0)
        return STRUCTURE_UPGRADE_STATE_MUST_COLLECT_FIRST;
    return getNumberOfItemsStillInQueue(position) > 0 ? STRUCTURE_UPGRADE_STATE_CRAFT_IN_PROGRESS : STRUCTURE_UPGRADE_STATE_CAN_UPGRADE;
}

// Gold mines.

uint32_t BaseFigures::getGoldReadyToBeCollected(uint32_t position) const {
    const auto* mine = structureOf(Rules::STRUCTURE_TYPE_GOLD_MINE, position);
    // A collect time ahead of the clock would make the elapsed time negative.
    if (!mine || now() < mine->goldMineLastCollectTime) return 0;
    const double elapsed = now() - mine->goldMineLastCollectTime;
    // The rate is per hour and part coins don't count: 100 an hour for 90 seconds is 2.5, so 2.
    // The result stops at the mine's capacity.
    const double gold = std::floor(db.getGoldMineMiningRate(mine->level) * elapsed / SECONDS_OF_AN_HOUR);
    return uint32_t(std::min(gold, double(db.getGoldMineCapacity(mine->level))));
}

uint32_t BaseFigures::getGoldPercentReadyToBeCollected(uint32_t position) const {
    const auto* mine = structureOf(Rules::STRUCTURE_TYPE_GOLD_MINE, position);
    const uint32_t capacity = mine ? db.getGoldMineCapacity(mine->level) : 0;
    // Multiplied in 64 bits, as more than 42,949,672 gold times 100 would overflow 32. A capacity
    // of 0 gives 0 instead of a division by zero.
    return capacity == 0 ? 0 : uint32_t(uint64_t(getGoldReadyToBeCollected(position)) * 100 / capacity);
}

/// The first second at which that percent shows: gold and percent are whole, so it may be later than the bare share of the time.
uint32_t BaseFigures::getSecondsLeftToFillGoldMine(uint32_t position, uint32_t percent) const {
    const auto* mine = structureOf(Rules::STRUCTURE_TYPE_GOLD_MINE, position);
    const double rate = mine ? db.getGoldMineMiningRate(mine->level) : 0;
    // A rate of 0 also stands for a missing mine, so this check guards both the pointer and the
    // division below.
    if (rate == 0 || now() < mine->goldMineLastCollectTime) return 0;
    // With capacity 250 and 5 percent, 12.5 is rounded up to 13 gold; at 100 an hour that takes
    // 468 seconds. At the bare 450 seconds there would be 12 gold, which shows as 4 percent.
    const double gold = std::ceil(double(db.getGoldMineCapacity(mine->level)) * percent / 100);
    return secondsUntil(mine->goldMineLastCollectTime + std::ceil(gold * SECONDS_OF_AN_HOUR / rate));
}

// Item factories.

uint32_t BaseFigures::getItemFactoryProductionPriceForPlayer(uint32_t itemType) const {
    return withSkill(db.getItemFactoryProductionPrice(itemType), KrPlayerSkillData::TYPE_BASE_CRAFTING_COST);
}
uint32_t BaseFigures::getItemFactoryProductionTimeSecondsForPlayer(uint32_t itemType) const {
    return withSkill(db.getItemFactoryProductionTimeSeconds(itemType), KrPlayerSkillData::TYPE_BASE_CRAFTING_TIME);
}

uint32_t BaseFigures::getSecondsLeftToFinishProducingItems(uint32_t position, uint32_t nth) const {
    const auto* factory = state.getStructureState(position);
    if (!factory) return 0;
    const double end = factory->itemFactoryQueueFinishTime;
    const uint32_t items = factory->itemFactoryItemsInQueue;
    if (nth == 0 || nth >= items) return secondsUntil(end);
    // Counts back from the end of the queue. With 5 items of 60 seconds, the second is ready 3 ×
    // 60 = 180 seconds before the end. The check above keeps items - nth from wrapping.
    return secondsUntil(end - double(items - nth) * getItemFactoryProductionTimeSecondsForPlayer(factory->itemFactoryItemTypeInQueue));
}

uint32_t BaseFigures::getNumberOfItemsReadyToBeCollected(uint32_t position) const {
    const auto* factory = state.getStructureState(position);
    const uint32_t secondsPerItem = factory ? getItemFactoryProductionTimeSecondsForPlayer(factory->itemFactoryItemTypeInQueue) : 0;
    if (secondsPerItem == 0) return 0;
    // Work done is the whole queue's time less what is left: 5 × 60 - 130 = 170 seconds, so 2
    // items are ready. If more time is left than the queue accounts for, the result is held at 0.
    const double worked = double(factory->itemFactoryItemsInQueue) * secondsPerItem - getSecondsLeftToFinishProducingItems(position);
    return uint32_t(std::max(worked, 0.0) / secondsPerItem);
}

uint32_t BaseFigures::getNumberOfItemsStillInQueue(uint32_t position) const {
    const auto* factory = state.getStructureState(position);
    // The number ready can't exceed the queue, so this doesn't wrap; with 2 of 5 ready it is 3.
    return factory ? factory->itemFactoryItemsInQueue - getNumberOfItemsReadyToBeCollected(position) : 0;
}

uint32_t BaseFigures::getSecondsLeftToItemFactoryNextItemReadyTime(uint32_t position) const {
    if (getNumberOfItemsStillInQueue(position) == 0) return 0;
    // With 2 of 5 ready it asks for the third. The added 1 matters, as an nth of 0 would mean the
    // whole queue.
    return getSecondsLeftToFinishProducingItems(position, getNumberOfItemsReadyToBeCollected(position) + 1);
}

// Both.

uint32_t BaseFigures::getCostTokensToSkipStructure(uint32_t position) const {
    // A running upgrade is priced before the crafting queue, and the flag tells the rules which of
    // the two it is.
    if (const uint32_t seconds = getSecondsLeftToUpgradeStructure(position); seconds > 0) return db.getTokensCostToSkipQueue(seconds, true);
    return db.getTokensCostToSkipQueue(getSecondsLeftToFinishProducingItems(position), false);
}

uint32_t BaseFigures::getNextEventTime() const {
    uint32_t next = 0;
    const auto consider = [&next](uint32_t seconds) {
        // Zero means that nothing is pending and is skipped, so 40, 0 and 25 give 25.
        if (seconds > 0 && (next == 0 || seconds < next)) next = seconds;
    };
    for (const auto& [position, structure] : state.structures()) {
        // A mine has two moments worth waiting for: reaching the minimum for collection and, after
        // that, being full. A full mine gives 0 and drops out.
        const bool isNearlyEmpty = getGoldPercentReadyToBeCollected(position) < MIN_MINED_GOLD_PERCENT_FOR_COLLECTION;
        consider(getSecondsLeftToUpgradeStructure(position));
        consider(getSecondsLeftToFillGoldMine(position, isNearlyEmpty ? MIN_MINED_GOLD_PERCENT_FOR_COLLECTION : 100));
        consider(getSecondsLeftToItemFactoryNextItemReadyTime(position));
    }
    return next == 0 ? 0 : now() + next;
}

// What can be built.

uint32_t BaseFigures::getNumberOfBuiltInstancesForStructure(uint32_t type) const {
    return uint32_t(std::ranges::count_if(state.structures(), [type](const auto& place) { return place.second.type == type; }));
}

int32_t BaseFigures::getHQLevelRequiredToBuildNextInstanceOfStructure(uint32_t type) const {
    const auto& levels = db.getNumberOfStuctureInstancesLevels(type);
    const uint32_t built = getNumberOfBuiltInstancesForStructure(type);
    // The list holds the headquarters level needed for the first instance, the second and so on.
    // With {1, 3, 5} and one built, the next needs level 3; with three built the answer is -1.
    return built < levels.size() ? int32_t(levels[built]) : -1;
}

bool BaseFigures::canBuildInstanceOfStructure(uint32_t type) const {
    const int32_t required = getHQLevelRequiredToBuildNextInstanceOfStructure(type);
    // The -1 is ruled out first, since it would otherwise pass as a level that is easily reached.
    return required >= 0 && std::cmp_greater_equal(hqLevel(), required);
}

std::vector<uint32_t> BaseFigures::getStructureTypesThatCanBeBuilt() const {
    std::vector<uint32_t> types;
    std::ranges::copy_if(Rules::ALL_STRUCTURE_TYPES, std::back_inserter(types),
                         [this](uint32_t type) { return canBuildInstanceOfStructure(type); });
    return types;
}

uint32_t BaseFigures::getHQLevelToUnlockNextStructure() const {
    const uint32_t reached = getStructureLevel(Rules::HQ_STRUCTURE_POSITION);
    uint32_t next = ALL_UNLOCKED;
    for (const uint32_t type : {Rules::STRUCTURE_TYPE_GOLD_MINE, Rules::STRUCTURE_TYPE_ITEM_FACTORY})
        for (const uint32_t level : db.getNumberOfStuctureInstancesLevels(type))
            if (level > reached) next = std::min(next, level);
    return next;
}

uint32_t BaseFigures::getNumberOfStructuresAvailableAtHQLevel(uint32_t hqLevel, uint32_t type) const {
    uint32_t available = 0;
    // With the same lists, level 3 allows two mines and one factory, so type 0 gives 3. A type
    // that is neither 0 nor one of these two gives 0.
    for (const uint32_t counted : {Rules::STRUCTURE_TYPE_GOLD_MINE, Rules::STRUCTURE_TYPE_ITEM_FACTORY})
        if (type == 0 || type == counted)
            available += uint32_t(std::ranges::count_if(db.getNumberOfStuctureInstancesLevels(counted),
                                                        [hqLevel](uint32_t level) { return level <= hqLevel; }));
    return available;
}

std::string BaseFigures::getStructureName(uint32_t type) {
    constexpr const char* NAMES[]{"structureHeadquarters", "structureGoldMine", "structureItemFactory"};
    // Types count from 1 and NAMES must keep their order; a number outside it gives an empty name.
    if (type == 0 || type > std::size(NAMES)) return "";
    return KrLanguageManager::gi()->getText(std::string("baseBuilding_") + NAMES[type - 1]);
}
