/*
 * Shakes the mech's parts when it lands, is hit or is pushed. Each kind keeps its own Shake, which
 * its activation places at full offset and its handler lets die down to the resting place, tick by
 * tick. A push outranks a hit: it ends one that is running and keeps new ones from starting.
 * Landing and hit need their parameters set beforehand.
 */
#include "client/mech/view/MechHits.h"

#include "client/game/GameOptions.h"
#include "client/game/KrDataManager.h"
#include "client/mech/view/MechBreathing.h"

namespace {
constexpr int32_t PUSHED_TICKS = 20;
constexpr double PUSHED_TORSO = 15, PUSHED_WEAPONS = -5; // farther, and the torso would leave the legs, and the weapons the torso
}

void MechHits::setBumpParameters(double height, double ticks) {
    _bumpHeight = height;
    _bumpTicks = ticks;
}
void MechHits::setGetHitParameters(double distance, double ticks) {
    _distance = distance;
    _hitTicks = ticks;
}

/// In the direction of the shake alone: another one may move them in the other.
void MechHits::place(const Shake& shake, uint32_t parts, double share) const {
    // Falls evenly from the full share to none and never below: an offset of 10 over 5 ticks gives
    // 10, 8, 6, 4, 2, 0. Since positions count from the rest, nothing adds up.
    const double left = share * std::max(0.0, 1 - double(shake.tick) / shake.ticks);
    each(parts, [&](Holder& part) {
        const Point rest = restOf(part);
        if (shake.offset.x != 0) part.setX(rest.x + shake.offset.x * left);
        if (shake.offset.y != 0) part.setY(rest.y + shake.offset.y * left);
    });
}

// Feet that come down.

void MechHits::activateBumpAnimation(bool resumeBreathing) {
    if (!hasBumpParameters()) return;
    view.addActiveAnimation("bumpAnimation");
    // The cast drops fractions of a tick.
    _bump = Shake{{0, _bumpHeight}, int32_t(_bumpTicks)};
    _resumeBreathing = resumeBreathing;
    place(*_bump, parts::BODY);
}

void MechHits::bumpAnimationHandler() {
    if (!_bump) return;
    ++_bump->tick;
    place(*_bump, parts::BODY);
    // At tick == ticks the body is back at rest; the animation ends one tick later, and only then
    // may breathing resume.
    if (_bump->tick <= _bump->ticks) return;
    _bump.reset();
    view.removeActiveAnimation("bumpAnimation");
    if (_resumeBreathing) view.breathing->resumeBreathing();
}

// Being hit.

void MechHits::activateGetHitAnimation(bool fromFront, bool fromBack, bool fromAbove) {
    // Without a distance there is nothing to show. A hit during another hit starts the shake over.
    if (_pushed || _distance <= 0) return;
    begin("getHitAnimation");
    // If both front and back are given, front wins. A blow from above adds a downward offset to
    // either.
    _hit = Shake{{fromFront ? -_distance : fromBack ? _distance : 0, fromAbove ? _distance : 0}, int32_t(_hitTicks)};
    place(*_hit, parts::BODY);
}

void MechHits::getHitAnimationHandler() {
    constexpr int32_t TICKS_AT_REST = 3;
    if (!_hit) return;
    ++_hit->tick;
    place(*_hit, parts::BODY);
    // Stays active for three more ticks after the body has come to rest: a shake of 8 ticks ends
    // at 11.
    if (_hit->tick < _hit->ticks + TICKS_AT_REST) return;
    _hit.reset();
    end("getHitAnimation");
}

// Being pushed: torso and weapons swing against each other.

void MechHits::swing(const Shake& shake) const {
    // The offset is just a direction, 1 or -1, and the share gives the size. Pushed from behind
    // with a step size of 1, the torso starts at 15 and the weapons at -5; halfway they are at 7.5
    // and -2.5.
    place(shake, parts::TORSO, PUSHED_TORSO * view.stepSize());
    place(shake, parts::WEAPONS, PUSHED_WEAPONS * view.stepSize());
}

void MechHits::activateGetPushedAnimation(bool fromBehind) {
    // A running hit is dropped because both would set the x of the same parts.
    if (std::exchange(_hit, {})) view.removeActiveAnimation("getHitAnimation");
    begin("getPushedAnimation");
    const bool isQuick = KrDataManager::gi()->gameOptions->generalSpeedRatio() == GameOptions::GENERAL_SPEED_RATIO_DOUBLE;
    // At double speed the same swing takes 10 ticks instead of 20.
    _pushed = Shake{{fromBehind ? 1.0 : -1.0, 0}, isQuick ? PUSHED_TICKS / 2 : PUSHED_TICKS};
    swing(*_pushed);
}

void MechHits::getPushedAnimationHandler() {
    if (!_pushed) return;
    ++_pushed->tick;
    swing(*_pushed);
    if (_pushed->tick < _pushed->ticks) return;
    _pushed.reset();
    end("getPushedAnimation");
}
