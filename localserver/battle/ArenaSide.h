#pragma once

#include "localserver/battle/ArenaMech.h"

#include <vector>

/// One of the two in a battle.
struct ArenaSide {
    std::vector<ArenaMech> mechs; ///< in the order of battle; the first begins
    size_t onField = 0;
    int32_t step = 0;
    int32_t actionPoints = 2;

    ArenaMech& mech() { return mechs.at(onField); }
    const ArenaMech& mech() const { return mechs.at(onField); }
    bool isBeaten() const { return std::ranges::none_of(mechs, &ArenaMech::isAlive); }
};
