#include "client/mech/view/MechHits.h"

#include "client/game/GameOptions.h"
#include "client/game/KrDataManager.h"
#include "client/mech/view/MechBreathing.h"

namespace {
using Slots = KrMechStructure;
constexpr int32_t PUSHED_TICKS = 20;
constexpr double PUSHED_TORSO = 30, PUSHED_WEAPONS = -10;
}

void MechHits::setBumpParameters(double height, double ticks) {
    _bumpHeight = height;
    _bumpTicks = ticks;
}
void MechHits::setGetHitParameters(double distance, double ticks) {
    _distance = distance;
    _hitTicks = ticks;
}

void MechHits::place(const KrMechView::ItemHolder& holder, Point offset) const {
    if (holder.item && holder.origin)
        const_cast<KrMechView::ItemHolder&>(holder).setPosition(holder.origin->x + offset.x, holder.origin->y + offset.y);
}

/// All but the legs, which stay on the ground.
void MechHits::shakeAll(const Shake& shake, bool torsoSwings) const {
    const double left = std::max(0.0, 1 - double(shake.tick) / shake.ticks);
    for (const auto& holder : view.getItemsHolder()) {
        if (holder->hasName(Slots::LEG_1) || holder->hasName(Slots::LEG_2) || holder->hasName(Slots::HARPOON)) continue;
        const double share = torsoSwings && !holder->hasName(Slots::TORSO) ? PUSHED_WEAPONS / PUSHED_TORSO : 1;
        place(*holder, {shake.offset.x * left * share, shake.offset.y * left});
    }
}

// Feet that come down.

void MechHits::activateBumpAnimation(bool resumeBreathing) {
    if (_bumpHeight <= 0) return;
    if (!_bump) view.addActiveAnimation("bumpAnimation");
    _bump = Shake{0, int32_t(_bumpTicks), {0, _bumpHeight}};
    _resumeBreathing = resumeBreathing;
    shakeAll(*_bump, false);
}

void MechHits::bumpAnimationHandler() {
    if (!_bump) return;
    ++_bump->tick;
    shakeAll(*_bump, false);
    if (_bump->tick <= _bump->ticks) return;
    _bump.reset();
    view.removeActiveAnimation("bumpAnimation");
    if (_resumeBreathing) view.breathing->resumeBreathing();
}

// Being hit.

void MechHits::activateGetHitAnimation(bool fromFront, bool fromBack, bool fromAbove) {
    if (_pushed || _distance <= 0) return;
    if (!_hit) begin("getHitAnimation", view.shutDownActive);
    _hit = Shake{0, int32_t(_hitTicks), {fromFront ? -_distance : fromBack ? _distance : 0, fromAbove ? _distance : 0}};
    shakeAll(*_hit, false);
}

void MechHits::getHitAnimationHandler() {
    constexpr int32_t TICKS_AT_REST = 3;
    if (!_hit) return;
    ++_hit->tick;
    shakeAll(*_hit, false);
    if (_hit->tick < _hit->ticks + TICKS_AT_REST) return;
    _hit.reset();
    end("getHitAnimation");
}

// Being pushed: torso and weapons swing against each other.

void MechHits::activateGetPushedAnimation(bool fromBehind) {
    if (std::exchange(_hit, {})) view.removeActiveAnimation("getHitAnimation");
    if (!_pushed) begin("getPushedAnimation", view.shutDownActive);
    const bool isFast = KrDataManager::gi()->gameOptions->generalSpeedRatio() == GameOptions::GENERAL_SPEED_RATIO_DOUBLE;
    _pushed = Shake{0, isFast ? PUSHED_TICKS / 2 : PUSHED_TICKS, {fromBehind ? PUSHED_TORSO : -PUSHED_TORSO, 0}};
    shakeAll(*_pushed, true);
}

void MechHits::getPushedAnimationHandler() {
    if (!_pushed) return;
    ++_pushed->tick;
    shakeAll(*_pushed, true);
    if (_pushed->tick < _pushed->ticks) return;
    _pushed.reset();
    end("getPushedAnimation");
}
