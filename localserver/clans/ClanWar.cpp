/*
 * Does the sums of a war between two clans and turns it into a record and back. Scores are kept by
 * attacker, round and defender; a clan's score takes the best attack on each defender, and
 * hasWon() compares how much of the enemy's strength each side has reached. record() and read()
 * mirror each other, so a field added to one has to be added to the other.
 */
#include "localserver/clans/ClanWar.h"

namespace {
// A template, so that it serves both the const and the changeable list. The pointer leads into the
// vector and holds until fighters are added or removed.
template<class Fighters> auto fighterIn(Fighters& fighters, uint32_t playerID) {
    const auto found = std::ranges::find(fighters, playerID, &ClanWar::Fighter::playerID);
    return found == fighters.end() ? nullptr : &*found;
}

Value scoresOf(const ClanWar::Round& round) {
    Value scores = Value::object();
    // Keys of an object are text, so the IDs are written as such, and read() turns them into
    // numbers again.
    for (const auto& [defenderID, score] : round.scores) scores.set(std::to_string(defenderID), score);
    return scores;
}
}

uint32_t ClanWar::Fighter::score() const {
    uint32_t sum = 0;
    // Counts each attack of this fighter, even if a friend did better: when two of them score 30
    // and 50 against the same defender, they keep 30 and 50, while the clan gets 50.
    for (const Round& round : rounds)
        for (const auto& [defenderID, score] : round.scores) sum += score;
    return sum;
}

const ClanWar::Fighter* ClanWar::Side::fighter(uint32_t playerID) const { return fighterIn(fighters, playerID); }
ClanWar::Fighter* ClanWar::Side::fighter(uint32_t playerID) { return fighterIn(fighters, playerID); }

uint32_t ClanWar::Side::strength() const {
    uint32_t sum = 0;
    for (const Fighter& fighter : fighters) sum += warTeamScore(fighter.team);
    return sum;
}

Value ClanWar::Side::info() const {
    return Value::object({{"id", clanID},
                          {"name", name},
                          {"flag", flag},
                          {"leaderID", leaderID},
                          {"leaderName", leaderName},
                          {"ladderProgress", ladderProgress}});
}

uint32_t ClanWar::bestScore(size_t side, size_t round, uint32_t defenderID) const {
    uint32_t best = 0;
    for (const Fighter& fighter : sides.at(side).fighters) {
        const auto& scores = fighter.rounds.at(round).scores;
        // Somebody who wasn't attacked and somebody attacked without success both give 0.
        if (const auto score = scores.find(defenderID); score != scores.end()) best = std::max(best, score->second);
    }
    return best;
}

uint32_t ClanWar::score(size_t side, size_t round) const {
    uint32_t sum = 0;
    // There are two sides, 0 and 1, so 1 - side is the enemy. The sum runs over the enemy's
    // fighters, as those are the ones to be beaten.
    for (const Fighter& defender : sides.at(1 - side).fighters) sum += bestScore(side, round, defender.playerID);
    return sum;
}

bool ClanWar::hasWon(size_t side) const {
    const auto reached = [this](size_t clan) {
        // The share of the enemy's strength over both rounds, so that a small clan can win: 60 +
        // 30 against 100 is 0.9 and beats 80 + 80 against 200, which is 0.8. An enemy without
        // strength gives 0 instead of a division by zero.
        const uint32_t strength = sides.at(1 - clan).strength();
        return strength ? double(score(clan, 0) + score(clan, 1)) / strength : 0;
    };
    return reached(side) > reached(1 - side);
}

// To be kept.

Value ClanWar::record() const {
    Value kept = Value::object({{"week", week}, {"foughtUntil", foughtUntil}, {"sides", Value::list()}});
    for (const Side& side : sides) {
        Value clan = side.info(), fighters = Value::list();
        for (const Fighter& fighter : side.fighters) {
            Value rounds = Value::list();
            // Each round is a list of two, the number of attacks and the scores. read() finds them
            // by these places.
            for (const Round& round : fighter.rounds) rounds.add(Value::list({round.attacks, scoresOf(round)}));
            fighters.add(Value::object({{"playerID", fighter.playerID},
                                        {"name", fighter.name},
                                        {"ladderProgress", fighter.ladderProgress},
                                        {"team", Value::list({fighter.team.begin(), fighter.team.end()})},
                                        {"skills", fighter.skills},
                                        {"rounds", rounds}}));
        }
        clan.set("fighters", fighters);
        kept.at("sides").add(clan);
    }
    return kept;
}

ClanWar ClanWar::read(const Value& record) {
    ClanWar war{.week = record["week"].toInt(), .foughtUntil = record["foughtUntil"].toReal(0), .sides = {}};
    for (size_t number = 0; number < war.sides.size(); ++number) {
        const Value& kept = record["sides"][number];
        // Both sides are always filled in, and the reference leads into the war itself, so that
        // the fighters below are added in place.
        Side& side = war.sides.at(number) = {.clanID = kept["id"].toUint(),
                                             .leaderID = kept["leaderID"].toUint(),
                                             .ladderProgress = kept["ladderProgress"].toUint(),
                                             .name = kept["name"].toText(),
                                             .flag = kept["flag"].toText(),
                                             .leaderName = kept["leaderName"].toText(),
                                             .fighters = {}};
        for (const Value& entry : kept["fighters"].items()) {
            // This reference is good until the next emplace_back(), which may move the fighters.
            // It isn't used beyond this pass.
            Fighter& fighter = side.fighters.emplace_back(Fighter{.playerID = entry["playerID"].toUint(),
                                                                  .name = entry["name"].toText(),
                                                                  .ladderProgress = entry["ladderProgress"].toUint(),
                                                                  .team = {},
                                                                  .skills = entry["skills"],
                                                                  .rounds = {}});
            for (const Value& mech : entry["team"].items()) fighter.team.push_back(mech.toText());
            // Runs over the fixed number of rounds rather than the length of the stored list,
            // which keeps at() within the array.
            for (size_t round = 0; round < ROUNDS; ++round) {
                fighter.rounds.at(round).attacks = entry["rounds"][round][0].toUint();
                for (const auto& [defenderID, score] : entry["rounds"][round][1].fields())
                    fighter.rounds.at(round).scores.emplace(Value(defenderID).toUint(), score.toUint());
            }
        }
    }
    return war;
}
