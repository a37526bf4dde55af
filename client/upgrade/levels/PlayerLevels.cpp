/*
 * Keeps the experience at which levels begin and the levels at which slots and mechs unlock, and
 * answers questions about both. An accepted unlock table is also expanded into _slotsByLevel, with
 * a count for each slot type at each level; a table that lacks required rows leaves the last one
 * in force. New player data then adjust these same tables for what the player has equipped. A
 * table that arrives later replaces such adjustments, and the next newPlayerData makes them anew.
 */
#include "client/upgrade/levels/PlayerLevels.h"

#include "client/common/ServerLists.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/KrPlayerItemData.h"
#include "client/mech/KrUnlockedMechSlotsResolver.h"
#include "client/mech/MechSettings.h"
#include "client/upgrade/levels/EquipmentUnlocks.h"
#include "client/utils/OvLogger.h"

namespace {
constexpr size_t FEWEST_LEVELS = 4;    // prices grow from level 3 to the last one
constexpr uint32_t NEVER_REACHED = 99; // slots of this level or above stay closed
constexpr std::string_view COUNTED_SLOT_TYPES[]{"sideWeapon", "topWeapon", "drone",  "shield", "teleport",
                                                "charge",     "harpoon",   "module", "kit"};

std::string mechKey(uint32_t mechID) { return "mech" + std::to_string(mechID); }
bool isMechRow(const PlayerLevels::EquipmentUnlock& row) { return row.name == "mech1" || row.name == "mech2" || row.name == "mech3"; }
}

void PlayerLevels::newPlayerData() {
    if (!dataM->hasPlayerProfile()) return; // the login was given up meanwhile
    for (const auto& [playerItemID, item] : dataM->playersInventory[KrDataManager::ONLINE_PLAYER_ID]) {
        // equipped holds the number of the mech that carries the item, and 0 means none.
        if (item->equipped == 0) continue;
        makeSurePlayerCanEquipThisItem(item->equipmentType, item->equipmentID);
        makeSurePlayerCanEquipThisMech(item->equipped);
    }
}

void PlayerLevels::createBuiltInLevels() {
    // Level 2 begins at 100, level 3 at 200 and level 4 at 500, which makes LEVEL_MAX 4.
    updateLevelUpDB(Value::list({0, 100, 200, 500}));
    EquipmentUnlocks unlocks;
    for (const auto& [key, name, total, level] : equipmentUnlocks) unlocks.emplace(key, EquipmentUnlock{std::string(name), total, level});
    createEquipmentUnlockedDB(std::move(unlocks));
}

// Experience.

void PlayerLevels::updateLevelUpDB(const Value& experienceByLevel) {
    const auto experience = numberedValues(experienceByLevel);
    if (experience.size() < FEWEST_LEVELS) {
        OvLogger::log("The table of levels is too short: the last one stays", experience.size());
        return;
    }
    // The leading 0 fills index 0, so that an index is a level: {0, 100, 200, 500} is stored as
    // {0, 0, 100, 200, 500}.
    levelUpDB = {0};
    for (const auto& [level, value] : experience) levelUpDB.add(value.toInt());
    LEVEL_MAX = uint32_t(experience.size());
}

uint32_t PlayerLevels::getLevelForXp(int32_t xp, uint32_t fromLevel) const {
    // Finds the first level that begins above xp and answers the one before it. In the built-in
    // table 150 stops at level 3 and gives 2, exactly 100 gives 2 as well, and 600 gives
    // LEVEL_MAX.
    for (uint32_t level = std::max(fromLevel, 1u); level <= LEVEL_MAX && level < levelUpDB.size(); ++level)
        if (levelUpDB[level] > xp) return level - 1;
    return LEVEL_MAX;
}

int32_t PlayerLevels::getXpForLevel(uint32_t level) const { return levelUpDB[std::min(level, LEVEL_MAX)]; }

// Slots and mechs.

void PlayerLevels::createEquipmentUnlockedDB(const Value& table) {
    EquipmentUnlocks unlocks;
    for (const auto& [key, row] : table.fields())
        unlocks.insert_or_assign(std::string(key), EquipmentUnlock{row["name"].toText(), row["total"].toUint(), row["level"].toUint()});
    createEquipmentUnlockedDB(std::move(unlocks));
}

void PlayerLevels::createEquipmentUnlockedDB(EquipmentUnlocks unlocks) {
    uint32_t lastLevel = 0;
    // Mech rows and slots that stay closed don't count here, or a row of level 99 would stretch
    // the expanded table to 99 levels.
    for (const auto& [key, row] : unlocks)
        if (!isMechRow(row) && row.level < NEVER_REACHED) lastLevel = std::max(lastLevel, row.level);
    const auto secondMech = unlocks.find("mech2");
    if (lastLevel == 0 || secondMech == unlocks.end()) {
        OvLogger::log("The table of equipment unlocks lacks slots or the second mech: the last one stays");
        return;
    }
    SECOND_MECH_UNLOCK_LEVEL = secondMech->second.level;
    equipmentUnlockDB = std::move(unlocks);

    _slotsByLevel.clear();
    for (uint32_t level = 1; level <= lastLevel; ++level) {
        auto& slots = _slotsByLevel.at(level);
        for (const std::string_view type : COUNTED_SLOT_TYPES) slots.emplace(type, 0);
        // Totals are not summed; the highest one reached counts. With a total of 1 from level 2
        // and 2 from level 5, levels 2 to 4 have one slot and level 5 has two.
        for (const auto& [key, row] : equipmentUnlockDB)
            if (const auto count = slots.find(row.name); count != slots.end() && row.level <= level)
                count->second = std::max(count->second, row.total);
    }
}

uint32_t PlayerLevels::getEquipmentUnlockByLevel(uint32_t level, std::string_view slotType) const {
    const bool isKnown = level > 0 && level < _slotsByLevel.size();
    // Nothing more opens after the last expanded level, so its counts serve for higher ones too.
    const auto& slots = isKnown ? _slotsByLevel[level] : _slotsByLevel[int64_t(_slotsByLevel.size()) - 1];
    const auto count = slots.find(slotType);
    return count != slots.end() ? count->second : 0;
}

std::vector<std::string> PlayerLevels::getEquipmentUnlockedListAtLevel(uint32_t level) const {
    std::vector<std::string> names;
    // Only rows of exactly this level, in the order of their keys. It answers names, not keys.
    for (const auto& [key, row] : equipmentUnlockDB)
        if (row.level == level) names.push_back(row.name);
    return names;
}

uint32_t PlayerLevels::getNumberOfMechsUnlocked() const {
    // The first mech counts without a row; a later one without a row doesn't count.
    uint32_t count = 1;
    for (uint32_t mechID = 2; mechID <= dataM->mechSettings->inventoryMaxMechs; ++mechID) {
        const auto row = equipmentUnlockDB.find(mechKey(mechID));
        if (row != equipmentUnlockDB.end() && row->second.level <= playerLevel()) ++count;
    }
    return count;
}

void PlayerLevels::makeSurePlayerCanEquipThisItem(std::string_view slotType, uint32_t equipmentID) {
    if (KrUnlockedMechSlotsResolver::areMechSlotsUnlockedByCampaign()) return;
    const uint32_t level = playerLevel();
    const uint32_t slots = getEquipmentUnlockByLevel(level, slotType);
    // With 2 slots, numbers 1 and 2 pass and 3 goes on to be unlocked. Number 0 passes as soon as
    // the type has any slot.
    if (equipmentID <= slots && (equipmentID > 0 || slots > 0)) return;
    if (const auto row = equipmentUnlockDB.find(slotType); row != equipmentUnlockDB.end())
        row->second.level = std::min(row->second.level, level);
    else if (level > 0 && level < _slotsByLevel.size())
        _slotsByLevel.at(level).insert_or_assign(std::string(slotType), equipmentID);
}

void PlayerLevels::makeSurePlayerCanEquipThisMech(uint32_t mechID) {
    if (KrUnlockedMechSlotsResolver::areMechSlotsUnlockedByCampaign()) return;
    const auto row = equipmentUnlockDB.find(mechKey(mechID));
    if (row == equipmentUnlockDB.end()) return;
    // min can only bring an unlock forward: for a player of level 12, a row of level 20 becomes
    // 12, while one of level 8 stays.
    row->second.level = std::min(row->second.level, playerLevel());
    SECOND_MECH_UNLOCK_LEVEL = std::min(SECOND_MECH_UNLOCK_LEVEL, playerLevel());
}

// A negative level becomes 0 first, since the unsigned cast would turn -1 into a huge one.
uint32_t PlayerLevels::playerLevel() const { return uint32_t(std::max(dataM->myProfile()->level, 0)); }
