/*
 * Moves a standing mech's holders out and back in a cycle of ticks, measured from the origins that
 * its build gave them. Activation puts the mech at rest and starts the cycle. Other animations
 * pause it, which also returns everything to rest, and it starts over from the beginning once none
 * of them runs any more.
 */
#include "client/mech/view/MechBreathing.h"

#include "client/game/GameOptions.h"
#include "client/game/KrDataManager.h"
#include "client/mech/view/MechEquipping.h"
#include "client/mech/view/MechMelee.h"
#include "client/mech/view/MechShutdown.h"
#include "client/mech/view/MechTeases.h"
#include "client/mech/view/MechWeapons.h"

namespace {
using Mech = KrMechStructure;
constexpr int BREATH = 80; // ticks; one more passes before the next
constexpr double MOTION = 2.5, LEG_STRETCH = 0.05;

/// How far an item moves at the height of a breath, in shares of the motion.
struct Sway {
    std::string_view holder;
    double x, y;
};
constexpr std::array<Sway, 7> SWAYS{{{Mech::TORSO, 0, -1.2},
                                     {Mech::SIDE_WEAPON_1, -1, 0},
                                     {Mech::SIDE_WEAPON_2, 1, 0},
                                     {Mech::SIDE_WEAPON_3, -1, 0},
                                     {Mech::SIDE_WEAPON_4, 1, 0},
                                     {Mech::TOP_WEAPON_1, -0.75, -1},
                                     {Mech::TOP_WEAPON_2, 0.75, -1}}};
constexpr Sway WITH_LEGS{"", 0, -5}; // of side weapons that the legs carry
}

void MechBreathing::breathingResetItem(std::string_view holderName) {
    const auto holder = view.holder(holderName);
    // An aiming weapon is left alone, or the reset would undo its aim.
    if (!holder->item || !holder->origin || view.weapons->isAiming(holderName)) return;
    holder->setPosition(restOf(*holder));
    holder->setRotation(view.shutdown->sagOf(holderName).turn);
    holder->setScale(1);
}

void MechBreathing::resetBreathing_torsoAndWeapons() {
    for (const Sway& sway : SWAYS) breathingResetItem(sway.holder);
}

void MechBreathing::resetBreathing_legs() {
    breathingResetItem(Mech::LEG_1);
    breathingResetItem(Mech::LEG_2);
}

void MechBreathing::activateBreathing() {
    if (view.shutdown->isOut()) return;
    _isBreathing = view._canBreathe && view._mechStructure && view._mechStructure->canBeDisplayed();
    if (!_isBreathing) return;
    _isPaused = false;
    _breath = 0;
    resetBreathing_torsoAndWeapons();
    resetBreathing_legs();
}

/// Whatever still moves the mech does so when it ends. Only a bump, which others leave behind, has no say in it.
void MechBreathing::resumeBreathing() {
    const bool isActing = std::ranges::any_of(view.getActiveAnimations(), [](const auto& name) { return name != "bumpAnimation"; });
    if (_isBreathing && _isPaused && !isActing) activateBreathing();
}

void MechBreathing::pauseBreathingAndRemoveTeasers() {
    // The pause leaves _isBreathing set; that tells resumeBreathing() that there is a breath to
    // take up again.
    _isPaused = _isPaused || _isBreathing;
    removeTeasers();
}

void MechBreathing::removeTeasers() {
    resetBreathing_torsoAndWeapons();
    resetBreathing_legs();
    view.melee->endAfterBlow();
    view.teases->stop();
    view.removeAllTeaseActiveAnimations();
}

void MechBreathing::breathingHandler() {
    if (!_isBreathing || _isPaused || !KrDataManager::gi()->gameOptions->breathingEffect || view.equipping->isActive() || view.isLoading())
        return;
    if (++_breath > BREATH) {
        _breath = 0;
        return;
    }
    // The depth would be 0 here, so the last step is a full reset, which also restores turn and
    // scale.
    if (_breath == BREATH) return resetBreathing_torsoAndWeapons();
    // Rises evenly to 1 at tick 40 and falls again, so ticks 20 and 60 both give 0.5. At tick 40
    // the torso stands 3 above its origin, from -1.2 * 2.5.
    const double depth = 1 - std::abs(_breath - BREATH / 2) / (BREATH / 2.);
    for (const Sway& each : SWAYS) {
        const auto holder = view.holder(each.holder);
        if (!holder->item || !holder->origin) continue;
        // Side weapons that the legs carry don't spread sideways but rise, by 12.5 at full depth.
        const Sway& sway = view._sideWeaponsOnLegs && each.holder.starts_with(Mech::SIDE_WEAPON) ? WITH_LEGS : each;
        holder->setPosition(holder->origin->x + sway.x * MOTION * depth, holder->origin->y + sway.y * MOTION * depth);
    }
    each(parts::LEGS, [=](Holder& leg) { leg.setScaleY(1 + LEG_STRETCH * depth); });
    keepFeetDown();
}
