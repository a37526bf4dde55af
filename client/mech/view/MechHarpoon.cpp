/*
 * Throws a hook on a rope and reels it in, as a chain of stages that harpoonHandler() advances
 * every tick. The harpoon unfolds, flies out, holds, pulls, returns empty and folds up again. The
 * hook's place is kept as a distance from its rest, and flyTo() is what sets it, together with the
 * rope. One callback comes when the hook arrives, the other after folding, though not for a
 * "finish".
 */
#include "client/mech/view/MechHarpoon.h"

#include "client/battle/KrMechBattleData.h"
#include "client/mech/view/MechBreathing.h"
#include "client/sound/KrSoundManager.h"

namespace {
constexpr double FOLDED = 0.2, UNFOLDING = 0.1; // of its length
constexpr double FLYING_SPEED = 60, PULLING_SPEED = 50, FAST = 1.5;
constexpr int HOLDING = 10, HOLDING_TO_FINISH = 55;
// Adding 0.1 eight times to 0.2 may miss 1 by a rounding error, so the ends of unfolding and
// folding are compared with this tolerance.
constexpr double SMOOTH = 1e-6; // sums of tenths

// The holder's first child must be a Clip; the cast to a reference throws otherwise.
Clip& clipOf(const Container& holder) { return dynamic_cast<Clip&>(*holder.childAt(0)); }
}

MechHarpoon::MechHarpoon(KrMechView& owner) : MechAnimation(owner) {}
MechHarpoon::~MechHarpoon() = default;

void MechHarpoon::launchHarpoon(std::string_view kind, double flyDistance, double pullDistance, std::string_view pullDirection,
                                const Ref<KrMechBattleData>& target, Answer<> reached, Answer<> ended) {
    latchSpeed();
    begin("harpoon");
    const auto holder = view.holder(Slots::HARPOON);
    // Read only while idle: during a throw the hook may be out, and its position would be mistaken
    // for the rest. It must be known before flyTo(0) below uses it.
    if (_stage == Stage::Idle) _restX = clipOf(*holder).find("harpoonEdge")->x();
    _isFinish = kind == "finish";
    _pullsRight = pullDirection == "right";
    _flyDistance = flyDistance;
    _pullDistance = pullDistance;
    _target = target;
    _reached = std::move(reached);
    _ended = std::move(ended);
    _held = 0;
    flyTo(0);
    holder->setVisible(true);
    holder->setScaleX(FOLDED);
    _stage = Stage::Unfolding;
}

/// The arms behind the torso make room for it.
void MechHarpoon::unfold(double change) const {
    const auto holder = view.holder(Slots::HARPOON);
    holder->setScaleX(holder->scaleX() + change);
    // The arms lose what the harpoon gains: in eight ticks it grows from 0.2 to 1 while they
    // shrink from 1 to 0.2.
    each(parts::BACK_SIDES, [=](Holder& arm) { arm.setScaleX(arm.scaleX() - change); });
}

/// The rope reaches from the mech to the hook.
void MechHarpoon::flyTo(double distance) {
    _distance = distance;
    const Clip& harpoon = clipOf(*view.holder(Slots::HARPOON));
    Node& rope = *harpoon.find("harpoonRope");
    harpoon.find("harpoonEdge")->setX(_restX + distance);
    // With the rope starting at 10, the hook's rest at 40 and a distance of 60, the rope is 90
    // wide.
    rope.setWidth(_restX + distance - rope.x());
}

void MechHarpoon::openHook(bool isOpen) const {
    const auto* hook = clipOf(*view.holder(Slots::HARPOON)).find<Container>("harpoonEdge");
    hook->find("mcOpened")->setVisible(isOpen);
    hook->find("mcClosed")->setVisible(!isOpen);
}

void MechHarpoon::harpoonHandler() {
    const double speed = isFast() ? FAST : 1;
    switch (_stage) {
    case Stage::Idle:
        return;
    case Stage::Unfolding:
        unfold(UNFOLDING);
        if (view.holder(Slots::HARPOON)->scaleX() < 1 - SMOOTH) return;
        _stage = Stage::Flying;
        openHook(true);
        return KrSoundManager::gi()->createSound("fireBullet1");
    case Stage::Flying:
        // The last step is cut short so that the hook stops right at the target: for 150 at normal
        // speed it goes 60, 120, 150.
        flyTo(std::min(_flyDistance, _distance + FLYING_SPEED * speed));
        if (_distance < _flyDistance) return;
        _stage = Stage::Holding;
        openHook(false);
        // Called last, when the stage and the hook are already set, so that nothing here overrides
        // what the callback does.
        return _reached();
    case Stage::Holding:
        // Counts before comparing, so holding takes 11 ticks, or 56 for a finish.
        if (++_held > (_isFinish ? HOLDING_TO_FINISH : HOLDING)) _stage = Stage::Pulling;
        return;
    case Stage::Pulling: {
        // Flying 400 and pulling 120 ends at 280, in steps of 50, 50 and 20. A pull longer than
        // the flight stops at 0.
        const double end = std::max(0.0, _flyDistance - _pullDistance), before = _distance;
        flyTo(std::max(end, _distance - PULLING_SPEED * speed));
        // The target moves by what the hook really moved, including the shortened last step, so
        // the two stay together. A finish leaves it in place, and a target without a view is
        // skipped.
        if (!_isFinish && _pullDistance > 0 && _target->mechView)
            _target->mechView->moveBy(_pullsRight ? before - _distance : _distance - before, 0);
        if (_distance > end) return;
        _stage = Stage::Returning;
        return openHook(true);
    }
    case Stage::Returning:
        flyTo(std::max(0.0, _distance - PULLING_SPEED * speed));
        if (_distance > 0) return;
        _stage = Stage::Folding;
        return openHook(false);
    case Stage::Folding:
        unfold(-UNFOLDING);
        if (view.holder(Slots::HARPOON)->scaleX() <= FOLDED + SMOOTH) endThrow();
    }
}

// Scales are set outright, which removes rounding errors left by the steps. The stage is idle and
// the target released before the callback, so the callback may start the next throw.
void MechHarpoon::endThrow() {
    _stage = Stage::Idle;
    _target = nullptr;
    const auto holder = view.holder(Slots::HARPOON);
    holder->setScaleX(FOLDED);
    holder->setVisible(false);
    each(parts::BACK_SIDES, [](Holder& arm) { arm.setScaleX(1); });
    end("harpoon");
    if (!_isFinish) _ended();
}
