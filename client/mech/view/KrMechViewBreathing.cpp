/*
 * Moves torso, weapons and legs gently up and down while a mech stands still. activateBreathing
 * puts the parts at rest and restarts the count; breathe then advances it by one per call and
 * derives each position from the holder's origin, so errors don't add up. Holders without an item
 * or an origin are left alone.
 */
#include "client/game/GameOptions.h"
#include "client/game/KrDataManager.h"
#include "client/items/KrItem.h"
#include "client/mech/view/KrMechView.h"

namespace {
using Mech = KrMechStructure;
constexpr int BREATH = 80; // ticks; one more passes before the next
constexpr double MOTION = 2.5, LEG_STRETCH = 0.05;

/// How far an item moves at the height of a breath, in shares of the motion.
struct Sway {
    std::string_view holder;
    double x, y;
};
// At full depth the torso rises by 1.2 * 2.5 = 3.
constexpr std::array<Sway, 7> SWAYS{{{Mech::TORSO, 0, -1.2},
                                     {Mech::SIDE_WEAPON_1, -1, 0},
                                     {Mech::SIDE_WEAPON_2, 1, 0},
                                     {Mech::SIDE_WEAPON_3, -1, 0},
                                     {Mech::SIDE_WEAPON_4, 1, 0},
                                     {Mech::TOP_WEAPON_1, -0.75, -1},
                                     {Mech::TOP_WEAPON_2, 0.75, -1}}};
// Replaces the sideways sway of such weapons with a rise of 5 * 2.5 = 12.5.
constexpr Sway WITH_LEGS{"", 0, -5}; // of side weapons that the legs carry
}

void KrMechView::rest(std::string_view holderName) {
    const auto holder = this->holder(holderName);
    if (!holder->item || !holder->origin) return;
    holder->setPosition(*holder->origin);
    holder->setRotation(0);
    holder->setScale(1);
}

void KrMechView::restTorsoAndWeapons() {
    for (const Sway& sway : SWAYS) rest(sway.holder);
}

void KrMechView::restAll() {
    restTorsoAndWeapons();
    rest(Mech::LEG_1);
    rest(Mech::LEG_2);
}

void KrMechView::activateBreathing() {
    _isBreathing = _canBreathe && _mechStructure && _mechStructure->canBeDisplayed();
    _breath = 0;
    if (_isBreathing) restAll();
}

void KrMechView::breathe() {
    // With the effect switched off the count stands still and resumes where it was.
    if (!_isBreathing || !dataM->gameOptions->breathingEffect) return;
    // Call 81 only resets the count, which makes the pause between two breaths.
    if (++_breath > BREATH) {
        _breath = 0;
        return;
    }
    if (_breath == BREATH) return restTorsoAndWeapons();
    // Rises evenly from 0 to 1 and falls again: 0.5 at tick 20, 1 at tick 40, 0.5 at tick 60.
    const double depth = 1 - std::abs(_breath - BREATH / 2) / (BREATH / 2.);
    for (const Sway& each : SWAYS) {
        const auto holder = this->holder(each.holder);
        if (!holder->item || !holder->origin) continue;
        const Sway& sway = _sideWeaponsOnLegs && each.holder.starts_with(Mech::SIDE_WEAPON) ? WITH_LEGS : each;
        holder->setPosition(holder->origin->x + sway.x * MOTION * depth, holder->origin->y + sway.y * MOTION * depth);
    }
    for (const std::string_view name : {Mech::LEG_1, Mech::LEG_2}) {
        const auto leg = holder(name);
        if (!leg->item || !leg->origin) continue;
        leg->setScaleY(1 + LEG_STRETCH * depth);
        // Must follow the scaling, as height() has to include the stretch. A leg that grows from
        // 200 to 210 moves up by 10.
        leg->setY(leg->origin->y + _legHeight - leg->height()); // the feet stay where they are
    }
}
