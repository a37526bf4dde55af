/*
 * Shows a mech that shuts down and rises again, trembles with heat, or slumps when beaten. Each of
 * the three has its own counter, moved on by its own handler. Sinking and rising place the parts
 * afresh in every tick, measured from where they were built, while sagOf gives the offsets for the
 * states that last: down and beaten.
 */
#include "client/mech/view/MechShutdown.h"

#include "client/mech/view/MechBreathing.h"
#include "client/mech/view/MechHits.h"

namespace {
using Mech = KrMechStructure;
constexpr double DEPTH = 10; // of the feet, which step apart, and of what hangs on them, of the usual size
constexpr int PHASE = 5, FAST_PHASE = 3;
constexpr int SLUMP = 19;
constexpr MechShutdown::Sag SLUMP_BODY{0, 0.5, 0.4}, SLUMP_ARMS{0, 0.5, 0.8}; // a tick
}

bool MechShutdown::hasDarkness() const {
    const Clip* torso = pictureOf(Mech::TORSO);
    return torso && torso->find("mcShutdown");
}

void MechShutdown::showDarkness(double alpha) const {
    if (hasDarkness()) pictureOf(Mech::TORSO)->find("mcShutdown")->setAlpha(alpha);
}

bool MechShutdown::isMoving() const { return _stage == Stage::Sinking || _stage == Stage::Rising; }
bool MechShutdown::isOut() const { return _stage != Stage::Up || _slump; }

// Being beaten comes first, but for the body only; the legs still follow the stage. After the full
// 19 ticks an arm hangs 9.5 steps lower and is turned by 15.2. Otherwise a mech on its way down or
// up gets zero, since shutDownHandler places its parts.
MechShutdown::Sag MechShutdown::sagOf(std::string_view holderName) const {
    const uint32_t part = parts::of(holderName);
    if (_slump && part & parts::BODY) {
        const Sag& each = part & parts::SIDES ? SLUMP_ARMS : SLUMP_BODY;
        return {each.x * *_slump * view.stepSize(), each.y * *_slump * view.stepSize(), each.turn * *_slump};
    }
    if (_stage != Stage::Down) return {};
    const double depth = DEPTH * view.stepSize();
    if (part & parts::LEGS) return {part == parts::LEG_1 ? -depth : depth, 0, 0};
    return {0, part ? depth : 0, 0};
}

// Cooling: one foot steps out, then the other, then the body sinks.

void MechShutdown::activateShutdown() {
    if (!hasDarkness()) return;
    latchSpeed();
    // This clears the flag and the active animation, so it must come before both are set.
    standUp();
    view.breathing->pauseBreathingAndRemoveTeasers();
    view.shutDownActive = true;
    if (view.hits->hasBumpParameters()) startMoving(Stage::Sinking);
}

void MechShutdown::deactivateShutdown(Answer<> ended) {
    view.shutDownActive = false;
    if (hasDarkness() && view.hits->hasBumpParameters()) {
        _risen = std::move(ended);
        return startMoving(Stage::Rising);
    }
    showDarkness(0);
    ended();
}

void MechShutdown::standUp() {
    view.shutDownActive = false;
    view.removeActiveAnimation("shutDown");
    _stage = Stage::Up;
    showDarkness(0);
}

void MechShutdown::startMoving(Stage stage) {
    _stage = stage;
    _tick = 0;
    view.addActiveAnimation("shutDown");
}

void MechShutdown::shutDownHandler() {
    if (!isMoving()) return;
    const int phase = isFast() ? FAST_PHASE : PHASE;
    ++_tick;
    const auto depth = [&](int earlierPhases) {
        // Each part waits for its own phase: at tick 7, with phases of 5, the first foot has gone
        // all the way, the second 0.4 of it, and the body hasn't begun. Rising keeps this order,
        // feet first.
        const double done = std::clamp(double(_tick) / phase - earlierPhases, 0.0, 1.0);
        return DEPTH * view.stepSize() * (_stage == Stage::Sinking ? done : 1 - done);
    };
    each(parts::LEG_1, [&](Holder& leg) { leg.setX(leg.origin->x - depth(0)); });
    each(parts::LEG_2, [&](Holder& leg) { leg.setX(leg.origin->x + depth(1)); });
    each(parts::BODY, [&](Holder& part) { part.setY(part.origin->y + depth(2)); });
    if (_tick <= 3 * phase) return;
    view.removeActiveAnimation("shutDown");
    const bool isDown = _stage == Stage::Sinking;
    _stage = isDown ? Stage::Down : Stage::Up;
    showDarkness(isDown);
    if (isDown) return;
    view.breathing->resumeBreathing();
    _risen();
}

// Beaten: it slumps, once it has taken the last blow.

void MechShutdown::activateDefeated() {
    if (!_slump) _slump = 0;
}

void MechShutdown::defeatedHandler() {
    // Waits until a hit or push is over. At 19 the count stops and stays, and with it the slump.
    if (!_slump || *_slump >= SLUMP || view.hits->isActive()) return;
    if (*_slump == 0) {
        begin("defeated");
        showDarkness(1);
    }
    ++*_slump;
    view.breathing->resetBreathing_torsoAndWeapons();
}

// Too hot: it trembles.

void MechShutdown::activateOverheat(double ticks, Answer<> ended) {
    if (_overheat) return;
    begin("overheat");
    _overheat = 0;
    _overheatTicks = ticks;
    _cooled = std::move(ended);
}

void MechShutdown::overheatHandler() {
    if (!_overheat) return;
    ++*_overheat;
    if (*_overheat <= _overheatTicks) return view.moveBy(*_overheat % 2 ? -1 : 1, 0);
    // An odd count ends one to the left: 5 ticks give -1, +1, -1, +1, -1.
    if (int(_overheatTicks) % 2) view.moveBy(1, 0); // back to where it stood
    _overheat.reset();
    view.removeActiveAnimation("overheat");
    _cooled();
}
