#pragma once

#include "client/mech/view/MechAnimation.h"

/// What a mech does when it has nothing to do, or something to say.
class MechTeases final : public MechAnimation {
public:
    explicit MechTeases(KrMechView& owner) : MechAnimation(owner) {}

    void activateTease(uint32_t number, Answer<> ended = {}, bool withSound = true); ///< 1 to 12; one that can't start has ended at once
    void passTime();                                                                 ///< any of what mechs do in menus, without a sound
    void stop();                                                                     ///< without an answer
    void interrupt();                                                                ///< the mech has something to do, and stands as before
    void teaseHandler();                                                             ///< every tick

private:
    bool canStart() const;

    uint32_t _number = 0; // 0 while there is none
    int _tick = 0;
    bool _jumpsAgain = false, _withSound = false;
    Answer<> _ended;
};
