#pragma once

#include "client/clans/war/ClanWarPlayerData.h"

#include <map>
#include <optional>

/// The attacks of both clans in the current round, by whom they were against.
class ClanWarAttacks {
public:
    using Players = std::vector<Ref<ClanWarPlayerData>>;
    void rebuild(const Players& players, const Players& opponents);

    /// By that attacker, or with 0 by anybody; none when there is none.
    std::optional<ClanWarAttackData> best(uint32_t defenderPlayerID, uint32_t attackerPlayerID = 0) const;
    uint32_t bestScore(uint32_t defenderPlayerID) const;
    uint32_t scoreOf(uint32_t attackerPlayerID) const; ///< the best against each defender

private:
    std::map<uint32_t, std::vector<ClanWarAttackData>> _byDefender; // the best first
};
