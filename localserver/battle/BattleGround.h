#pragma once

#include "runtime/value/Value.h"

#include <algorithm>
#include <map>

/// The row of steps that a battle is fought on, counted from 0. Some have a floor that helps or hinders whoever stands on them.
class BattleGround {
public:
    struct Floor;
    using Floors = std::map<int32_t, const Floor*>;
    BattleGround(int32_t steps, Floors floors = {}) : _steps(steps), _floors(std::move(floors)) {}
    static BattleGround withFloors(int32_t steps);    ///< left to chance, the same for both ends
    static const Floor* floor(std::string_view code); ///< "D2" raises explosive damage; replays know them by the same codes

    int32_t steps() const { return _steps; }
    bool has(int32_t step) const { return step >= 0 && step < _steps; }
    int32_t nearest(int32_t step) const { return std::clamp(step, 0, _steps - 1); }

    /// What a value becomes for whoever stands on a step: "damage" (of a type), "damageHeat", "damageEnergy", "energyRegeneration" or
    /// "heatCooling".
    int32_t raise(std::string_view kind, int32_t step, int32_t value, int32_t damageType = 0) const;
    int32_t resistance(int32_t step, int32_t value) const;
    int32_t repair(int32_t step) const; ///< hit points at the end of a turn

    Value floorBuffs() const; ///< for clients
    std::string replayText(bool isMirrored) const;

private:
    const Floor* at(int32_t step) const;

    int32_t _steps;
    Floors _floors;
};
