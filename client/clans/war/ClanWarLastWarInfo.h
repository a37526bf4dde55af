/*
 * Keeps the outcome of the last war and turns it into shares: what one clan scored in a round,
 * measured against what the other clan's teams could yield.
 */
#pragma once

#include "client/clans/war/ClanWarShare.h"

#include <array>
#include <cstdint>
#include <string>

/// How the clan's last war ended. Scores are those of rounds 1 and 2.
struct ClanWarLastWarInfo {
    bool available = false;
    std::string enemyClanName;
    std::string enemyClanFlag;
    std::string enemyClanLeaderName;
    uint32_t enemyClanLadderProgress = 0;
    std::array<uint32_t, 2> myClanAttackScores{};
    uint32_t myClanTeamsTotalScore = 0; ///< that its teams could yield
    std::array<uint32_t, 2> enemyClanAttackScores{};
    uint32_t enemyClanTeamsTotalScore = 0;
    bool myClanWon = false;

    // The round counts from 0 here, and at() throws for anything above 1.
    ClanWarShare myShare(size_t round) const { return {myClanAttackScores.at(round), enemyClanTeamsTotalScore}; }
    ClanWarShare enemyShare(size_t round) const { return {enemyClanAttackScores.at(round), myClanTeamsTotalScore}; }
    // Scores and maxima are summed apart: 30 of 100 and 50 of 100 make 80 of 200, a ratio of 0.4
    // and not 0.8.
    ClanWarShare myFinalShare() const { return both(myShare(0), myShare(1)); }
    ClanWarShare enemyFinalShare() const { return both(enemyShare(0), enemyShare(1)); }

private:
    static ClanWarShare both(const ClanWarShare& one, const ClanWarShare& other) {
        return {one.score + other.score, one.maxScore + other.maxScore};
    }
};
