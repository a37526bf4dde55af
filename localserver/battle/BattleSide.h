#pragma once

#include "localserver/battle/BattleMech.h"

#include <algorithm>
#include <vector>

/// One of the two in a battle.
struct BattleSide {
    std::vector<BattleMech> mechs; ///< in the order of battle; the first begins
    size_t onField = 0;
    int32_t step = 0;
    int32_t actionPoints = 2;
    int32_t strongestShot = 0; ///< the most damage that it has done at once

    BattleMech& mech() { return mechs.at(onField); }
    const BattleMech& mech() const { return mechs.at(onField); }
    bool isBeaten() const { return std::ranges::none_of(mechs, &BattleMech::isAlive); }
};
