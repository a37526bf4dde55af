#pragma once

#include "runtime/base/Object.h"

#include <cstdint>
#include <string>

/// A row in a ranking list of players.
class KrPlayerRankingListData final : public Object {
public:
    uint32_t playerID = 0;
    bool isOnline = false;
    std::string playerName;
    uint32_t ladderProgress = 0;
    uint32_t level = 0;
    uint32_t clanID = 0;
    int32_t winLossStreak = 0;    ///< losses in a row when negative
    uint32_t overallRank = 0;     ///< the place in the list
    uint32_t overallRankLast = 0; ///< the place before the list was last loaded
    uint32_t onlineBattles = 0;
    uint32_t onlineWins = 0;
    uint32_t arenaPoints = 0;
    std::string geo;
    std::string lastDevice; ///< "1" or "2" for a phone
};
