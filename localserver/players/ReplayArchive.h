#pragma once

#include "runtime/value/Value.h"

class ArenaBattle;
class ArenaReplay;
class Records;
struct ArenaPlayer;

/// The last battles of the arena, which can be watched again.
class ReplayArchive {
public:
    explicit ReplayArchive(Records& records);

    struct Side {
        const ArenaPlayer* player;
        std::vector<uint32_t> mechs; ///< that fought, from 1
    };
    Value add(const ArenaReplay& replay, const ArenaBattle& battle, const Side& first, const Side& second); ///< answers what clients get
    void save() const;

    /// What somebody has fought. Battles from before the archive are fought now.
    Value of(const ArenaPlayer& player);
    Value withCode(std::string_view code) const; ///< a list with the last one that has it, or with none

private:
    void fight(const ArenaPlayer& player);

    Records& _records;
    Value _replays; // by number
};
