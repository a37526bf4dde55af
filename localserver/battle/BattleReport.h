#pragma once

#include "localserver/players/WorldPlayer.h"

/// What a client tells of a battle that it has fought by itself. The server wasn't there, but it knows what can't be.
class BattleReport {
public:
    explicit BattleReport(const Value& report) : _report(report) {}

    bool isAgainst(const Value& mechs) const; ///< that the server has sent against the player
    /// Nobody acted too often in a turn, and every shot was one of the player's mechs, which hit harder by that ratio than elsewhere.
    bool isPossibleFor(const WorldPlayer& player, double damageRatio = 1) const;
    bool isPossibleWithin(double seconds) const;           ///< it takes its time to show what was done
    bool beats(std::span<const BattleMech> enemies) const; ///< what was done is enough
    int64_t damage() const;                                ///< that the enemy has taken
    int32_t strongestShot() const;
    bool hadRepairs() const; ///< of the player's mechs

private:
    bool areTurnsPossible() const;

    const Value& _report;
};
