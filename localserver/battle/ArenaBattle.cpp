/*
 * Plays a battle between two sides turn by turn and writes down what happens as calls, each with
 * the state after it. An action passes from act to perform, which checks it, spends action points
 * and changes the mechs. Then goOn ends the turn if no points are left, and runs on until somebody
 * has a choice to make. The side to move is kept in _current; own and other follow it, so costs,
 * hits and calls depend on when it changes.
 */
#include "localserver/battle/ArenaBattle.h"

#include "runtime/base/Chance.h"

#include <cmath>

namespace {
using Refusal = ArenaBattle::Refusal;
constexpr int32_t ACTIONS_PER_TURN = 2, ACTIONS_IN_FIRST_TURN = 1;

int sign(int32_t number) { return number < 0 ? -1 : 1; }
bool isWeapon(std::string_view slot) { return slot.starts_with("sideWeapon") || slot.starts_with("topWeapon"); }
}

bool ArenaBattle::Side::isBeaten() const { return std::ranges::none_of(mechs, &ArenaMech::isAlive); }

ArenaBattle::ArenaBattle(int32_t steps, Side first, Side second) : _steps(steps), _sides{std::move(first), std::move(second)} {
    beginTurn();
}

ArenaBattle ArenaBattle::somewhere(std::vector<ArenaMech> first, std::vector<ArenaMech> second) {
    // The places mirror each other about the middle: with half 5 and distance 2 they are 2 and 7
    // of the steps 0 to 9, each with 2 steps behind it.
    const int32_t half = 4 + chance(2), distance = chance(half), left = half - 1 - distance, right = half + distance;
    const bool isFirstLeft = chance(2) == 0;
    return {2 * half,
            {.mechs = std::move(first), .step = isFirstLeft ? left : right},
            {.mechs = std::move(second), .step = isFirstLeft ? right : left}};
}

Value ArenaBattle::state() const {
    Value state = Value::object();
    for (size_t i = 0; i < _sides.size(); ++i) {
        const Side& side = _sides[i];
        Value mechs = Value::object();
        for (size_t mech = 0; mech < side.mechs.size(); ++mech) mechs.set(std::to_string(mech + 1), side.mechs[mech].state());
        state.set(i == 0 ? "player1" : "player2",
                  Value::object(
                      {{"mechs", mechs}, {"currentStep", side.step}, {"AP", side.actionPoints}, {"mechID", uint32_t(side.onField + 1)}}));
    }
    return state;
}

void ArenaBattle::write(std::string name, Value fields) {
    // The state is taken here, so a caller must have made its changes before it writes. The call
    // also notes _current, hence goOn reports the regeneration before it passes the turn on.
    fields.set("syncData", state());
    _calls.push_back({std::move(name), std::move(fields), _current});
}

// Actions.

Refusal ArenaBattle::act(size_t side, const ArenaAction& action) {
    // Unless the battle is over, goOn leaves the side to move with at least one action point, so
    // the actions themselves don't check for points.
    if (side != _current || isOver()) return Refusal::NotYourTurn;
    const Refusal refusal = perform(action);
    if (refusal == Refusal::None) goOn();
    return refusal;
}

Refusal ArenaBattle::perform(const ArenaAction& action) {
    using Kind = ArenaAction::Kind;
    ArenaMech& mech = own().mech();
    switch (action.kind) {
    case Kind::ShutDown:
        coolDown(1);
        write("KRV_BATTLE_SHUTDOWN");
        return Refusal::None;
    case Kind::Walk:
    case Kind::Jump:
        return move(action);
    case Kind::Fire: {
        if (const Refusal refusal = mayFire(action.slot); refusal != Refusal::None) return refusal;
        --own().actionPoints;
        fire(action.slot);
        write("KRV_BATTLE_FIRE_WEAPON", Value::object({{"slotName", action.slot}}));
        return Refusal::None;
    }
    case Kind::Teleport:
        return useSpecial("teleport", action);
    case Kind::Charge:
        return useSpecial("charge", action);
    case Kind::Harpoon:
        return useSpecial("harpoon", action);
    case Kind::Shield:
        if (!mech.item("shield") || mech.isShieldOn == action.isOn) return Refusal::NoShield;
        mech.isShieldOn = action.isOn;
        --own().actionPoints;
        write(action.isOn ? "KRV_BATTLE_SHIELD_ACTIVATE" : "KRV_BATTLE_SHIELD_DEACTIVATE");
        return Refusal::None;
    case Kind::Drone:
        if (!mech.item("drone") || mech.isDroneOn == action.isOn) return Refusal::NoSuchItem;
        // Switching the drone on only arms it; the shot comes from goOn at the end of the turn.
        // Switching it off needs no uses.
        if (action.isOn && !mech.hasUsesLeft("drone")) return Refusal::NoUsesLeft;
        mech.isDroneOn = action.isOn;
        --own().actionPoints;
        write(action.isOn ? "KRV_BATTLE_DRONE_ACTIVATE" : "KRV_BATTLE_DRONE_DEACTIVATE");
        return Refusal::None;
    case Kind::SwitchMech:
        return switchMech(action.mech);
    }
    return Refusal::NoSuchItem;
}

// Goes one step at a time. From 2 to 6 with the other side on 5, a walk stops at 4, while a jump
// passes over and lands on 6. A jump to 5 itself yields 4. If no step can be taken, the result is
// -1.
int32_t ArenaBattle::reachable(int32_t from, int32_t to, bool jumps) const {
    int32_t reached = -1;
    const int32_t end = std::clamp(to, 0, _steps - 1);
    for (int32_t step = from; step != end;) {
        step += sign(end - step);
        if (step != other().step)
            reached = step;
        else if (!jumps)
            break;
    }
    return reached;
}

Refusal ArenaBattle::move(const ArenaAction& action) {
    const bool jumps = action.kind == ArenaAction::Kind::Jump;
    const ArenaItem* leg = own().mech().item("leg");
    const int32_t most = !leg ? 0 : jumps ? leg->stepsPerJump : leg->stepsPerWalk;
    const bool isFree = reachable(own().step, action.step, jumps) == action.step;
    if (std::abs(action.step - own().step) > most || !isFree) return Refusal::NotInRange;
    own().step = action.step;
    --own().actionPoints;
    write("KRV_BATTLE_MOVE_MECH_TO_STEP", Value::object({{"motionType", jumps ? "jump" : "walk"}, {"targetStep", action.step}}));
    return Refusal::None;
}

Refusal ArenaBattle::switchMech(uint32_t number) {
    Side& side = own();
    if (number < 1 || number > side.mechs.size() || number == side.onField + 1) return Refusal::NoSuchItem;
    ArenaMech& next = side.mechs[number - 1];
    // wasSwitchedTo isn't cleared in a new turn, so a mech can be brought in by order just once.
    // replaceDestroyed doesn't set it.
    if (!next.isAlive() || next.wasSwitchedTo) return Refusal::NotAllowed;
    next.wasSwitchedTo = true;
    // beginTurn clears only the mech on the field, so one that left after firing would still have
    // its weapons locked.
    next.fired.clear();
    side.onField = number - 1;
    --side.actionPoints;
    write("KRV_BATTLE_SWITCH_MECH", Value::object({{"mechID", number}}));
    return Refusal::None;
}

// Shots.

Refusal ArenaBattle::mayFire(const std::string& slot) const {
    const ArenaMech& mech = own().mech();
    const ArenaItem* weapon = mech.item(slot);
    if (!weapon || (!isWeapon(slot) && slot != "leg")) return Refusal::NoSuchItem;
    if (mech.fired.contains(slot)) return Refusal::NotAllowed;
    if (!mech.hasUsesLeft(slot)) return Refusal::NoUsesLeft;
    if (!mech.canPay(*weapon)) return Refusal::NotEnoughResources;
    if (!weapon->reaches(distance())) return Refusal::NotInRange;
    // One that throws its own mech back needs room behind it.
    const bool isThrown = weapon->pushSelf != 0 && weapon->animation.find("shotgun") == std::string::npos;
    // Steps between the mech and the edge at its back: on step 7 of 10 with the other side on 3
    // there are 2, so a throw of 3 is refused.
    const int32_t room = own().step < other().step ? own().step : _steps - 1 - own().step;
    return isThrown && weapon->pushSelf > room ? Refusal::NotInRange : Refusal::None;
}

// Uses and costs are taken even without a hit, as for a repair drone. The slot must hold an item,
// which the callers check beforehand, and action points are up to them too.
void ArenaBattle::fire(const std::string& slot, bool hits) {
    ArenaMech& mech = own().mech();
    const ArenaItem& weapon = *mech.item(slot);
    ++mech.uses[slot];
    if (isWeapon(slot)) mech.fired.insert(slot);
    mech.energy -= weapon.costEnergy;
    mech.heat += weapon.costHeat;
    mech.bullets -= weapon.bullets;
    mech.rockets -= weapon.rockets;
    if (weapon.hitPointsOfUse < 0) mech.hitPoints += weapon.hitPointsOfUse;
    const ArenaItem* shield = mech.item("shield");
    // The costs of a shot can bring down the mech's own shield: one that blocks with energy goes
    // off at 0 energy, another when the heat exceeds its maximum.
    if (mech.isShieldOn && shield) mech.isShieldOn = shield->blockEnergy > 0 ? mech.energy > 0 : mech.heat <= mech.heatMax;

    // Kept from before the hit, which may push either side. A sword swung from 2 at 6 puts its
    // mech on 5.
    const int32_t from = own().step, to = other().step;
    if (hits) hit(weapon);
    if (slot.starts_with("sideWeapon") && weapon.isSword() && std::abs(from - to) > 1) own().step = to + sign(from - to);
    replaceDestroyed();
}

void ArenaBattle::hit(const ArenaItem& weapon) {
    Side& target = other();
    ArenaMech& defender = target.mech();
    const double ratio = own().mech().damageRatio;
    const auto rounded = [ratio](int32_t amount) { return int32_t(std::floor(amount * ratio + 0.5)); };
    const auto roundedUp = [ratio](int32_t amount) { return std::max(0, int32_t(std::ceil(amount * ratio))); };

    int32_t damage = roundedUp(weapon.damage + (weapon.damageAddon > 0 ? chance(weapon.damageAddon + 1) : 0));
    if (damage > 0) damage = std::max(1, damage - defender.resistances[size_t(weapon.damageType - 1)]);
    const bool isWounding = damage > 0;
    // The shield takes its energy first, then the weapon drains. With 10 energy left and a drain
    // of 25, 15 go to the hit points, past resistance and shield.
    damage -= blockedBy(defender, damage, weapon.damageEnergy);

    // Energy that isn't there is taken from the hit points.
    defender.energy -= rounded(weapon.damageEnergy);
    damage += std::max(0, -defender.energy);
    defender.energy = std::max(0, defender.energy);
    defender.heat += rounded(weapon.damageHeat);
    defender.hitPoints = std::max(0, defender.hitPoints - damage);
    // Lowered only after the damage has been worked out, so this counts from the next hit on.
    // There is no lower limit, and a resistance below 0 adds damage.
    for (size_t i = 0; i < defender.resistances.size(); ++i) defender.resistances[i] -= roundedUp(weapon.resistances[i]);
    if (const ArenaItem* shield = defender.item("shield"); isWounding && defender.isShieldOn && shield)
        defender.isShieldOn = shield->blockEnergy > 0 ? defender.energy > 0 && (damage <= 0 || defender.energy >= shield->blockEnergy)
                                                      : defender.heat <= defender.heatMax;

    int32_t* const maxima[]{&defender.energyMax, &defender.energyRegeneration, &defender.heatMax, &defender.heatCooling};
    // The order of the four must match that of damageMaxima. A reduced one stays at 1 or more, and
    // energy is then cut to its new maximum.
    for (size_t i = 0; i < std::size(maxima); ++i)
        if (weapon.damageMaxima[i] > 0) *maxima[i] = std::max(1, *maxima[i] - rounded(weapon.damageMaxima[i]));
    defender.energy = std::min(defender.energy, defender.energyMax);

    // Both places are worked out before either is set, or the second would be measured from a side
    // that has moved already.
    const int32_t thrown = pushed(own(), target, weapon.pushSelf), driven = pushed(target, own(), weapon.push);
    own().step = thrown;
    target.step = driven;
}

/// A shield takes a share of the damage in blocks, as long as it can pay for them.
int32_t ArenaBattle::blockedBy(ArenaMech& defender, int32_t damage, int32_t energyDamage) const {
    const ArenaItem* shield = defender.isShieldOn ? defender.item("shield") : nullptr;
    if (!shield || shield->blockHitPoints <= 0 || damage <= 0) return 0;
    // 100 damage at an absorb ratio of 50 give a share of 50, which needs 3 blocks of 20. If the
    // energy pays for only 2, 40 are taken. Heat sets no limit here, but may bring the shield down
    // in hit.
    const int32_t share = damage * shield->absorbRatio / 100;
    int32_t blocks = (share + shield->blockHitPoints - 1) / shield->blockHitPoints;
    if (shield->blockHeat <= 0 && shield->blockEnergy > 0)
        blocks = std::min(blocks, std::max(0, defender.energy - energyDamage) / shield->blockEnergy);
    defender.energy -= blocks * shield->blockEnergy;
    defender.heat += blocks * shield->blockHeat;
    return std::min(share, blocks * shield->blockHitPoints);
}

/// Where a side stands after a push away from the other, or a pull that ends beside it.
int32_t ArenaBattle::pushed(const Side& moved, const Side& from, int32_t amount) const {
    const int32_t away = sign(moved.step - from.step);
    if (amount >= 0) return std::clamp(moved.step + away * amount, 0, _steps - 1);
    // On 7 with the other side on 3, a pull of 6 is cut to 3 and ends on 4.
    return moved.step - away * std::min(-amount, std::abs(moved.step - from.step) - 1);
}

Refusal ArenaBattle::useSpecial(const std::string& slot, const ArenaAction& action) {
    Side &side = own(), &target = other();
    const ArenaItem* item = side.mech().item(slot);
    if (!item) return Refusal::NoSuchItem;
    if (!side.mech().hasUsesLeft(slot)) return Refusal::NoUsesLeft;
    if (!side.mech().canPay(*item)) return Refusal::NotEnoughResources;
    const bool isTeleport = slot == "teleport";
    const bool isPlaceFree = action.step >= 0 && action.step < _steps && action.step != side.step && action.step != target.step;
    if (isTeleport ? !isPlaceFree : !item->reaches(distance())) return Refusal::NotInRange;

    --side.actionPoints;
    // Places before the shot, since the hit may move both sides. A charge ends beside the target's
    // old place, and a harpoon brings the target beside the attacker's.
    const int32_t from = side.step, to = target.step;
    // A teleport may land out of reach and then does no harm; charge and harpoon were refused
    // above if they don't reach.
    fire(slot, !isTeleport || item->reaches(std::abs(to - action.step)));
    if (isTeleport)
        side.step = action.step;
    else if (slot == "charge")
        side.step = to + sign(from - to);
    else
        target.step = from + sign(to - from);
    if (side.step == target.step) target.step = std::clamp(to - sign(from - to), 0, _steps - 1); // nobody could be driven further
    write(isTeleport         ? "KRV_BATTLE_TELEPORT"
          : slot == "charge" ? "KRV_BATTLE_CHARGE"
                             : "KRV_BATTLE_HARPOON",
          isTeleport ? Value::object({{"targetStep", action.step}}) : Value::object());
    return Refusal::None;
}

void ArenaBattle::replaceDestroyed() {
    Side& side = other();
    if (side.mech().isAlive() || side.isBeaten()) return;
    // The first mech alive in battle order takes over the step. This costs neither an action point
    // nor its one switch.
    side.onField = size_t(std::ranges::find_if(side.mechs, &ArenaMech::isAlive) - side.mechs.begin());
}

// Turns.

void ArenaBattle::coolDown(int32_t actionPoints) {
    ArenaMech& mech = own().mech();
    mech.heat = std::max(0, mech.heat - mech.heatCooling * actionPoints);
    own().actionPoints -= actionPoints;
}

void ArenaBattle::timeIsUp() {
    own().actionPoints = 0;
    write("KRV_BATTLE_TIMER_ENDED");
    goOn();
}

/// What needs nobody's order, up to the next choice.
void ArenaBattle::goOn() {
    // A loop, because beginTurn may use up all points of an overheated mech, and that turn must
    // end here as well.
    while (!isOver() && own().actionPoints <= 0) {
        // The drone goes before the regeneration, so it has to pay from what energy the turn has
        // left.
        fireDrone();
        if (isOver()) return;
        ArenaMech& mech = own().mech();
        mech.energy = std::min(mech.energyMax, mech.energy + mech.energyRegeneration);
        write("KRV_BATTLE_ENERGY_REGENERATION");
        _current = 1 - _current;
        beginTurn();
    }
}

void ArenaBattle::fireDrone() {
    ArenaMech& mech = own().mech();
    const ArenaItem* drone = mech.isDroneOn && !mech.hasDroneFired ? mech.item("drone") : nullptr;
    const bool isRepair = drone && drone->hitPointsOfUse > 0;
    // Positive hitPointsOfUse repair, while negative ones are a price that fire takes. A repair
    // drone keeps its use while nothing is damaged.
    if (!drone || !drone->reaches(distance()) || !mech.canPay(*drone) || (isRepair && mech.hitPoints >= mech.hitPointsMax)) return;
    mech.hasDroneFired = true;
    fire("drone", !isRepair);
    if (isRepair) mech.hitPoints = std::min(mech.hitPointsMax, mech.hitPoints + drone->hitPointsOfUse);
    if (!mech.hasUsesLeft("drone")) mech.isDroneOn = false;
    write("KRV_BATTLE_FIRE_WEAPON", Value::object({{"slotName", "drone"}}));
}

void ArenaBattle::beginTurn() {
    ++_turn;
    Side& side = own();
    side.actionPoints = _turn == 1 ? ACTIONS_IN_FIRST_TURN : ACTIONS_PER_TURN;
    ArenaMech& mech = side.mech();
    mech.hasDroneFired = false;
    mech.fired.clear();
    if (_turn == 1 || mech.heat <= mech.heatMax) return;
    // With a maximum of 150 and cooling of 40, 180 heat fall to 140 at the cost of one action.
    // From 200 one action would leave 160, so all are spent, and the drone is marked as fired to
    // keep it silent this turn.
    const bool takesAll = mech.heat - mech.heatCooling > mech.heatMax;
    mech.hasDroneFired = takesAll && mech.isDroneOn;
    coolDown(takesAll ? side.actionPoints : 1);
    write(takesAll ? "KRV_BATTLE_FORCE_SHUTDOWN" : "KRV_BATTLE_SHUTDOWN");
}
