/*
 * Gives the motions of a mech's picture their common tools: finding parts by bit mask, applying
 * lists of moves tick by tick, and pausing and resuming the breathing around an animation. Changes
 * go straight to the view's holders, which the other motions share.
 */
#include "client/mech/view/MechAnimation.h"

#include "client/game/GameOptions.h"
#include "client/game/KrDataManager.h"
#include "client/items/KrItem.h"
#include "client/mech/view/MechBreathing.h"
#include "client/mech/view/MechShutdown.h"

namespace {
using Mech = KrMechStructure;

/// In the order of their bits.
constexpr std::array<std::string_view, 9> PARTS{Mech::TORSO,         Mech::LEG_1,         Mech::LEG_2,
                                                Mech::SIDE_WEAPON_1, Mech::SIDE_WEAPON_2, Mech::SIDE_WEAPON_3,
                                                Mech::SIDE_WEAPON_4, Mech::TOP_WEAPON_1,  Mech::TOP_WEAPON_2};
}

uint32_t parts::of(std::string_view holderName) {
    const auto found = std::ranges::find(PARTS, holderName);
    // The place in PARTS gives the bit: LEG_2 is at index 2, so 1 << 2 = 4, which must match
    // parts::LEG_2.
    return found == PARTS.end() ? 0 : 1u << (found - PARTS.begin());
}

// Needs a matching end with the same name, which undoes the two steps in reverse order.
void MechAnimation::begin(std::string_view name) {
    view.breathing->pauseBreathingAndRemoveTeasers();
    view.addActiveAnimation(name);
}

void MechAnimation::end(std::string_view name) {
    view.removeActiveAnimation(name);
    view.breathing->resumeBreathing();
}

void MechAnimation::each(uint32_t parts, const std::function<void(Holder&)>& change) const {
    // Skips empty holders and those without an origin, so the callbacks may read both.
    for (const auto& holder : view.getItemsHolder())
        if (holder->item && holder->origin && parts & parts::of(holder->name())) change(*holder);
}

void MechAnimation::play(std::span<const MechMove> moves, int tick, double size) const {
    for (const MechMove& move : moves) {
        // Both ends are included, and moves whose ticks overlap add up.
        if (tick < move.first || tick > move.last) continue;
        each(move.parts, [&](Holder& part) {
            // With y = -10, fall = 2 and first = 5, the part moves by -10, -8 and -6 in ticks 5, 6
            // and 7.
            part.moveBy(size * move.x, size * (move.y + move.fall * (tick - move.first)));
            part.setRotation(part.rotation() + move.turn);
            part.setScale(part.scaleX() + move.widen, part.scaleY() + move.stretch);
        });
        // Sets the y of both legs anew from their origins, which replaces what this move has added
        // to it.
        if (move.stretch != 0) keepFeetDown();
    }
}

void MechAnimation::keepFeetDown() const {
    // A leg 200 high at a scale of 0.9 is lowered by 20.
    each(parts::LEGS, [](Holder& leg) { leg.setY(leg.origin->y + leg.ownBounds().height * (1 - leg.scaleY())); });
}

Point MechAnimation::restOf(const Holder& part) const {
    const MechShutdown::Sag sag = view.shutdown->sagOf(part.name());
    return {part.origin->x + sag.x, part.origin->y + sag.y};
}

Clip* MechAnimation::pictureOf(std::string_view slotName) const {
    const auto holder = view.holder(slotName);
    return holder && holder->item ? holder->item->itemGrp.get() : nullptr;
}

// The ratio is stored in the view, so isFast changes for its other animations as well.
void MechAnimation::latchSpeed() const { view.speedRatio = KrDataManager::gi()->gameOptions->generalSpeedRatio(); }
