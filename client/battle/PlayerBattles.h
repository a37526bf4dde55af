#pragma once

#include <cstdint>
#include <string>

/// How a player's battles went, and the ranks that they led to.
struct PlayerBattles {
    uint32_t currentSeasonHighestLadderProgress = 0;
    uint32_t overallRank = 0;
    uint32_t onlineRank = 0;
    uint32_t rankingListPosition = 0;
    uint32_t pvpInitialRankingListPosition = 0, pvpFinalRankingListPosition = 0; ///< before and after the last battle
    uint32_t ladderWins = 0;
    uint32_t onlineWins = 0, onlineBattles = 0;
    uint32_t winsVSComputer = 0, battlesVSComputer = 0;
    uint32_t winsTotal = 0;
    uint32_t winningStreakVSComputer = 0, losingStreakVSComputer = 0;
    int32_t winLossStreak = 0; ///< losses in a row when negative
    std::string lastBattleResult;
    int32_t lastGoldGained = 0, lastXPGained = 0, lastArenaCoinsGained = 0, lastNukesGained = 0; ///< by the last battle or mission
    uint32_t totalGoldGained = 0, totalXPGained = 0;
    void updateWinsTotal() { winsTotal = winsVSComputer + onlineWins; }
};
