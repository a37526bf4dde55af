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

    /// Each item list stands for a mech; each attack is the defender's id, "_" and the score. An item that the catalogue lacks is an error.
    ClanWarPlayerData(uint32_t playerID, std::string_view playerName, uint32_t ladderProgress,
                      const std::vector<std::vector<std::string>>& mechItemLists, const Value& skills, uint32_t attacksMax,
                      uint32_t attacksLeft, const std::vector<std::string>& attackTexts, bool isFake);
    ~ClanWarPlayerData() override;

    uint32_t playerID;
    std::string playerName;
    uint32_t ladderProgress;
    uint32_t attacksMax;
    uint32_t attacksLeft;
    uint32_t teamMaxScore = 0; ///< the most that an attack on the team can reach
    uint32_t teamPowerRating = 0;
    bool isFake;
    std::vector<Ref<KrMechStructure>> mechStructures; ///< mech 1 first
    std::vector<uint32_t> skills;
    std::vector<ClanWarAttackData> attacks; ///< in this round

    void addAttackData(uint32_t defenderPlayerID, uint32_t score);
};
