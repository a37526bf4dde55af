/*
 * Gives a made-up player its behaviour beside the fighting. The match reports its events here, and
 * each is weighed against the habits by chance. What comes of it, a taunt or leaving, goes back to
 * the match after a delay, while isAwake() tells at once whether the player acts in a turn.
 */
#include "localserver/players/Manners.h"

#include "localserver/ClientLink.h"
#include "localserver/battle/ArenaMatch.h"
#include "runtime/base/Chance.h"
#include "runtime/time/Timer.h"

namespace {
enum Taunt : uint32_t { WELCOME = 1, GOOD_GAME, LAUGHS, CHEERS, BORED, UNFAIR, COME_ON, THREAT };
constexpr std::array AFTER_A_HIT{LAUGHS, CHEERS, THREAT}, WHEN_HIT{UNFAIR, COME_ON, BORED};
constexpr int MOST_TAUNTS = 3;
constexpr double HARD_HIT = 0.2, NEARLY_LOST = 0.3; // of a mech's hit points

Taunt oneOf(const std::array<Taunt, 3>& taunts) { return taunts.at(size_t(chance(int(taunts.size())))); }

double healthOf(const Battle::Side& side) {
    double health = 0;
    // Each mech adds its share, from 0 to 1: one at 50 of 100 and one destroyed make 0.5.
    for (const BattleMech& mech : side.mechs) health += double(std::max(mech.hitPoints, 0)) / mech.hitPointsMax;
    return health;
}
}

void Manners::begin(const Battle& battle) {
    _health = {healthOf(battle.side(_side)), healthOf(battle.side(1 - _side))};
    constexpr double OPENING = 5;
    if (isInMood()) tauntIn(OPENING, WELCOME);
}

void Manners::happened(const Battle& battle) {
    const std::array before = std::exchange(_health, {healthOf(battle.side(_side)), healthOf(battle.side(1 - _side))});
    if (battle.isOver()) return;
    constexpr double SHOT = 2.5; // until clients have shown it
    // Index 0 is its own health and 1 the other's. A fall from 1.6 to 1.3 is 0.3 of a mech, and so
    // a hard hit.
    if (before[1] - _health[1] > HARD_HIT && isInMood())
        tauntIn(SHOT, oneOf(AFTER_A_HIT));
    else if (before[0] - _health[0] > HARD_HIT && isInMood())
        tauntIn(SHOT, oneOf(WHEN_HIT));
    // The exchange lets this be weighed once in a match; if chance says no, it stays to the end.
    if (_health[0] < NEARLY_LOST && !std::exchange(_hasThoughtOfLeaving, true) && chance() < _habits.leaves)
        after(SHOT + 1, this, &Manners::leave);
}

/// A kind word is given back.
void Manners::heard(uint32_t taunt) {
    // Answers aren't held back by MOST_TAUNTS, but they count towards it.
    if (chance() < _habits.answers) tauntIn(1 + chance(), taunt == WELCOME || taunt == GOOD_GAME ? taunt : suitingTaunt());
}

/// It makes up its mind when a turn begins.
bool Manners::isAwake(int32_t turn) {
    const bool isNewTurn = std::exchange(_turn, turn) != turn;
    // The choice is kept by turn, so asking again within the turn gives the same answer and chance
    // isn't drawn anew.
    if (std::exchange(_mustSleep, false) || (isNewTurn && chance() < _habits.dawdles)) _sleepingTurn = turn;
    return turn != _sleepingTurn;
}

bool Manners::isInMood() { return _taunts < MOST_TAUNTS && chance() < _habits.taunts; }

void Manners::tauntIn(double seconds, uint32_t taunt) {
    // Counted when planned, so taunts still waiting count against the limit too.
    ++_taunts;
    after(seconds, this, [this, taunt] { _match.taunt(_side, taunt); });
}

uint32_t Manners::suitingTaunt() const { return oneOf(_health[0] < _health[1] ? WHEN_HIT : AFTER_A_HIT); }

void Manners::taunt() { _match.taunt(_side, suitingTaunt()); }
void Manners::leave() { _match.leave(_side); }
