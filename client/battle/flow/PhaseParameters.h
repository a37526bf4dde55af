#pragma once

#include "runtime/value/Value.h"

/// What a phase of a battle is told. Each reads its own.
struct PhaseParameters {
    std::string equipmentType; ///< "sideWeapon", "topWeapon", "drone", "leg"
    uint32_t equipmentID = 0;  ///< of a weapon or a kit
    std::string motionType;    ///< "walk" or "jump"
    int32_t targetStep = 0;
    uint32_t mechID = 0;
    int32_t multiplier = 1;
    bool delayNewAction = false;
    bool delayEndTurn = false;
    bool swapPlayersOnly = false;
    Value syncData;
    std::vector<std::string> specialAbilities; ///< that the server has applied

    static PhaseParameters of(const Value& object); ///< by the same names
};
