#pragma once

#include "client/mech/view/MechAnimation.h"

/// A mech that is shaken: it lands, is hit, or is pushed. Legs stay on the ground.
class MechHits final : public MechAnimation {
public:
    explicit MechHits(KrMechView& owner) : MechAnimation(owner) {}

    void setBumpParameters(double height = 6, double ticks = 10);
    bool hasBumpParameters() const { return _bumpHeight > 0; }
    void activateBumpAnimation(bool resumeBreathing);
    void setGetHitParameters(double distance, double ticks);
    void activateGetHitAnimation(bool fromFront, bool fromBack, bool fromAbove);
    void activateGetPushedAnimation(bool fromBehind);
    bool isHit() const { return bool(_hit); }
    bool isActive() const { return _hit || _pushed; } ///< hit or pushed

    // Every tick.
    void bumpAnimationHandler();
    void getHitAnimationHandler();
    void getPushedAnimationHandler();

private:
    /// Parts jump out of their places and go back evenly.
    struct Shake {
        Point offset;
        int32_t ticks = 0, tick = 0;
    };
    void place(const Shake& shake, uint32_t parts, double share = 1) const;
    void swing(const Shake& shake) const;

    double _bumpHeight = 0, _bumpTicks = 10, _distance = 0, _hitTicks = 5;
    std::optional<Shake> _bump, _hit, _pushed;
    bool _resumeBreathing = false;
};
