#pragma once

#include <cstdint>
#include <string>

/// One side of a battle at one moment.
struct KrReplayStatus {
    uint32_t mechID = 0;
    int32_t AP = 0;
    int32_t HP = 0;
    int32_t energy = 0;
    int32_t heat = 0;
    int32_t bullets = 0;
    int32_t rockets = 0;
    int32_t step = 0; ///< from 0
    bool shield = false;
    bool drone = false;
    int32_t resist1 = 0, resist2 = 0, resist3 = 0;

    std::string getProtocolString() const; ///< as a battle report holds it
};
