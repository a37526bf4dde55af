#pragma once

#include "client/mech/view/MechAnimation.h"

/// A mech that is shaken: it lands, is hit, or is pushed.
class MechHits final : public MechAnimation {
public:
    explicit MechHits(KrMechView& owner) : MechAnimation(owner) {}

    void setBumpParameters(double height = 6, double ticks = 10);
    void activateBumpAnimation(bool resumeBreathing);
    void setGetHitParameters(double distance, double ticks);
    void activateGetHitAnimation(bool fromFront, bool fromBack, bool fromAbove);
    void activateGetPushedAnimation(bool fromBehind);
    bool isActive() const { return false; } ///< hit or pushed

    // Every tick.
    void bumpAnimationHandler();
    void getHitAnimationHandler();
    void getPushedAnimationHandler();
};
