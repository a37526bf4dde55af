#pragma once

#include "runtime/value/Value.h"

#include <map>

/// The giant that a clan fights, and what its members have done to it (see ClanBosses.h).
struct ClanBoss {
    struct Member {
        int32_t tickets = 0, battles = 0, damage = 0; ///< of the battles, only those of made-up players are counted here
    };

    double start = 0;   ///< the first of its days
    uint32_t titan = 0; ///< which one, counted on and on
    int32_t level = 1, strength = 0;
    int32_t hitPointsMax = 0, hitPoints = 0;
    int32_t ticketsRequired = 0, tickets = 0;
    double openSince = 0; ///< when the last ticket came; 0 where it has wanted none
    bool isPaid = false;  ///< it has gone, and whoever has hurt it has his prize
    std::map<uint32_t, Member> members;

    bool isOpen() const { return tickets >= ticketsRequired; } ///< everybody may fight it
    Member member(uint32_t playerID) const;                    ///< who may have done nothing

    Value record() const;
    static ClanBoss read(const Value& record);
};
