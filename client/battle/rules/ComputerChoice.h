#pragma once

#include "client/battle/rules/Fight.h"

/// What the computer does next.
struct ComputerAction {
    std::string_view action;   ///< one of `KrBattleManager`
    std::string equipmentType; ///< of a weapon
    uint32_t equipmentID = 0;  ///< of a weapon or kit
    int32_t targetStep = -1;   ///< of a teleport
};

/// Chooses for the side whose turn it is: the opponent, or the user on autopilot.
ComputerAction chooseComputerAction(const Fight& fight);
