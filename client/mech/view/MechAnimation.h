#pragma once

#include "client/mech/view/KrMechView.h"

#include <span>

/// Parts of a mech as its motions name them; several are joined with |.
namespace parts {
constexpr uint32_t TORSO = 1, LEG_1 = 2, LEG_2 = 4, SIDE_1 = 8, SIDE_2 = 16, SIDE_3 = 32, SIDE_4 = 64, TOP_1 = 128, TOP_2 = 256;
constexpr uint32_t LEGS = LEG_1 | LEG_2, FRONT_SIDES = SIDE_1 | SIDE_3, BACK_SIDES = SIDE_2 | SIDE_4, SIDES = FRONT_SIDES | BACK_SIDES;
constexpr uint32_t TOPS = TOP_1 | TOP_2, WEAPONS = SIDES | TOPS, BODY = TORSO | WEAPONS;
constexpr uint32_t side(uint32_t number) { return SIDE_1 << (number - 1); } ///< 1 to 4
uint32_t of(std::string_view holderName);                                   ///< 0 for one that no motion names
}

/// What some parts do in every tick from the first to the last, beginning where they are. A whole motion is a list of these.
struct MechMove {
    int first, last;
    uint32_t parts;
    double x = 0, y = 0;
    double turn = 0;    ///< degrees
    double stretch = 0; ///< of the height; feet stay on the ground
    double fall = 0;    ///< what `y` grows by from tick to tick
    double widen = 0;
};

/// One kind of motion of a mech's picture. Its handlers run every tick, in the picture's order, and do nothing while nothing moves.
class MechAnimation {
protected:
    using Holder = KrMechView::ItemHolder;
    using Slots = KrMechStructure;

    explicit MechAnimation(KrMechView& owner) : view(owner) {}

    // Most animations begin with a mech that stands still, and end with one that breathes on.
    void begin(std::string_view name);
    void end(std::string_view name);

    void play(std::span<const MechMove> moves, int tick, double size = 1) const; ///< of the ways, not of the turns
    void each(uint32_t parts, const std::function<void(Holder&)>& change) const; ///< of those that the mech has
    void keepFeetDown() const;                                                   ///< after the legs have changed their height
    Point restOf(const Holder& part) const;                                      ///< where it hangs while nothing moves it
    Clip* pictureOf(std::string_view slotName) const;                            ///< the item's; nothing in an empty slot

    // An animation that follows the game's speed asks for it when it begins, and keeps it.
    void latchSpeed() const;
    bool isFast() const { return view.speedRatio == 2; }

    KrMechView& view;
};
