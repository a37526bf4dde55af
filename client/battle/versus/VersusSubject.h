#pragma once

#include "client/screens/ScreenSubject.h"
#include "runtime/time/Tween.h"

class KrScreenVS;

/// A subject of the versus screen.
class VersusSubject : public ScreenSubject {
protected:
    explicit VersusSubject(KrScreenVS& screen);
    Tween move(Object& target) const; ///< ends with the screen
    double timeForThreeMechs() const; ///< seconds more to look at them, before battles that are fought here

    KrScreenVS& screen;
};

/// How far pictures and halves slide in and out.
constexpr double MECH_X_DISTANCE = 650;

/// To the left for the player, who is side 1, to the right for the opponent.
constexpr double outwards(uint32_t side) { return side == 1 ? -1 : 1; }
