/*
 * Takes a mech through a jump by small changes in each tick, with callbacks at the turning points.
 * A fire jump goes through its stages in order: it borrows the crouch, rises, fires at the top,
 * lands, and ends with a bump. Both handlers have to run, since it is the end of the crouch that
 * lets the jump go on to rise. Speeds, target and ground height are worked out once, at
 * activation, and hold until the landing.
 */
#include "client/mech/view/MechJumps.h"

#include "client/effects/KrEffecstManager.h"
#include "client/mech/view/MechBreathing.h"
#include "client/mech/view/MechHits.h"

namespace {
constexpr int CROUCHING = 10, RISING = 20, FIRING = 30, LANDING = 20;
constexpr double SINKING = 2, SQUASHING = 0.01; // a tick
constexpr double HEIGHT = 200, DRIFT = 0.5;
constexpr int JETS_START = 11, JETS_BURN = 40;

/// How high it is after so many ticks of rising: fast at first, and ever slower.
double heightAfter(int ticks) { return HEIGHT * (1 - std::pow(0.7, ticks)); }
}

// Crouching.

void MechJumps::activateCrouchBeforeJump(Answer<> ended) {
    latchSpeed();
    begin("crouchBeforeJump");
    _crouch = 0;
    _crouched = std::move(ended);
}

void MechJumps::crouchBeforeJumpHandler() {
    if (!_crouch) return;
    const int speed = int(view.speedRatio), tick = (*_crouch)++;
    // At speed 1 the ticks 0 to 10 sink the body by 20 steps; at speed 2 the ticks 0 to 5 reach
    // the same 20, as each counts double.
    if (tick <= CROUCHING / speed) {
        const double depth = tick * SINKING * speed * view.stepSize();
        each(parts::BODY, [=](Holder& part) { part.setY(part.origin->y + depth); });
        each(parts::LEGS, [=](Holder& leg) { leg.setScaleY(leg.scaleY() - SQUASHING * speed); });
        return keepFeetDown();
    }
    _crouch.reset();
    view.removeActiveAnimation("crouchBeforeJump");
    view.breathing->resetBreathing_legs();
    view.breathing->resetBreathing_torsoAndWeapons();
    _crouched();
}

// A weapon throws its mech into the air, and back.

void MechJumps::activateFireJump(double distance, Answer<> startFiring, Answer<> landed) {
    view.addActiveAnimation("fireJump");
    view.breathing->deactivateBreathing();
    view.resetYPos();
    _driftingX = distance > 0 ? DRIFT : distance < 0 ? -DRIFT : 0;
    // Rising covers what drifting leaves over: for a distance of 65, 50 ticks of 0.5 make 25, and
    // the other 40 are spread over 20 ticks, 2 in each.
    _risingX = (distance - (FIRING + LANDING) * _driftingX) / RISING;
    _targetX = view.x() + distance;
    _groundY = view.y();
    _mayLand = false;
    _startFiring = std::move(startFiring);
    _landed = std::move(landed);
    _stage = Stage::Beginning;
}

void MechJumps::fireJumpHandler() {
    switch (_stage) {
    case Stage::None:
    case Stage::Crouching:
        return;
    case Stage::Beginning:
        _stage = Stage::Crouching;
        return activateCrouchBeforeJump([this] { _stage = Stage::Rising, _tick = 0; });
    case Stage::Rising:
        return rise();
    case Stage::Firing:
        if (++_tick <= FIRING) return view.moveBy(_driftingX, 0);
        _stage = Stage::Landing;
        _tick = 0;
        return;
    case Stage::Landing:
        // Hovers here until it is allowed down. Permission given while it still fires is kept, but
        // activation clears any from before.
        if (_mayLand) land();
        return;
    case Stage::Landed:
        _stage = Stage::None;
        view.legsShadowHolder->setVisible(true);
        view.removeActiveAnimation("fireJump");
        view.hits->activateBumpAnimation(true);
        _landed();
    }
}

void MechJumps::rise() {
    view.legsShadowHolder->setVisible(false);
    if (++_tick <= RISING) {
        if (_tick == JETS_START) activeJumpJetAnimation(JETS_BURN);
        return view.setPosition(view.x() + _risingX, _groundY - heightAfter(_tick));
    }
    view.setY(_groundY - HEIGHT);
    _stage = Stage::Firing;
    _tick = 0;
    _startFiring();
}

void MechJumps::land() {
    // Takes the heights of the rise backwards, from almost 200 down to 60 at the twentieth tick;
    // the next one puts it on the ground.
    if (++_tick <= LANDING) return view.setPosition(view.x() + _driftingX, _groundY - heightAfter(LANDING + 1 - _tick));
    view.setX(_targetX);
    view.resetYPos();
    _stage = Stage::Landed;
}

void MechJumps::activeJumpJetAnimation(uint32_t ticks) {
    for (const std::string_view leg : {Slots::LEG_1, Slots::LEG_2}) {
        Clip* picture = pictureOf(leg);
        const Node* nozzle = picture ? picture->find("mcJet") : nullptr;
        if (nozzle) KrEffecstManager::gi()->createJumpJet(*picture, nozzle->position(), ticks);
    }
}
