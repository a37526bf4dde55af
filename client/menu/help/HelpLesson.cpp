/*
 * Plays the lesson for a topic with the two mechs of HelpActions and a panel of values for each.
 * begin() clears the stage, waits for the mechs, sets the starting values in prepare() and runs
 * act() some ticks later. Topics about costs and damage are rows in tables, the others are small
 * scripts. The values are reckoned here with fixed amounts, while the shots are only shown. What
 * has to wait sits in a list that step() counts down and reset() empties.
 */
#include "client/menu/help/HelpLesson.h"

#include "client/battle/field/KrActionRange.h"
#include "client/menu/help/HelpPanel.h"
#include "client/menu/help/KrScreenHelp.h"

namespace {
using Mech = MechFigures;
using Slots = KrMechStructure;
// With a resistance, a hit takes 15 - 10 = 5 from HP instead of 15.
constexpr int32_t COST = 5, DAMAGE = 15, RESISTANCE = 10, AMMUNITION = 10;
// A range's time has to be longer than a walk of one step, which takes up to 36 ticks, or the
// second range appears while the mech is still moving.
constexpr int TICKS_BEFORE_START = 20, TICKS_TO_DRONES_SHOT = 45, TICKS_TO_SHOT_AT_SHIELD = 20, TICKS_OF_A_RANGE = 60;
}

/// Of the first mech. It spends a value.
struct HelpLesson::Shot {
    std::string_view slotKind;
    uint32_t slotNumber;
    // Points to the member that pay() lowers, so one function serves energy, bullets and rockets.
    int32_t Mech::*spent;
};
const HelpLesson::Shot HelpLesson::ENERGY_SHOT{Slots::SIDE_WEAPON, 1, &Mech::energy},
    HelpLesson::BULLET_SHOT{Slots::SIDE_WEAPON, 2, &Mech::bullets}, HelpLesson::ROCKET_SHOT{Slots::TOP_WEAPON, 2, &Mech::rockets};

struct HelpLesson::Cost {
    std::string_view topic, cover, marked;
    const Shot* shot; ///< none for a topic with more to it
};
const std::vector<HelpLesson::Cost> HelpLesson::COSTS{{"costEnergy", "energy", "Energy", &ENERGY_SHOT},
                                                      {"costBullets", "bullets", "Bullets", &BULLET_SHOT},
                                                      {"costRockets", "rockets", "Rockets", &ROCKET_SHOT},
                                                      {"costHeat", "heat", "Heat", nullptr},
                                                      {"shutdown", "heat", "Heat", nullptr}};

/// What a shot does to the second mech besides its damage.
struct HelpLesson::Damage {
    std::string_view topic, cover;
    const Shot& shot;
    int32_t heat, energy;
    std::vector<std::string_view> marked;
    int32_t Mech::*resistance = nullptr; ///< takes most of the damage
};
const std::vector<HelpLesson::Damage> HelpLesson::DAMAGES{
    {"physicalDamage", "HP", BULLET_SHOT, 0, 0, {"HP"}},
    {"explosiveDamage", "heatHP", ROCKET_SHOT, COST, 0, {"HP", "Heat"}},
    {"electricDamage", "energyHP", ENERGY_SHOT, 0, -COST, {"HP", "Energy"}},
    {"resistPhysical", "resist1", BULLET_SHOT, 0, 0, {"HP", "Resist1"}, &Mech::resist1},
    {"resistExplosive", "resist2", ROCKET_SHOT, COST, 0, {"HP", "Resist2"}, &Mech::resist2},
    {"resistElectric", "resist3", ENERGY_SHOT, 0, -COST, {"HP", "Resist3"}, &Mech::resist3}};

HelpLesson::HelpLesson(KrScreenHelp& screen)
    : ScreenSubject(screen, "help"), _actions(screen), _own(screen.child("mcInterface1")), _opponents(screen.child("mcInterface2")),
      actionRange(make<KrActionRange>()) {
    constexpr int32_t STEPS = 4;
    // Has to equal the step width in HelpActions.cpp, or the ranges no longer fit the walk.
    constexpr double STEP = 200, LEFT_BORDER = 100;
    actionRange->initialize(STEPS, STEP, screen.mcField.child("mcEffectsHolder"));
    actionRange->setX(LEFT_BORDER);
    screen.mcField.child("mcRangeHolder").operator Clip&().addChild(actionRange);
    _own.initialize("right");
    _opponents.initialize("left");
}
HelpLesson::~HelpLesson() = default;

void HelpLesson::begin(std::string_view topic) {
    reset();
    _topic = topic;
    // The wait counts from the moment both mechs are built, not from this call. If another topic
    // begins earlier, this function is dropped.
    _actions.addMechs([this] {
        prepare();
        later(TICKS_BEFORE_START, [this] { act(); });
    });
}

void HelpLesson::reset() {
    _later.clear();
    actionRange->hideMe();
    _own.hide();
    _opponents.hide();
    _actions.reset();
}

void HelpLesson::step() {
    _actions.step();
    for (Later& waiting : _later) --waiting.ticks;
    const auto isDue = [](const Later& waiting) { return waiting.ticks <= 0; };
    // Each entry is taken out before its call and the search starts anew, because the function may
    // add entries or empty the list through reset(), which would leave a kept iterator invalid.
    // Entries due in the same tick run in the order they were added.
    for (auto due = std::ranges::find_if(_later, isDue); due != _later.end(); due = std::ranges::find_if(_later, isDue)) {
        const auto function = std::move(due->function);
        _later.erase(due);
        function();
    }
}

void HelpLesson::later(int ticks, std::function<void()> function) { _later.push_back({ticks, std::move(function)}); }

void HelpLesson::refresh(bool animate) {
    _own.refresh(_actions.mech(1), animate);
    _opponents.refresh(_actions.mech(2), animate);
}

/// What the mechs begin with, and which values are shown.
void HelpLesson::prepare() {
    KrMechBattleData& mech = _actions.mech(1);
    // The heat lesson fires all three weapons, so it needs bullets and rockets alike.
    if (_topic == "costBullets" || _topic == "costHeat") mech.bullets = mech.bulletsMax = AMMUNITION;
    if (_topic == "costRockets" || _topic == "costHeat") mech.rockets = mech.rocketsMax = AMMUNITION;
    // Starts at the full 20, from which coolDown() takes 2 * 5, so 10 remain.
    if (_topic == "shutdown") mech.heat = mech.heatMax;
    for (const Cost& cost : COSTS)
        if (cost.topic == _topic) _own.show(cost.cover);
    for (const Damage& damage : DAMAGES) {
        if (damage.topic != _topic) continue;
        if (damage.resistance) _actions.mech(2).*damage.resistance = RESISTANCE;
        _opponents.show(damage.cover);
    }
    // The starting values appear without animation; the later refresh(true) then animates the
    // change alone.
    refresh(false);
}

void HelpLesson::act() {
    for (const Cost& cost : COSTS) {
        if (cost.topic != _topic) continue;
        if (cost.shot) pay(*cost.shot);
        _own.mark(cost.marked);
    }
    for (const Damage& damage : DAMAGES)
        if (damage.topic == _topic) hurt(damage);

    if (_topic == "costHeat")
        heatUp(0);
    else if (_topic == "shutdown")
        coolDown();
    else if (_topic == "range")
        walkIntoRange();
    else if (_topic == "drone")
        sendDrone();
    else if (_topic == "shield")
        raiseShield();
    else if (_topic == "teleport")
        _actions.teleport(3);
    else if (_topic == "charge")
        _actions.charge();
    else if (_topic == "harpoon")
        _actions.launchHarpoon();
}

// What it costs.

void HelpLesson::pay(const Shot& shot, HelpActions::Ended ended) {
    // If fire() ends at once, the next shot of a chain is paid before this one. The sums stay the
    // same, as each payment only adds and subtracts.
    _actions.fire(1, shot.slotKind, shot.slotNumber, std::move(ended));
    KrMechBattleData& mech = _actions.mech(1);
    mech.heat += COST;
    mech.*shot.spent -= COST;
    refresh(true);
}

/// Whatever it fires, it gets hotter.
void HelpLesson::heatUp(size_t shots) {
    // Each shot starts the next one from its end: 0, 1 and 2 fire, and 3 stops the chain after 15
    // heat in all.
    const Shot* const order[]{&BULLET_SHOT, &ENERGY_SHOT, &ROCKET_SHOT};
    if (shots < std::size(order)) pay(*order[shots], [this, shots] { heatUp(shots + 1); });
}

void HelpLesson::coolDown() {
    _actions.shutDown();
    _actions.mech(1).heat -= 2 * COST;
    refresh(true);
}

// What it does to the other one. Its bars fall when it is hit.

void HelpLesson::hurt(const Damage& damage) {
    KrMechBattleData& mech = _actions.mech(2);
    // The values change before the shot, since fire() may end at once and the refresh has to find
    // them changed. The attacker pays nothing here, so its own values stay as they were.
    mech.HP -= damage.resistance ? DAMAGE - RESISTANCE : DAMAGE;
    mech.heat += damage.heat;
    mech.energy += damage.energy;
    _actions.fire(1, damage.shot.slotKind, damage.shot.slotNumber, [this] { refresh(true); });
    for (const std::string_view value : damage.marked) _opponents.mark(value);
}

// The rest.

void HelpLesson::showRange(int32_t firstStep) {
    actionRange->displayRange({.firstStep = firstStep, .steps = 2, .leftBorder = true, .rightBorder = true, .colour = "red"});
}

/// The other mech stands too far away at first.
void HelpLesson::walkIntoRange() {
    showRange(1);
    // All three waits count from the same moment: the walk begins at tick 60, the second range
    // shows at 120 and the shot falls at 180.
    later(TICKS_OF_A_RANGE, [this] {
        actionRange->hideMe();
        _actions.walk(2);
    });
    later(2 * TICKS_OF_A_RANGE, [this] { showRange(2); });
    later(3 * TICKS_OF_A_RANGE, [this] {
        actionRange->hideMe();
        _actions.fire(1, Slots::SIDE_WEAPON, 2, [] {});
    });
}

void HelpLesson::sendDrone() {
    _actions.activateDrone();
    later(TICKS_TO_DRONES_SHOT, [this] { _actions.fire(1, Slots::DRONE, 0, [] {}); });
}

void HelpLesson::raiseShield() {
    _actions.activateShield();
    // Here the second mech fires at the first, and the shield's effect follows when that shot has
    // ended.
    later(TICKS_TO_SHOT_AT_SHIELD, [this] { _actions.fire(2, Slots::SIDE_WEAPON, 1, [this] { _actions.absorbHit(); }); });
}
