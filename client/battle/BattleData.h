#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

/// How a battle is set up. Side 1 is the user's; it stands on the left.
struct BattleData {
    struct Side {
        int32_t currentStep = 0;
        std::vector<uint32_t> chosenMechIDs; ///< in the order of battle, when the mechs were picked
    };
    struct {
        int32_t stepsTotal = 0;
    } map;
    struct {
        uint32_t secondsInTurn = 0; ///< 0 without a clock
        uint32_t firstTurnSecondsAddon = 0;
    } general;
    uint32_t myPlayerNumber = 1; ///< on the server
    uint32_t startingPlayer = 1;
    Side player1, player2;
};

/// What a step of the field does to whoever stands on it.
struct FloorBuff {
    int32_t step = 0;
    std::string type;
    uint32_t subType = 0;
};
using FloorBuffs = std::map<int32_t, FloorBuff>; ///< by step
