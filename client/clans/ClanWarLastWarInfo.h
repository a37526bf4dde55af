#pragma once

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
};
