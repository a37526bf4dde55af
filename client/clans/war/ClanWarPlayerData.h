#pragma once

#include "runtime/base/Object.h"
#include "runtime/value/Value.h"

#include <array>

class KrMechStructure;

struct ClanWarAttackData {
    uint32_t attackerPlayerID = 0;
    uint32_t defenderPlayerID = 0;
    uint32_t score = 0;
};

/// A player of a clan in the current war, with the team of mechs to be attacked.
class ClanWarPlayerData final : public Object {
public:
    static const std::array<std::string_view, 22> arrayStructure; ///< the slots in the order of an item list
    using ItemList = std::vector<std::string>;                    ///< a mech: ids, with "-" and the colour where an item has one

    /// Each attack text is the defender's id, "_" and the score. None when the catalogue lacks an item: the log says so, and the war goes
    /// on without that player.
    static Ref<ClanWarPlayerData> create(uint32_t playerID, std::string_view playerName, uint32_t ladderProgress,
                                         const std::vector<ItemList>& mechItemLists, const Value& skills, uint32_t attacksMax,
                                         uint32_t attacksLeft, const std::vector<std::string>& attackTexts, bool isFake);
    ClanWarPlayerData();
    ~ClanWarPlayerData() override;

    uint32_t playerID = 0;
    std::string playerName;
    uint32_t ladderProgress = 0;
    uint32_t attacksMax = 0;
    uint32_t attacksLeft = 0;
    uint32_t teamMaxScore = 0; ///< the most that an attack on the team can reach
    uint32_t teamPowerRating = 0;
    bool isFake = false;
    std::vector<Ref<KrMechStructure>> mechStructures; ///< mech 1 first
    std::vector<uint32_t> skills;
    std::vector<ClanWarAttackData> attacks; ///< in this round

    void addAttackData(uint32_t defenderPlayerID, uint32_t score);

private:
    bool addMech(const ItemList& items); ///< false when an item is unknown
};
