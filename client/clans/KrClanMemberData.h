#pragma once

#include "runtime/base/Object.h"

#include <cstdint>
#include <string>

class Value;

/// A member of a clan, or a player who asked to join it.
class KrClanMemberData final : public Object {
public:
    uint32_t playerID = 0;
    std::string name;
    uint32_t level = 0;
    uint32_t ladderProgress = 0;
    std::string geo;
    std::string lastLogin; ///< a date as the server writes it
    bool isOnline = false;
    uint32_t bossTickets = 0;
    uint32_t bossDamage = 0;
    uint32_t clanCoinPrize = 0;
    uint32_t clanPointsWinPrize = 0;  ///< clan coins when the boss is defeated
    uint32_t clanPointsLosePrize = 0; ///< clan coins when it escapes
    uint32_t rankedValue = 0;         ///< arena points
    uint32_t ladderWins = 0;
    std::string lastDevice; ///< "1" or "2" for a phone

    void SetData(const Value& serverMember);
};
