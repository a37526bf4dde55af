/*
 * Plays blows with the sword, the wand and the leg from tables of small changes per tick. The two
 * weapons share one path: strike stores which arm it is and what to call, and step, called from
 * their handlers, moves everything on by a tick. The stomp keeps a counter of its own and plays a
 * plain score. Turns are added to the present rotation, so those of a table must sum to zero for
 * an arm to end where it began.
 */
#include "client/mech/view/MechMelee.h"

#include "client/mech/view/MechBreathing.h"
#include "client/mech/view/MechHits.h"

using namespace parts;

namespace {
/// How far the arm turns in every tick, and how far the body turns with it.
struct Turn {
    int first, last;
    double arm, body;
};
}

/// An arm in front of the torso makes a step with its blow; one behind it only strikes.
struct MechMelee::Blow {
    std::span<const Turn> turns;
    std::span<const MechMove> step;
    // Each is a tick, and both ends lie one past the last move: the normal sword's turns stop at
    // 40 and its step at 50, hence 41 and 51.
    int hit, end, endWithStep;
    int lightFades; ///< the first tick
    double light;   ///< that it changes by in a tick
};

namespace {
// Ten ticks of -10 draw the arm back by 100, ten of 18 swing it through 180, and twenty of -4 undo
// the remaining 80.
constexpr Turn SWORD[]{{1, 10, -10, -1}, {11, 20, 18, 2}, {21, 40, -4, -0.5}};
constexpr MechMove STEP[]{{1, 5, LEG_1, 10, -2},    {6, 10, LEG_1, 10, 2},   {1, 5, BODY, 5, -2},    {6, 10, BODY, 5, 2},
                          {41, 45, LEG_1, -10, -2}, {46, 50, LEG_1, -10, 2}, {41, 45, BODY, -5, -2}, {46, 50, BODY, -5, 2}};
constexpr Turn FAST_SWORD[]{{1, 5, -20, -2}, {6, 10, 36, 4}, {11, 20, -8, -1}};
constexpr double DOWN = 10 / 3.; // three ticks down for two up
constexpr MechMove FAST_STEP[]{{1, 2, LEG_1, 25, -5},    {3, 5, LEG_1, 20, DOWN},    {1, 2, BODY, 12.5, -5},    {3, 5, BODY, 10, DOWN},
                               {21, 22, LEG_1, -25, -5}, {23, 25, LEG_1, -20, DOWN}, {21, 22, BODY, -12.5, -5}, {23, 25, BODY, -10, DOWN}};
constexpr Turn WAND[]{{1, 10, -10, -1}, {21, 40, 5, 0.5}}; // raised, held, lowered
constexpr MechMove STOMP[]{{1, 20, LEG_1, 0, -2}, {1, 20, BODY, 0, -1}, {21, 25, LEG_1, 0, 8}, {21, 25, BODY, 0, 4}};
constexpr MechMove FAST_STOMP[]{{1, 10, LEG_1, 0, -4}, {1, 10, BODY, 0, -2}, {11, 13, LEG_1, 0, 40 / 3.}, {11, 13, BODY, 0, 20 / 3.}};
constexpr double BRIGHT = 0.8;
}

void MechMelee::strike(std::string_view name, std::optional<Striking>& state, Striking striking) {
    latchSpeed();
    begin(name);
    state = std::move(striking);
}

void MechMelee::step(std::string_view name, std::optional<Striking>& state, const Blow& blow) {
    if (!state) return;
    const int tick = ++state->tick;
    const uint32_t arm = side(state->arm);
    const bool makesStep = arm & FRONT_SIDES;
    if (makesStep) play(blow.step, tick, view.stepSize());
    for (const Turn& turn : blow.turns) {
        if (tick < turn.first || tick > turn.last) continue;
        each(arm, [&](Holder& part) { part.setRotation(part.rotation() + turn.arm); });
        each(BODY & ~arm, [&](Holder& part) { part.setRotation(part.rotation() + turn.body); });
    }
    const Clip* weapon = pictureOf("sideWeapon" + std::to_string(state->arm));
    if (Node* light = weapon ? weapon->find("mcLight") : nullptr) {
        // From dark, at 0.1 a tick, the light is full at tick 8; fading from tick 32, it is gone
        // by 39, before the blow ends.
        if (tick <= blow.turns.front().last) light->setAlpha(std::min(BRIGHT, light->alpha() + blow.light));
        if (tick >= blow.lightFades) light->setAlpha(std::max(0.0, light->alpha() - blow.light));
    }
    // Emptied as it is taken, so a blow hits once; the empty callback is also how endAfterBlow
    // knows that the arm has struck. It is called last, when the state is settled.
    Answer<> hit = tick >= blow.hit ? std::exchange(state->hit, {}) : Answer<>();
    if (tick >= (makesStep ? blow.endWithStep : blow.end)) {
        const bool resumesBreathing = std::exchange(state, {})->resumesBreathing;
        view.removeActiveAnimation(name);
        if (resumesBreathing) view.breathing->resumeBreathing();
    }
    hit();
}

void MechMelee::endAfterBlow() {
    for (const auto& [name, state] : {std::pair("sword", &_sword), {"wand", &_wand}}) {
        // A blow yet to hit is left to run, or its callback would be lost. One begun without a
        // callback counts as struck from the start.
        if (!*state || (*state)->hit) continue;
        const Clip* weapon = pictureOf("sideWeapon" + std::to_string((*state)->arm));
        if (Node* light = weapon ? weapon->find("mcLight") : nullptr) light->setAlpha(0);
        state->reset();
        view.removeActiveAnimation(name);
    }
}

void MechMelee::activateSword(uint32_t sideWeapon, Answer<> hit, bool resumeBreathing) {
    strike("sword", _sword, {sideWeapon, std::move(hit), resumeBreathing});
}
void MechMelee::swordHandler() {
    static constexpr Blow NORMAL{SWORD, STEP, 13, 41, 51, 32, 0.1}, FAST{FAST_SWORD, FAST_STEP, 7, 21, 26, 16, 0.2};
    step("sword", _sword, isFast() ? FAST : NORMAL);
}

void MechMelee::activateWand(uint32_t sideWeapon, Answer<> hit, bool resumeBreathing) {
    strike("wand", _wand, {sideWeapon, std::move(hit), resumeBreathing});
}
void MechMelee::wandHandler() {
    static constexpr Blow BLOW{WAND, STEP, 13, 41, 51, 32, 0.1};
    step("wand", _wand, BLOW);
}

void MechMelee::activateStomp(Answer<> hit) {
    if (_stomp) return;
    latchSpeed();
    begin("stomp");
    _stomp = 0;
    _stompHit = std::move(hit);
}

void MechMelee::stompHandler() {
    if (!_stomp) return;
    const std::span<const MechMove> moves = isFast() ? std::span<const MechMove>(FAST_STOMP) : STOMP;
    // The last move in the score must also be the last to end, for it sets the length: 25 ticks,
    // or 13 when fast. The call after that ends the stomp.
    if (++*_stomp <= moves.back().last) return play(moves, *_stomp, view.stepSize());
    _stomp.reset();
    view.removeActiveAnimation("stomp");
    view.hits->activateBumpAnimation(true);
    _stompHit();
}
