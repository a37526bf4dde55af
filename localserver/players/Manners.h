#pragma once

#include "localserver/players/WorldPlayer.h"

class ArenaMatch;

/// What a made-up player does in a match besides fighting, as its habits are: it greets, teases and answers, lets its time run out, and may
/// leave when it is losing.
class Manners final : public Object {
public:
    Manners(ArenaMatch& match, size_t side, const Habits& habits) : _match(match), _side(side), _habits(habits) {}
    void begin(const Battle& battle);
    void happened(const Battle& battle);
    void heard(uint32_t taunt);
    bool isAwake(int32_t turn);

    // On order.
    void taunt();
    void fallAsleep() { _mustSleep = true; } ///< for its next turn, or the rest of this one
    void leave();

private:
    void tauntIn(double seconds, uint32_t taunt);
    uint32_t suitingTaunt() const;
    bool isInMood();

    ArenaMatch& _match;
    const size_t _side;
    const Habits _habits;
    std::array<double, 2> _health{}; // its own and the other's, from 0 to the number of mechs
    int _taunts = 0;
    bool _mustSleep = false;
    int32_t _turn = 0, _sleepingTurn = 0;
    bool _hasThoughtOfLeaving = false;
};
