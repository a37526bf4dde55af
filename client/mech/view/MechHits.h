#pragma once

#include "client/mech/view/KrMechView.h"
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
    bool isActive() const { return _hit || _pushed; } ///< hit or pushed

    // Every tick.
    void bumpAnimationHandler();
    void getHitAnimationHandler();
    void getPushedAnimationHandler();

private:
    /// Parts jump out of their places and go back evenly.
    struct Shake {
        int32_t tick = 0, ticks = 0;
        Point offset;
    };
    void place(const KrMechView::ItemHolder& holder, Point offset) const;
    void shakeAll(const Shake& shake, bool torsoSwings) const;
    double _bumpHeight = 0, _bumpTicks = 10, _distance = 0, _hitTicks = 5;
    std::optional<Shake> _bump, _hit, _pushed;
    bool _resumeBreathing = false;
};
