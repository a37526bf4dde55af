/*
 * Plays two scripted attacks, tick by tick, on a target position. Activating one stores its target
 * and callback, and finishHandler() then counts its ticks: the tables move body and legs, while
 * the code moves the whole view, hides the shadow in the air and reports the hit. The hit comes
 * before the animation is over, and until that end a second call for the same attack is ignored,
 * its callback included.
 */
#include "client/mech/view/MechFinishes.h"

using namespace parts;

namespace {
/// Crouches, shoots up out of sight, comes down on the other one, and rises from its knees.
constexpr MechMove CROUCH[]{{1, 10, BODY, 0, 3},   {1, 10, LEGS, 0, 0, 0, -0.03}, {11, 11, BODY, 0, -30},  {11, 11, LEGS, 0, 0, 0, 0.3},
                            {56, 56, BODY, 0, 30}, {56, 56, LEGS, 0, 0, 0, -0.3}, {56, 75, BODY, 0, -1.5}, {56, 75, LEGS, 0, 0, 0, 0.015}};
// Ten ticks of 75 each way, so the 750 up and the 750 down cancel out. Any change must keep such
// sums at zero, or the parts end up displaced.
constexpr MechMove LEAP[]{{11, 20, BODY | LEGS, 0, -75}, {46, 55, BODY | LEGS, 0, 75}};
// The sideways jump at 33 falls between the last tick of rising, 20, and the first of coming down,
// 46. The last move ends at 75, hence 76.
constexpr int LEAVES_GROUND = 11, CROSSES = 33, LANDS = 55, RISEN = 76;

/// Winds up, flies low over the ground, strikes on the way, and slides to a halt.
constexpr MechMove DASH[]{{1, 10, BODY, 0, 2},          {1, 10, LEGS, 0, 0, 0, -0.02},     {11, 11, BODY, 0, -20},
                          {11, 11, LEGS, 0, 0, 0, 0.2}, {11, 30, BODY, 0, -28.5, 0, 0, 3}, {11, 30, LEGS, 0, -28.5, 0, 0, 3},
                          {31, 31, BODY, 0, 20},        {31, 31, LEGS, 0, 0, 0, -0.2},     {31, 40, BODY, 0, -2},
                          {31, 40, LEGS, 0, 0, 0, 0.02}};
constexpr int DASHES = 11, STRIKES = 27, ARRIVES = 30, HALTED = 41;

// Added to the rotation every tick, and sums to zero: -100 in the wind-up, 150 in the blow, -50
// afterwards. The sword thus ends at the angle it began with.
double swordTurn(int tick) { return tick <= 10 ? -10 : tick <= 20 ? 0 : tick <= 30 ? 15 : tick <= 35 ? -10 : 0; }
}

void MechFinishes::activateFinish1(double targetX, Answer<> hit) {
    if (_leap) return;
    begin("finish1");
    _leap = Leap{targetX, std::move(hit)};
}

void MechFinishes::activateFinish7(uint32_t sword, double targetX, Answer<> hit) {
    if (_dash) return;
    begin("finish7");
    _dash = Leap{targetX, std::move(hit), sword};
}

void MechFinishes::finishHandler() {
    if (_leap) leap();
    if (_dash) dash();
}

void MechFinishes::leap() {
    // Counted up before use, so the first tick is 1, as in the tables.
    const int tick = ++_leap->tick;
    play(CROUCH, tick, view.stepSize());
    play(LEAP, tick); // as high for a dwarf, who would hang in the sky
    if (tick == LEAVES_GROUND) view.legsShadowHolder->setVisible(false);
    if (tick == CROSSES) view.setX(_leap->targetX);
    if (tick == LANDS) {
        view.legsShadowHolder->setVisible(true);
        // The callback is moved out first, so it can run only once. The leap itself goes on until
        // the mech has risen.
        return std::exchange(_leap->hit, {})();
    }
    if (tick < RISEN) return;
    _leap.reset();
    end("finish1");
}

void MechFinishes::dash() {
    const int tick = ++_dash->tick;
    play(DASH, tick, view.stepSize());
    each(side(_dash->sword), [=](Holder& sword) { sword.setRotation(sword.rotation() + swordTurn(tick)); });
    // The light gains a tenth per tick in the wind-up, stops at 0.8, and fades after the arrival.
    // Weapons without a picture or a light are skipped.
    if (const Clip* sword = pictureOf("sideWeapon" + std::to_string(_dash->sword)))
        if (Node* light = sword->find("mcLight"))
            light->setAlpha(std::clamp(light->alpha() + (tick <= 10 ? 0.1 : tick > ARRIVES ? -0.1 : 0), 0.0, 0.8));
    // Covers the remaining way in equal shares: 400 away at tick 11 gives 400 / 20 = 20 per tick.
    // At tick 30 the divisor is 1, so the mech arrives exactly, even if something else has moved
    // it meanwhile.
    if (tick >= DASHES && tick <= ARRIVES) view.moveBy((_dash->targetX - view.x()) / (ARRIVES - tick + 1), 0);
    if (tick == DASHES) view.legsShadowHolder->setVisible(false);
    if (tick == ARRIVES) {
        keepFeetDown();
        view.legsShadowHolder->setVisible(true);
    }
    if (tick == STRIKES) return std::exchange(_dash->hit, {})();
    if (tick < HALTED) return;
    _dash.reset();
    end("finish7");
}
