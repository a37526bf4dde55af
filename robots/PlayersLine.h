#pragma once

#include "runtime/value/Value.h"

#include <deque>

/// What two players on one machine tell each other, whose games run in processes of their own. On virtual clocks, neither game's time runs
/// ahead of the other's.
class PlayersLine {
public:
    enum class End { First, Second };
    PlayersLine(int file, End end); ///< needs a loop
    ~PlayersLine();
    PlayersLine(const PlayersLine&) = delete;

    void send(const Value& message);
    Value next(); ///< lets time pass until there is a message; absent when the other has gone

private:
    bool isAhead();
    void read();

    const int _file;
    const End _end;
    double _told = 0, _other = 0; // our time, as the other knows it, and its own
    bool _isOver = false;
    std::string _input;
    std::deque<Value> _messages;
};
