#pragma once

#include "localserver/battle/Battle.h"

/// Writes a battle down while it is fought, in the texts that clients play it from: an action each, and how both sides stood after it.
class ArenaReplay {
public:
    void begin(const Battle& battle); ///< before the first action
    void add(const Battle::Call& call);
    void addQuit(size_t side);
    Value texts() const; ///< `actions`, `status1`, `status2` and `floorBuffs`
    /// What the mechs of a side carry, given their mounted items, and the levels of the player's skills.
    static std::string structure(std::span<const std::vector<Value>> mechs, const Value& skills);

private:
    void write(size_t side, std::string_view action, const Value& state);
    void writeStatuses(const Value& state);

    std::string _actions, _floors;
    std::array<std::string, 2> _statuses;
    std::array<uint32_t, 2> _mechs{}; // on the field, from 1
    int32_t _lastStep = 0;
    bool _isMirrored = false; // replays show the first side on the left
};
