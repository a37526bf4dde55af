#pragma once

#include "localserver/clans/WarTeam.h"

#include <array>

/// Two clans that fight each other for a week. What they were when it began stays, whoever comes or goes meanwhile.
struct ClanWar {
    static constexpr size_t ROUNDS = 2;
    struct Round {
        uint32_t attacks = 0;                ///< that were begun
        std::map<uint32_t, uint32_t> scores; ///< by defender
    };
    struct Fighter {
        uint32_t playerID = 0;
        std::string name;
        uint32_t ladderProgress = 0;
        WarTeam team;
        Value skills;
        std::array<Round, ROUNDS> rounds;
        uint32_t score() const; ///< of all attacks
    };
    struct Side {
        uint32_t clanID = 0, leaderID = 0, ladderProgress = 0;
        std::string name, flag, leaderName;
        std::vector<Fighter> fighters;
        const Fighter* fighter(uint32_t playerID) const; ///< none for others
        Fighter* fighter(uint32_t playerID);
        uint32_t strength() const; ///< the score for beating everybody
        Value info() const;
    };

    int32_t week = 0;
    double foughtUntil = 0; ///< made-up players have attacked up to then
    std::array<Side, 2> sides;

    size_t sideOf(uint32_t clanID) const { return sides[0].clanID == clanID ? 0 : 1; }
    uint32_t bestScore(size_t side, size_t round, uint32_t defenderID) const; ///< of that side's attacks
    uint32_t score(size_t side, size_t round) const;
    bool hasWon(size_t side) const; ///< neither, when both have come as far

    Value record() const;
    static ClanWar read(const Value& record);
};
