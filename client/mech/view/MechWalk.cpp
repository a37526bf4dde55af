#include "client/mech/view/MechWalk.h"

#include "client/game/GameOptions.h"
#include "client/game/KrDataManager.h"
#include "client/mech/view/KrMechView.h"
#include "client/mech/view/MechBreathing.h"
#include "client/mech/view/MechHits.h"
#include "client/sound/KrSoundManager.h"

namespace {
using Slots = KrMechStructure;
constexpr double SMOOTH = 1e-6; // positions are sums of small steps
}

void MechWalk::setWalkingParameters(double legXDistance, double ticks, Handler<> dirt, double legLift) {
    _legXDistance = legXDistance;
    _legSpeed = 2 * legXDistance / ticks;
    _legLift = legLift;
    _dirt = std::move(dirt);
}

// A stride moves one leg away and back, while the other slides and follows.

void MechWalk::walkForward(double strides, bool withSound, Answer<> ended) {
    using enum Motion;
    static constexpr Phase FRONT[3]{{Lift, 1, 0.5, true}, {Lower, 1, 1, true}, {Slide, -1, 0, false}};
    static constexpr Phase BACK[3]{{Slide, -1, -1, true}, {Lift, 1, -0.5, false}, {Lower, 1, 0, false}};
    walk("walkingForward", strides, withSound, FRONT, BACK, std::move(ended));
}

void MechWalk::walkBackwards(double strides, bool withSound, Answer<> ended) {
    using enum Motion;
    static constexpr Phase FRONT[3]{{Slide, 1, 1, false}, {Lift, -1, 0.5, true}, {Lower, -1, 0, true}};
    static constexpr Phase BACK[3]{{Lift, -1, -0.5, false}, {Lower, -1, -1, false}, {Slide, 1, 0, true}};
    walk("walkingBackwards", strides, withSound, FRONT, BACK, std::move(ended));
}

void MechWalk::walk(std::string_view name, double strides, bool withSound, const Phase (&first)[3], const Phase (&second)[3],
                    Answer<> ended) {
    view.removeActiveAnimation(_name);
    _name = name;
    begin(_name);
    _speed = withSound ? KrDataManager::gi()->gameOptions->generalSpeedRatio() : 1;
    _withSound = withSound;
    _strides = strides;
    _ended = std::move(ended);
    _front = {Slots::LEG_1, first};
    _back = {Slots::LEG_2, second};
    _isWalking = true;
    beginStride();
}

void MechWalk::beginStride() {
    for (Leg* leg : {&_front, &_back}) {
        leg->phase = 0;
        const auto holder = view.holder(leg->holder);
        if (holder->origin) holder->setPosition(*holder->origin);
    }
}

bool MechWalk::move(Leg& leg) {
    const auto holder = view.holder(leg.holder);
    if (leg.phase > 2 || !holder->origin) return true;
    const Phase& phase = leg.phases[leg.phase];
    const bool isHurt = _isLimping && phase.limps;
    const double way = phase.direction * _legSpeed * _speed * (isHurt ? 0.5 : 1);
    const double lift = phase.motion == Motion::Slide || isHurt ? 0 : _legLift * _speed * (phase.motion == Motion::Lift ? -1 : 1);
    holder->moveBy(way, lift);
    const double mark = holder->origin->x + phase.until * _legXDistance;
    if ((mark - holder->x()) * phase.direction > SMOOTH) return false;
    if (phase.motion == Motion::Lower) {
        holder->setY(holder->origin->y);
        footfall(isHurt);
    }
    ++leg.phase;
    return false;
}

void MechWalk::footfall(bool isHurt) {
    if (!isHurt) {
        view.hits->activateBumpAnimation(false);
        if (_withSound) KrSoundManager::gi()->createSound("footStep");
    }
    _dirt();
}

void MechWalk::walkingHandler() {
    if (!_isWalking) return;
    move(_front);
    if (!move(_back)) return;
    beginStride();
    if (--_strides > 0) return;
    _isWalking = false;
    end(_name);
    _ended();
}

// A hurt leg is dragged.

void MechWalk::activateLimping() { _isLimping = true; }
void MechWalk::deactivateLimping() { _isLimping = false; }
bool MechWalk::mechIsLimping() const {
    const auto isSlow = [](const Leg& leg) { return leg.phases && leg.phase < 3 && leg.phases[leg.phase].limps; };
    return _isLimping && _isWalking && (isSlow(_front) || isSlow(_back));
}

// Wheels shake the body, one part after the other.

void MechWalk::activateWheelsAnimation() {
    if (std::exchange(_hasWheels, true)) return;
    begin("wheels");
    _wheelsTick = 0;
}

void MechWalk::deactivateWheelsAnimation() {
    if (std::exchange(_hasWheels, false)) end("wheels");
}

void MechWalk::wheelsAnimationHandler() {
    if (!_hasWheels) return;
    constexpr int32_t CYCLE = 9;
    ++_wheelsTick;
    view.holder(Slots::TORSO)->moveBy(0, _wheelsTick == 3 ? -4 : 0.5);
    view.moveSideWeapons(0, _wheelsTick == 5 ? -4 : 0.5);
    view.moveTopWeapons(0, _wheelsTick == 5 ? -8 : 1);
    if (_wheelsTick == CYCLE) _wheelsTick = 0;
}
