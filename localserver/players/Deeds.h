#pragma once

#include "localserver/battle/Battle.h"

struct WorldPlayer;

/// What players have done in the arena, as achievements count it: mechs destroyed with a drone, a charge, a teleport or a harpoon, and
/// combos, which are two hits with weapons of one kind in a turn. A stomp adds to any other hit.
class Deeds {
public:
    using Counts = std::map<std::string, uint32_t>;

    void add(const Battle& battle, const Battle::Call& call);
    const Counts& of(size_t side) const { return _counts.at(side); }

    /// Since the first battle. Made-up players have done what their mechs and their victories allow.
    static Value statistics(const WorldPlayer& player);

private:
    std::array<Counts, 2> _counts;
    std::array<size_t, 2> _destroyed{};
    size_t _side = 0;
    std::vector<std::string> _hits; // of the turn, by kind of weapon
};
