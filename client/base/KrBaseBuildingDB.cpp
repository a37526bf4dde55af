/*
 * Keeps the server's rules of the base and answers questions about cost, time and yield.
 * initializeFromData() fills the tables; until then lookups find nothing and give 0 or empty. Two
 * ways of reading a level meet here: upgrades go through levelEntry() with the level they start
 * from, yields and items through reached() with the level already gained.
 */
#include "client/base/KrBaseBuildingDB.h"

#include "client/arena/skills/KrPlayerSkillsManager.h"
#include "client/common/ServerLists.h"
#include "client/game/KrDataManager.h"

#include <algorithm>
#include <cmath>

void KrBaseBuildingDB::initializeFromData(const Value& rules) {
    // The tables are emptied first, so that rules sent again replace the old ones and don't add to
    // them.
    baseDefinition.clear();
    for (const auto& [type, definition] : numberedValues(rules["base_definition"]))
        baseDefinition[type] = integers<uint32_t>(definition["levelsUnlocked"]);
    structureConfigs.clear();
    for (const auto& [type, levels] : numberedValues(rules["structures"]))
        structureConfigs[type].assign(levels.items().begin(), levels.items().end());
    skippingCostEntries.clear();
    for (const Value& period : rules["skipping_queues_config"].items())
        skippingCostEntries.push_back({period["periodSeconds"].toUint(), period["skipCostTokens"].toUint()});
    // Without this entry the former value stays, which is 0 at the start.
    if (rules.has("skipping_upgrade_queue_grace_seconds"))
        skippingUpgradeQueueGraceSeconds = rules["skipping_upgrade_queue_grace_seconds"].toInt();
}

const std::vector<uint32_t>& KrBaseBuildingDB::getNumberOfStuctureInstancesLevels(uint32_t type) const {
    // Static, because a reference is returned and has to outlive the call.
    static const std::vector<uint32_t> none;
    const auto found = baseDefinition.find(type);
    return found != baseDefinition.end() ? found->second : none;
}

uint32_t KrBaseBuildingDB::getStructureMaxLevel(uint32_t type) const {
    const auto found = structureConfigs.find(type);
    return found != structureConfigs.end() ? uint32_t(found->second.size()) : 0;
}

const Value& KrBaseBuildingDB::levelEntry(uint32_t type, uint32_t position) const {
    // With 5 levels, positions 0 to 4 exist. An upgrade from level 5, or an unknown type, gets the
    // absent value, whose cost reads as 0.
    return position < getStructureMaxLevel(type) ? structureConfigs.at(type)[position] : Value::absent();
}

uint32_t KrBaseBuildingDB::getGoldRequiredToUpgradeStructure(uint32_t type, uint32_t level) const {
    return levelEntry(type, level)["upgradeCost"].toUint();
}

uint32_t KrBaseBuildingDB::getSecondsRequiredToUpgradeStructure(uint32_t type, uint32_t level) const {
    const double seconds = levelEntry(type, level)["upgradeSeconds"].toReal(0);
    const KrDataManager& data = *KrDataManager::gi();
    const int32_t skill = data.playerSkillsManager->getSkillIDByType(KrPlayerSkillData::TYPE_BASE_UPGRADES_TIME);
    // A negative ID means there is no such skill, and so no bonus. The bonus is in percent: 600
    // seconds with a bonus of 15 become 600 * 85 / 100 = 510.
    const double bonus = skill < 0 ? 0 : data.playerSkillsManager->getSkillCurrentLevelBonus(data.player1PlayerID, skill);
    return toUint32(seconds * (100 - bonus) / 100);
}

uint32_t KrBaseBuildingDB::getGoldMineMiningRate(uint32_t level) const {
    return reached(STRUCTURE_TYPE_GOLD_MINE, level)["miningRate"].toUint();
}
uint32_t KrBaseBuildingDB::getGoldMineCapacity(uint32_t level) const {
    return reached(STRUCTURE_TYPE_GOLD_MINE, level)["capacity"].toUint();
}

uint32_t KrBaseBuildingDB::getItemFactoryProductionPrice(uint32_t itemType) const {
    return reached(STRUCTURE_TYPE_ITEM_FACTORY, itemType)["productionPrice"].toUint();
}
uint32_t KrBaseBuildingDB::getItemFactoryProductionTimeSeconds(uint32_t itemType) const {
    return reached(STRUCTURE_TYPE_ITEM_FACTORY, itemType)["productionSeconds"].toUint();
}
std::string KrBaseBuildingDB::getItemFactoryLevelTitle(uint32_t itemType) const {
    return reached(STRUCTURE_TYPE_ITEM_FACTORY, itemType)["title"].toText();
}
std::string KrBaseBuildingDB::getItemFactoryLevelDescription(uint32_t itemType) const {
    return reached(STRUCTURE_TYPE_ITEM_FACTORY, itemType)["description"].toText();
}
int32_t KrBaseBuildingDB::getItemFactoryLevelVisualID(uint32_t itemType) const {
    return reached(STRUCTURE_TYPE_ITEM_FACTORY, itemType)["visualID"].toInt();
}

/// Whole periods are counted from the longest down, and what is left at the end counts as one of the shortest. No rest costs more than one
/// period of the next longer kind.
uint32_t KrBaseBuildingDB::getTokensCostToSkipQueue(uint32_t seconds, bool isUpgrade) const {
    // Strictly less: with a grace of 300 seconds, 299 are free and 300 are paid for.
    if (isUpgrade && std::cmp_less(seconds, skippingUpgradeQueueGraceSeconds)) return 0;
    uint64_t total = 0;
    for (size_t i = skippingCostEntries.size(); i-- > 0;) {
        const Period& period = skippingCostEntries[i];
        uint32_t count = period.seconds == 0 ? 0 : seconds / period.seconds;
        // Only the shortest period is rounded up: 100 seconds in periods of 60 count as 2.
        if (i == 0 && period.seconds > 0 && seconds % period.seconds > 0) ++count;
        const uint64_t price = uint64_t(count) * period.tokens;
        // With 60 seconds for 1 token and 3600 for 20, a wait of 3000 would cost 50 by the minute,
        // so it costs 20. One of 3700 costs 20 + 2 = 22. The longer period covers the whole rest,
        // hence the break.
        if (i + 1 < skippingCostEntries.size() && price > skippingCostEntries[i + 1].tokens) {
            total += skippingCostEntries[i + 1].tokens;
            break;
        }
        total += price;
        // After rounding up, the counted time can exceed what is left; the minimum keeps the
        // unsigned subtraction from wrapping.
        seconds -= std::min(seconds, count * period.seconds);
    }
    return uint32_t(std::min<uint64_t>(total, UINT32_MAX));
}
