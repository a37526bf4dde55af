#pragma once

#include "client/common/ManagerArea.h"
#include "client/common/SparseList.h"
#include "runtime/value/Value.h"

#include <map>

/// What a player's level takes, and which slots and mechs it unlocks.
class PlayerLevels final : public ManagerArea {
public:
    void newPlayerData() override; ///< whoever has more equipment than the tables unlock keeps it usable

    void createBuiltInLevels(); ///< both tables as they are before the server sends its own

    uint32_t LEVEL_MAX = 150;
    SparseList<int32_t> levelUpDB;                        ///< the experience that each level begins with, from level 1
    void updateLevelUpDB(const Value& experienceByLevel); ///< a list, or an object with numbers as names
    uint32_t getLevelForXp(int32_t xp, uint32_t fromLevel = 0) const;
    int32_t getXpForLevel(uint32_t level) const;

    /// A row of the unlock table: from that level on a mech has `total` slots of the type.
    struct EquipmentUnlock {
        std::string name;
        uint32_t total = 0;
        uint32_t level = 0;
    };
    using EquipmentUnlocks = std::map<std::string, EquipmentUnlock, std::less<>>; ///< by slot, or "mech2"
    EquipmentUnlocks equipmentUnlockDB;
    uint32_t SECOND_MECH_UNLOCK_LEVEL = 99;
    void createEquipmentUnlockedDB(const Value& table); ///< the server's
    void createEquipmentUnlockedDB(EquipmentUnlocks unlocks);
    uint32_t getEquipmentUnlockByLevel(uint32_t level, std::string_view slotType) const;
    std::vector<std::string> getEquipmentUnlockedListAtLevel(uint32_t level) const;
    uint32_t getNumberOfMechsUnlocked() const;
    // Unlock what the player uses already.
    void makeSurePlayerCanEquipThisItem(std::string_view slotType, uint32_t equipmentID);
    void makeSurePlayerCanEquipThisMech(uint32_t mechID);

private:
    uint32_t playerLevel() const;

    SparseList<std::map<std::string, uint32_t, std::less<>>> _slotsByLevel; // how many of each type
};
