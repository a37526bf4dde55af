/*
 * Moves two legs tick by tick through strides, and shakes the body of a mech on wheels.
 * walkForward() and walkBackwards() choose a table of three phases for each leg, walk() stores
 * them, and walkingHandler() moves both legs until the back one has done its stride. Ways are
 * measured from the holder's origin, where a stride starts and ends. setWalkingParameters() has to
 * come first: _legSpeed begins at 0, and a leg without speed never reaches its mark.
 */
#include "client/mech/view/MechWalk.h"

#include "client/mech/view/MechHits.h"
#include "client/mech/view/MechShutdown.h"
#include "client/sound/KrSoundManager.h"

namespace {
constexpr double SMOOTH = 1e-6; // positions are sums of small steps
}

void MechWalk::setWalkingParameters(double legXDistance, double ticks, Handler<> dirt, double legLift) {
    _legXDistance = legXDistance * view.stepSize();
    // A leg covers the distance twice in a stride, out and back: 40 pixels in 20 ticks make 4
    // pixels a tick, 10 ticks each way.
    _legSpeed = 2 * _legXDistance / ticks;
    _legLift = legLift * view.stepSize();
    _dirt = std::move(dirt);
}

// A stride moves one leg away and back, while the other slides and follows.

void MechWalk::walkForward(double strides, bool withSound, Answer<> ended) {
    using enum Motion;
    // Both legs must take equally long, hurt or not, because the back leg alone ends the stride.
    // Of 20 ticks, limping makes 30: the front leg needs 20 out and 10 back, the back leg 20 for
    // its slide and 10 for its step.
    static constexpr Phase FRONT[3]{{Lift, 1, 0.5, true}, {Lower, 1, 1, true}, {Slide, -1, 0, false}};
    static constexpr Phase BACK[3]{{Slide, -1, -1, true}, {Lift, 1, -0.5, false}, {Lower, 1, 0, false}};
    walk("walkingForward", strides, withSound, FRONT, BACK, std::move(ended));
    if (!withSound) view.speedRatio = 1; // nobody waits for it
}

void MechWalk::walkBackwards(double strides, bool withSound, Answer<> ended) {
    using enum Motion;
    static constexpr Phase FRONT[3]{{Slide, 1, 1, false}, {Lift, -1, 0.5, true}, {Lower, -1, 0, true}};
    static constexpr Phase BACK[3]{{Lift, -1, -0.5, false}, {Lower, -1, -1, false}, {Slide, 1, 0, true}};
    walk("walkingBackwards", strides, withSound, FRONT, BACK, std::move(ended));
}

void MechWalk::walk(std::string_view name, double strides, bool withSound, const Phase (&front)[3], const Phase (&back)[3],
                    Answer<> ended) {
    // Needs the old name, so it comes before the new one is stored. The _ended of a walk that is
    // cut short is replaced without being called.
    view.removeActiveAnimation(_name);
    _name = name;
    begin(_name);
    latchSpeed();
    _withSound = withSound;
    _strides = strides;
    _ended = std::move(ended);
    _front = {Slots::LEG_1, front};
    _back = {Slots::LEG_2, back};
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
    if (!holder->origin) return true;
    if (leg.phase > 2) {
        holder->setPosition(*holder->origin); // and waits for the other
        return true;
    }
    const Phase& phase = leg.phases[leg.phase];
    const bool isHurt = _isLimping && phase.limps;
    const double way = phase.direction * _legSpeed * view.speedRatio * (isHurt ? 0.5 : 1);
    const double lift = phase.motion == Motion::Slide || isHurt ? 0 : _legLift * view.speedRatio * (phase.motion == Motion::Lift ? -1 : 1);
    holder->moveBy(way, lift);
    const double mark = holder->origin->x + phase.until * _legXDistance;
    // The way left, positive in either direction. Without the tolerance, a rounding error could
    // cost another tick.
    if ((mark - holder->x()) * phase.direction > SMOOTH) return false;
    if (phase.motion == Motion::Lower) {
        // Lifting and lowering can differ by a tick when the speed doesn't divide the way, so the
        // foot is set on the ground outright.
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
    // A started stride is finished: 2.5 gives three strides, and 0 still gives one.
    if (--_strides > 0) return;
    // Cleared before _ended is called, so that the answer can begin another walk.
    _isWalking = false;
    end(_name);
    _ended();
}

// A hurt leg is dragged.

void MechWalk::activateLimping() { _isLimping = true; }
void MechWalk::deactivateLimping() { _isLimping = false; }
// The front leg speaks for both, as their limping phases coincide. Phase 3 means waiting, and lies
// beyond the table.
bool MechWalk::mechIsLimping() const { return _isLimping && _isWalking && _front.phase < 3 && _front.phases[_front.phase].limps; }

// Wheels shake the body, one part after the other.

void MechWalk::activateWheelsAnimation() {
    if (_hasWheels || view.hits->isHit() || view.shutdown->isMoving()) return;
    _hasWheels = true;
    begin("wheels");
    _wheelsTick = 0;
}

void MechWalk::deactivateWheelsAnimation() {
    if (std::exchange(_hasWheels, false)) end("wheels");
}

void MechWalk::wheelsAnimationHandler() {
    if (!_hasWheels) return;
    constexpr int32_t CYCLE = 9;
    constexpr double SPRING = 0.5; // pixels that the wheels give way, a tick
    _wheelsTick = _wheelsTick % CYCLE + 1;
    // Eight ticks down make up for one jump up, 8 · 0.5 = 4 and 8 · 1 = 8, so parts don't drift
    // from cycle to cycle.
    const auto sink = [this](uint32_t parts, double jump, int32_t jumpsAt, double way) {
        each(parts, [&](Holder& part) { part.moveBy(0, _wheelsTick == jumpsAt ? -jump : way); });
    };
    sink(parts::TORSO, 4, 3, 0.5);
    sink(parts::SIDES, 4, 5, 0.5);
    sink(parts::TOPS, 8, 5, 1);
    // Tick 8 leaves the legs 4 pixels shorter, and tick 9 gives them their full height again.
    each(parts::LEGS, [&](Holder& leg) { leg.setScaleY(1 - SPRING * (_wheelsTick % CYCLE) / leg.ownBounds().height); });
    keepFeetDown();
}
