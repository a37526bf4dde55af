/*
 * Indexes the attacks of both sides by defender and sorts each list by falling score, so that the
 * first match in a list is the best one. The lookups read this index and not the players, so it
 * has to be rebuilt whenever a player's attacks change.
 */
#include "client/clans/war/ClanWarAttacks.h"

void ClanWarAttacks::rebuild(const Players& players, const Players& opponents) {
    _byDefender.clear();
    for (const Players* side : {&players, &opponents})
        for (const auto& player : *side)
            for (const ClanWarAttackData& attack : player->attacks) _byDefender[attack.defenderPlayerID].push_back(attack);
    // The sort is stable, so of two equal scores the one that was read first stays in front.
    for (auto& [defender, attacks] : _byDefender) std::ranges::stable_sort(attacks, std::greater(), &ClanWarAttackData::score);
}

std::optional<ClanWarAttackData> ClanWarAttacks::best(uint32_t defenderPlayerID, uint32_t attackerPlayerID) const {
    const auto attacks = _byDefender.find(defenderPlayerID);
    if (attacks == _byDefender.end()) return {};
    for (const ClanWarAttackData& attack : attacks->second)
        if (attackerPlayerID == 0 || attack.attackerPlayerID == attackerPlayerID) return attack;
    return {};
}

uint32_t ClanWarAttacks::bestScore(uint32_t defenderPlayerID) const {
    const auto attack = best(defenderPlayerID);
    return attack ? attack->score : 0;
}

uint32_t ClanWarAttacks::scoreOf(uint32_t attackerPlayerID) const {
    uint32_t sum = 0;
    // Attacks of 40 and 70 on the same defender add 70, not 110.
    for (const auto& [defender, attacks] : _byDefender)
        if (const auto attack = best(defender, attackerPlayerID)) sum += attack->score;
    return sum;
}
