#pragma once

#include "client/common/RecordTable.h"

class Value;

/// A row in a list of clans: the ranking, the clans around the player's own, or the result of a search.
class KrClanRankingListData final : public Object {
public:
    uint32_t clanID = 0;
    uint32_t rank = 0;
    std::string clanName;
    uint32_t rankedValue = 0;
    uint32_t ladderProgress = 0;
    uint32_t leaderID = 0;
    std::string leaderName;
    uint32_t members = 0;
    uint32_t ladderBattles = 0;
    uint32_t ladderWins = 0;
    uint32_t overallRank = 0;
    std::string flag;
    uint32_t requiredRankToJoin = 999; ///< the worst ladder rank that may join
    uint32_t arenaPoints = 0;

    static Ref<KrClanRankingListData> read(const Value& serverRow);
    static RecordTable<KrClanRankingListData, uint32_t> readAll(const Value& serverRows); ///< by clan
};
