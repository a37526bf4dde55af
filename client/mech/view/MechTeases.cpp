/*
 * Plays the small scenes of a mech: it shakes, marches, jumps, bows and more. Each scene is an
 * entry in a table of scores, and the handler plays one tick of it at a time until its end, then
 * calls back. Only one tease runs at a time, held in a number and a tick that activation sets and
 * stop clears. The jump, the walk and the triumph need extra steps beyond their scores, which the
 * handler and activation add by number.
 */
#include "client/mech/view/MechTeases.h"

#include "client/mech/view/MechBreathing.h"
#include "client/mech/view/MechHits.h"
#include "client/mech/view/MechMelee.h"
#include "client/mech/view/MechShutdown.h"
#include "client/mech/view/MechWalk.h"
#include "client/mech/view/MechWeapons.h"
#include "client/sound/KrSoundManager.h"
#include "runtime/base/Chance.h"

using namespace parts;

namespace {
// Columns: first and last tick, parts, then what each tick changes: x, y, turn, stretch, fall, widen.

/// Crouches, and shakes its torso at you.
constexpr MechMove SHAKE[]{{1, 7, TORSO, 0, 2},     {1, 7, WEAPONS, 0, 0.6},  {1, 7, LEG_1, -1},          {1, 7, LEG_2, 1},
                           {5, 7, FRONT_SIDES, -3}, {5, 7, BACK_SIDES, 3},    {8, 8, TORSO, 3},           {9, 11, TORSO, -2},
                           {12, 14, TORSO, 2},      {15, 17, TORSO, -2},      {18, 20, TORSO, 2},         {21, 23, TORSO, -2},
                           {24, 24, TORSO, 3},      {25, 31, TORSO, 0, -2},   {25, 31, WEAPONS, 0, -0.6}, {25, 31, LEG_1, 1},
                           {25, 31, LEG_2, -1},     {25, 27, FRONT_SIDES, 3}, {25, 27, BACK_SIDES, -3}};
/// Leans back, and weighs its weapons.
constexpr MechMove WEIGH_FRONT[]{{1, 8, FRONT_SIDES, 0, 0, -10}, {9, 10, FRONT_SIDES, 0, -3},    {11, 13, FRONT_SIDES, 0, 3},
                                 {14, 16, FRONT_SIDES, 0, -3},   {17, 19, FRONT_SIDES, 0, 3},    {20, 22, FRONT_SIDES, 0, -3},
                                 {23, 25, FRONT_SIDES, 0, 3},    {26, 33, FRONT_SIDES, 0, 0, 10}};
// Kept apart from the front arms so that the twelfth tease can play it alone; the second plays
// both at once.
constexpr MechMove WEIGH_BACK[]{{1, 8, TORSO | TOPS, 0, 0, -1}, {1, 8, BACK_SIDES, 0, 0, -4}, {9, 10, BACK_SIDES, 0, -2},
                                {11, 13, BACK_SIDES, 0, 2},     {14, 16, BACK_SIDES, 0, -2},  {17, 19, BACK_SIDES, 0, 2},
                                {20, 22, BACK_SIDES, 0, -2},    {23, 25, BACK_SIDES, 0, 2},   {26, 33, BACK_SIDES, 0, 0, 4},
                                {26, 33, TORSO | TOPS, 0, 0, 1}};
/// Marches on the spot. This is one of its three times; the arms stay up for all.
constexpr int MARCH = 12;
// Every part comes back within the 12 ticks (a leg goes up 9 and down 9), so the score can begin
// again without a jolt.
constexpr MechMove MARCH_STEP[]{{1, 3, LEG_1, 0, -3},  {1, 3, TORSO, 0, 2},    {1, 3, FRONT_SIDES, 0, 3},
                                {4, 6, LEG_1, 0, 3},   {4, 6, TORSO, 0, -2},   {4, 6, FRONT_SIDES, 0, -3},
                                {7, 9, LEG_2, 0, -3},  {7, 9, TORSO, 0, 2},    {7, 9, BACK_SIDES, 0, 3},
                                {10, 12, LEG_2, 0, 3}, {10, 12, TORSO, 0, -2}, {10, 12, BACK_SIDES, 0, -3}};
// Counted over the whole tease, not the round: three rounds take 36 ticks, and only then, from 37
// to 40, do the arms come down.
constexpr MechMove MARCH_ARMS[]{{1, 4, SIDES, 0, 0, -5}, {1, 4, TOPS, 0, 0, -1}, {37, 40, SIDES, 0, 0, 5}, {37, 40, TOPS, 0, 0, 1}};
/// Stretches a leg out, and draws it back; twice.
constexpr int STEP = 18;
// In one round the leg goes out 12 times 3 and back 6 times 6, so it is home at tick 18, and the
// second round starts from there.
constexpr MechMove STEP_OUT[]{{1, 6, LEG_1, 3, -3}, {7, 12, LEG_1, 3, 3},       {1, 12, TORSO | TOPS, 2}, {1, 12, SIDES, 1.5},
                              {13, 18, LEG_1, -6},  {13, 18, TORSO | TOPS, -4}, {13, 18, SIDES, -3}};
/// Puffs itself up.
constexpr MechMove PUFF[]{{1, 10, TORSO, 1, 0.5, 0, 0, 0, 0.01},
                          {1, 10, LEG_1, -0.5},
                          {1, 10, LEG_2, 0.5},
                          {1, 10, SIDES, -0.5, 0.25},
                          {1, 10, TOPS, -0.25},
                          {31, 40, TORSO, -1, -0.5, 0, 0, 0, -0.01},
                          {31, 40, LEG_1, 0.5},
                          {31, 40, LEG_2, -0.5},
                          {31, 40, SIDES, 0.5, -0.25},
                          {31, 40, TOPS, 0.25}};
/// Bends forward, and taps a foot.
constexpr MechMove TAP[]{{1, 5, TORSO, 0, 0, 3},    {1, 5, SIDES, 0, 0, 2},    {1, 5, TOPS, 0, 0, 1},     {6, 10, LEG_2, 0, 0, 1},
                         {11, 14, LEG_2, -2},       {15, 18, LEG_2, 2},        {19, 22, LEG_2, -2},       {23, 26, LEG_2, 2},
                         {27, 30, LEG_2, -2},       {31, 34, LEG_2, 2},        {35, 38, LEG_2, -2},       {39, 42, LEG_2, 2},
                         {43, 47, TORSO, 0, 0, -3}, {43, 47, LEG_2, 0, 0, -1}, {43, 47, SIDES, 0, 0, -2}, {43, 47, TOPS, 0, 0, -1}};
/// Steps out, shakes its arms, and leans back as the winner.
constexpr MechMove TRIUMPH[]{{1, 6, LEG_1, 1.5, -3},
                             {7, 12, LEG_1, 1.5, 3},
                             {13, 18, LEG_1, -1.5, -3},
                             {19, 24, LEG_1, -1.5, 3},
                             {1, 12, TORSO, 2},
                             {1, 12, WEAPONS, 1},
                             {13, 24, TORSO, -2},
                             {13, 24, WEAPONS, -1},
                             {25, 31, LEG_2, 1, -3},
                             {32, 38, LEG_2, 1, 3},
                             {25, 37, TORSO, 1},
                             {25, 37, WEAPONS, 0.5},
                             {38, 40, FRONT_SIDES, 7},
                             {38, 40, BACK_SIDES, -7},
                             {41, 43, FRONT_SIDES, -7},
                             {41, 43, BACK_SIDES, 7},
                             {44, 46, FRONT_SIDES, 7},
                             {44, 46, BACK_SIDES, -7},
                             {47, 49, FRONT_SIDES, -7},
                             {47, 49, BACK_SIDES, 7},
                             {50, 52, FRONT_SIDES, 7},
                             {50, 52, BACK_SIDES, -7},
                             {53, 55, FRONT_SIDES, -7},
                             {53, 55, BACK_SIDES, 7},
                             {56, 62, TORSO, -2, 0, -2},
                             {56, 62, FRONT_SIDES, 0, 0, -8},
                             {56, 62, BACK_SIDES, 0, 0, -5},
                             {56, 62, TOP_1, 0, 0, -3},
                             {56, 62, TOP_2, 0, 0, -2}};
/// Throws its weapons up, and catches them.
constexpr MechMove JUGGLE[]{{1, 10, BODY, 0, 1},
                            {1, 10, LEGS, 0, 0, 0, -0.01},
                            {11, 13, TORSO | TOPS, 0, -5},
                            {11, 13, LEGS, 0, 0, 0, 0.05},
                            {14, 18, TORSO | TOPS, 0, 1},
                            {14, 18, LEGS, 0, 0, 0, -0.01},
                            {11, 33, SIDES, 0, -22, 360 / 23., 0, 2},
                            {34, 38, SIDES, 0, -2}};
/// Jumps for joy; the second time without the crouch.
constexpr int SPRINGS = 11, LANDS = 32, RECOVERED = 43;
// The crouch of 30 is undone at tick 11, and 33 to 43 crouch and recover once more. So the body
// and legs are level after tick 11 and after tick 43 alike, which is why the second jump can start
// at 12.
constexpr MechMove JUMP[]{{1, 10, BODY, 0, 3},
                          {1, 10, LEGS, 0, 0, 0, -0.03},
                          {11, 11, BODY, 0, -30},
                          {11, 11, LEGS, 0, 0, 0, 0.3},
                          {12, 32, BODY | LEGS, 0, -25, 0, 0, 2.5},
                          {33, 33, BODY, 0, 30},
                          {33, 33, LEGS, 0, 0, 0, -0.3},
                          {34, 43, BODY, 0, -3},
                          {34, 43, LEGS, 0, 0, 0, 0.03}};
/// Bows.
constexpr MechMove BOW[]{{1, 5, TORSO, 1, 0.5, 3},      {1, 5, SIDES, 1, 0.5, 2},      {1, 5, TOPS, 1, 0.5, 1},
                         {43, 47, TORSO, -1, -0.5, -3}, {43, 47, SIDES, -1, -0.5, -2}, {43, 47, TOPS, -1, -0.5, -1}};

/// A tease is a score or two. What repeats begins again every so many ticks.
struct Tease {
    // The first score begins again if repeatsEvery isn't 0; the second runs through just once, by
    // the tick of the whole tease. An end further on leaves ticks in which nothing is played.
    int end; // the tick after the last
    std::span<const MechMove> moves, others;
    int repeatsEvery = 0, repeatsUntil = 0;
};
// Tease number n is entry n - 1, so a change of order also shifts the numbers below and those in
// passTime. The tenth has no moves, as it is walked; its 81 gives it 80 ticks.
const std::array<Tease, 12> TEASES{{{32, SHAKE},
                                    {34, WEIGH_BACK, WEIGH_FRONT},
                                    {41, MARCH_STEP, MARCH_ARMS, MARCH, 3 * MARCH},
                                    {37, STEP_OUT, {}, STEP, 2 * STEP},
                                    {41, PUFF},
                                    {48, TAP},
                                    {64, TRIUMPH},
                                    {39, JUGGLE},
                                    {44, JUMP},
                                    {81, {}},
                                    {48, BOW},
                                    {34, WEIGH_BACK}}};
constexpr uint32_t TRIUMPHS = 7, JUMPS = 9, WALKS = 10; // those with more to them
}

bool MechTeases::canStart() const { return !view.weapons->hasAnimatedArms() && !view.hits->isHit() && !view.shutdown->isMoving(); }

void MechTeases::activateTease(uint32_t number, Answer<> ended, bool withSound) {
    // A request for the tease already running is answered at once, and that one goes on with its
    // own callback. With none running, number 0 takes the same way out.
    if (_number == number || !canStart()) return ended();
    view.breathing->pauseBreathingAndRemoveTeasers();
    if (number == WALKS) view.walk->walkForward(3, true);
    _number = number;
    _tick = 0;
    _jumpsAgain = true;
    _withSound = withSound;
    _ended = std::move(ended);
    view.addActiveAnimation("tease" + std::to_string(number));
}

void MechTeases::passTime() {
    constexpr uint32_t IN_MENUS[]{1, 2, 3, 4, 5, 6, 8, 9};
    constexpr bool WITH_SOUND = false;
    // Asks for one outcome more than the list has. What lies past its end is a sword blow, and
    // without a side weapon at 1 nothing happens this time.
    const auto drawn = size_t(chance(int(std::size(IN_MENUS)) + 1));
    if (drawn < std::size(IN_MENUS))
        activateTease(IN_MENUS[drawn], {}, WITH_SOUND);
    else if (view.hasSideWeaponAt(1))
        view.melee->activateSword(1);
}

// Drops the callback uncalled and moves nothing; the active animation and the parts are left to
// the caller.
void MechTeases::stop() {
    _number = 0;
    _ended = {};
}

void MechTeases::interrupt() {
    // Without this, a mech that has no tease would have its breathing resumed by the call.
    if (_number == 0) return;
    view.breathing->removeTeasers();
    view.breathing->resumeBreathing();
}

void MechTeases::teaseHandler() {
    if (_number == 0) return;
    const Tease& tease = TEASES.at(_number - 1);
    const int tick = ++_tick;
    if (tick >= tease.end) {
        // Taken out first, and the number cleared before it is called, so that the callback may
        // start the next tease, even the same one, without being overwritten while it runs.
        auto ended = std::move(_ended);
        view.removeActiveAnimation("tease" + std::to_string(_number));
        if (std::exchange(_number, 0) != TRIUMPHS) view.breathing->resumeBreathing(); // a winner keeps his pose
        return ended();
    }
    // Tick 13 of the march becomes 1 again, and 36 becomes 12; past 36 only the second score
    // plays.
    if (tease.repeatsEvery == 0)
        play(tease.moves, tick, view.stepSize());
    else if (tick <= tease.repeatsUntil)
        play(tease.moves, (tick - 1) % tease.repeatsEvery + 1, view.stepSize());
    play(tease.others, tick, view.stepSize());
    // Parts and shadow go left together, or the shadow would stay behind: one a tick, 80 in all.
    if (_number == WALKS)
        for (Container* all : {view.itemsHolder.get(), view.legsShadowHolder.get()}) all->moveBy(-1, 0);
    if (_number != JUMPS) return;
    // The second jump passes this tick too, so it sounds twice.
    if (tick == LANDS && _withSound) KrSoundManager::gi()->createSound("footStep");
    // Tick 43 sets the count back to 11, so the next call plays 12 and leaves out the crouch. The
    // second time the flag is false, and the tease ends on its 76th call.
    if (tick == RECOVERED && std::exchange(_jumpsAgain, false)) _tick = SPRINGS;
}
