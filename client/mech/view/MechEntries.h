#pragma once

#include "client/mech/view/MechAnimation.h"

/// How a mech comes onto the field, and leaves it.
class MechEntries final : public MechAnimation {
public:
    explicit MechEntries(KrMechView& owner) : MechAnimation(owner) {}

    void activateEntry1(bool withSound, Answer<> ended);
    void activateEntry2(bool withSound, Answer<> ended);
    void activateEntry3(Answer<> ended);
    void activateEntry4(Answer<> ended); ///< part by part
    void activateExit1(Answer<> ended);
    bool entryAnimationActive() const;
    bool entry4Active() const;
    void entryHandler(); ///< every tick
};
