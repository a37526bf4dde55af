/*
 * Holds the rules of a battle in turns between two sides. act() checks and performs one action of
 * the side whose turn it is, and goOn() then does what follows by itself until somebody has a
 * choice again or the battle is over. Changes are made on the mechs and sides first and then
 * recorded by write(), which queues a call with the whole state at that moment. own() and other()
 * follow _current, so the order of steps around a change of turn matters.
 */
#include "localserver/battle/Battle.h"

#include "runtime/base/Chance.h"

namespace {
using Refusal = Battle::Refusal;
constexpr int32_t ACTIONS_PER_TURN = 2, ACTIONS_IN_FIRST_TURN = 1;
constexpr int32_t HIT_POINTS_FOR_FLOORS = 800; // weaker ones would be helped or hindered too much

int sign(int32_t number) { return number < 0 ? -1 : 1; }
// Whole numbers only: 45 raised by 50 per cent gives 67.
int32_t addPercent(int32_t value, BattleAbility ability) { return value * (100 + BattleAbilities::amount(ability)) / 100; }
}

Battle::Battle(BattleGround field, Side first, Side second) : _field(std::move(field)), _sides{std::move(first), std::move(second)} {
    beginTurn();
}

Battle Battle::somewhere(std::vector<BattleMech> first, std::vector<BattleMech> second) {
    // Both start equally far from the middle of a field with 8 or 10 steps. With half = 5 and
    // distance = 2 they stand on 2 and 7 of the steps 0 to 9; with distance = 0 they are
    // neighbours on 4 and 5.
    const int32_t half = 4 + chance(2), distance = chance(half), left = half - 1 - distance, right = half + distance;
    // Who stands on the left is drawn separately from who begins, which is the first side.
    const bool isFirstLeft = chance(2) == 0;
    const auto isStrong = [](const BattleMech& mech) { return mech.hitPointsMax >= HIT_POINTS_FOR_FLOORS; };
    // One mech below 800 on either side is enough for a field without floors. This is worked out
    // before the mechs are moved into the sides.
    const bool hasFloors = std::ranges::all_of(first, isStrong) && std::ranges::all_of(second, isStrong);
    return {hasFloors ? BattleGround::withFloors(2 * half) : BattleGround(2 * half),
            {.mechs = std::move(first), .step = isFirstLeft ? left : right},
            {.mechs = std::move(second), .step = isFirstLeft ? right : left}};
}

Value Battle::state() const {
    Value state = Value::object();
    for (size_t i = 0; i < _sides.size(); ++i) {
        const Side& side = _sides[i];
        Value mechs = Value::object();
        // Mechs are numbered from 1 here, while onField counts from 0; mechID below is converted
        // in the same way.
        for (size_t mech = 0; mech < side.mechs.size(); ++mech) mechs.set(std::to_string(mech + 1), side.mechs[mech].state());
        state.set(i == 0 ? "player1" : "player2",
                  Value::object(
                      {{"mechs", mechs}, {"currentStep", side.step}, {"AP", side.actionPoints}, {"mechID", uint32_t(side.onField + 1)}}));
    }
    return state;
}

void Battle::write(std::string name, Value fields, const Abilities& abilities) {
    if (!abilities.empty()) {
        Value numbers = Value::list();
        for (const BattleAbility ability : abilities) numbers.add(std::to_string(int(ability)));
        fields.set("specialAbilities", numbers);
    }
    // The state is taken now, so a caller has to finish its changes first. The call also gets
    // _current as its side and therefore must be written before the turn passes on.
    fields.set("syncData", state());
    _calls.push_back({std::move(name), std::move(fields), _current});
}

// An ability that happens is noted for the clients at once. Callers therefore ask last in their
// conditions, when it would make a difference.
bool Battle::happens(BattleAbility ability, Abilities& abilities) const {
    if (!own().mech().abilities.happens(ability)) return false;
    abilities.push_back(ability);
    return true;
}

// Actions.

Refusal Battle::act(size_t side, const TurnAction& action) {
    // The actions check everything before they change anything, so after a refusal the battle is
    // as it was and the player can choose again.
    if (side != _current || isOver()) return Refusal::NotYourTurn;
    const Refusal refusal = perform(action);
    if (refusal == Refusal::None) goOn();
    return refusal;
}

Refusal Battle::perform(const TurnAction& action) {
    using Kind = TurnAction::Kind;
    switch (action.kind) {
    case Kind::ShutDown:
        coolDown(1, "KRV_BATTLE_SHUTDOWN");
        return Refusal::None;
    case Kind::Walk:
    case Kind::Jump:
        return move(action);
    case Kind::Fire: {
        if (const Refusal refusal = mayFire(action.slot); refusal != Refusal::None) return refusal;
        // The shot comes before the payment of the action, and both add to the same abilities. The
        // call is written last and shows the result of both.
        Abilities abilities = fire(action.slot);
        spendAction(abilities);
        write("KRV_BATTLE_FIRE_WEAPON", Value::object({{"slotName", action.slot}}), abilities);
        return Refusal::None;
    }
    case Kind::Teleport:
        return useSpecial("teleport", action);
    case Kind::Charge:
        return useSpecial("charge", action);
    case Kind::Harpoon:
        return useSpecial("harpoon", action);
    case Kind::Shield:
        return switchShield(action.isOn);
    case Kind::Drone:
        return switchDrone(action.isOn);
    case Kind::Kit:
        return useKit(action.slot);
    case Kind::SwitchMech:
        return switchMech(action.mech);
    }
    return Refusal::NoSuchItem;
}

void Battle::spendAction(Abilities& abilities) {
    // The action is free if the mech's ExtraAP happens.
    if (!happens(BattleAbility::ExtraAP, abilities)) --own().actionPoints;
}

/// Who jumps gets past the other, who walks doesn't.
Refusal Battle::mayMove(const TurnAction& action) const {
    if (!_field.has(action.step)) return Refusal::NotInRange;
    const bool jumps = action.kind == TurnAction::Kind::Jump;
    const BattleItem* leg = own().mech().item("leg");
    // A mech without legs gets 0 steps and can't move.
    const int32_t most = !leg ? 0 : jumps ? leg->stepsPerJump : leg->stepsPerWalk, from = own().step, to = action.step;
    // Walking is blocked from the opponent's step onwards, in his direction only. From 3 with him
    // on 5, the distance is 2: step 4 is free, 6 is blocked, and 1 lies the other way.
    const bool isBlocked = !jumps && (other().step > from) == (to > from) && std::abs(to - from) >= distance();
    const bool isFree = to != from && to != other().step && !isBlocked;
    return isFree && std::abs(to - from) <= most ? Refusal::None : Refusal::NotInRange;
}

Refusal Battle::move(const TurnAction& action) {
    if (const Refusal refusal = mayMove(action); refusal != Refusal::None) return refusal;
    own().step = action.step;
    --own().actionPoints;
    write("KRV_BATTLE_MOVE_MECH_TO_STEP",
          Value::object({{"motionType", action.kind == TurnAction::Kind::Jump ? "jump" : "walk"}, {"targetStep", action.step}}));
    return Refusal::None;
}

Refusal Battle::switchShield(bool isOn) {
    BattleMech& mech = own().mech();
    const BattleItem* shield = mech.item("shield");
    // A shield that takes energy to block can't be raised at 0 energy, but one that is up can
    // still be lowered.
    const bool isPowered = shield && (shield->blockEnergy <= 0 || mech.energy > 0);
    if (!shield || mech.isShieldOn == isOn || (isOn && !isPowered)) return Refusal::NoShield;
    mech.isShieldOn = isOn;
    --own().actionPoints;
    write(isOn ? "KRV_BATTLE_SHIELD_ACTIVATE" : "KRV_BATTLE_SHIELD_DEACTIVATE");
    return Refusal::None;
}

Refusal Battle::switchDrone(bool isOn) {
    BattleMech& mech = own().mech();
    if (!mech.item("drone") || mech.isDroneOn == isOn) return Refusal::NoSuchItem;
    // A drone that is switched on can fire at the end of this same turn, as goOn() calls
    // fireDrone() once the actions are used up.
    isOn ? void(mech.isDroneOn = true) : mech.switchDroneOff();
    --own().actionPoints;
    write(isOn ? "KRV_BATTLE_DRONE_ACTIVATE" : "KRV_BATTLE_DRONE_DEACTIVATE");
    return Refusal::None;
}

Refusal Battle::useKit(const std::string& slot) {
    const BattleItem* kit = own().mech().item(slot);
    // The slot may name something else that is mounted, so the type has to be checked as well.
    if (!kit || kit->type != "kit") return Refusal::NoSuchItem;
    own().mech().useKit(slot);
    --own().actionPoints;
    write("KRV_BATTLE_USE_KIT", Value::object({{"slotName", slot}}));
    return Refusal::None;
}

Refusal Battle::switchMech(uint32_t number) {
    Side& side = own();
    if (number < 1 || number > side.mechs.size() || number == side.onField + 1) return Refusal::NoSuchItem;
    BattleMech& next = side.mechs[number - 1];
    // A mech can be switched to once. One that came because another was destroyed hasn't used this
    // up, since replaceDestroyed() doesn't set the mark.
    if (!next.isAlive() || next.wasSwitchedTo) return Refusal::NotAllowed;
    next.wasSwitchedTo = true;
    // beginTurn() clears this only for the mech on the field, so the next one may still have slots
    // marked from an earlier turn.
    next.fired.clear();
    Abilities abilities;
    // Has to be asked before onField changes, because it is the ability of the mech that leaves.
    if (!happens(BattleAbility::FreeMechChange, abilities)) --side.actionPoints;
    side.onField = number - 1;
    write("KRV_BATTLE_SWITCH_MECH", Value::object({{"mechID", number}}), abilities);
    return Refusal::None;
}

// Shots.

Refusal Battle::mayFire(const std::string& slot) const {
    const BattleMech& mech = own().mech();
    const BattleItem* weapon = mech.item(slot);
    if (!weapon || (!isWeaponSlot(slot) && slot != "leg")) return Refusal::NoSuchItem;
    if (mech.fired.contains(slot)) return Refusal::NotAllowed;
    if (!mech.hasUsesLeft(slot)) return Refusal::NoUsesLeft;
    if (!mech.canPay(*weapon)) return Refusal::NotEnoughResources;
    if (!weapon->reaches(distance())) return Refusal::NotInRange;
    // One that throws its own mech back needs room behind it.
    const bool isThrown = weapon->pushSelf != 0 && weapon->animation.find("shotgun") == std::string::npos;
    // The room is counted away from the opponent. On step 2 with him further right it is 2, and on
    // step 7 of 10 with him further left it is also 2.
    const int32_t room = own().step < other().step ? own().step : steps() - 1 - own().step;
    return isThrown && weapon->pushSelf > room ? Refusal::NotInRange : Refusal::None;
}

Battle::Abilities Battle::fire(const std::string& slot, bool hits) {
    BattleShot shot(_field, own(), other(), slot);
    shot.fire(hits);
    // The next mech takes the field right after the shot, so the state in the call that follows
    // already has it.
    replaceDestroyed();
    return shot.abilities();
}

Refusal Battle::useSpecial(const std::string& slot, const TurnAction& action) {
    Side &side = own(), &target = other();
    const BattleItem* item = side.mech().item(slot);
    if (!item) return Refusal::NoSuchItem;
    if (!side.mech().hasUsesLeft(slot)) return Refusal::NoUsesLeft;
    if (!side.mech().canPay(*item)) return Refusal::NotEnoughResources;
    const bool isTeleport = slot == "teleport";
    const bool isPlaceFree = _field.has(action.step) && action.step != side.step && action.step != target.step;
    // A teleport needs a free step, however far away; the others need the opponent within reach.
    if (isTeleport ? !isPlaceFree : !item->reaches(distance())) return Refusal::NotInRange;

    if (isTeleport) side.step = action.step; // and hits from there whoever is near
    // Both steps are kept before the shot, which may move somebody. From 2 against 6, a charge
    // ends on 5 beside the opponent, and a harpoon pulls him to 3.
    const int32_t from = side.step, to = target.step;
    // After a teleport the distance is a new one, and out of reach the shot is fired without
    // hitting.
    Abilities abilities = fire(slot, item->reaches(distance()));
    spendAction(abilities);
    if (slot == "charge") side.step = to + sign(from - to);
    // If the shot destroyed the target, this asks the mech that has replaced it.
    if (slot == "harpoon" && !target.mech().standsFast) target.step = from + sign(to - from);
    write(isTeleport         ? "KRV_BATTLE_TELEPORT"
          : slot == "charge" ? "KRV_BATTLE_CHARGE"
                             : "KRV_BATTLE_HARPOON",
          isTeleport ? Value::object({{"targetStep", action.step}}) : Value::object(), abilities);
    return Refusal::None;
}

void Battle::replaceDestroyed() {
    Side& side = other();
    // A beaten side keeps its last mech on the field, as the search below would find none and give
    // an index past the end.
    if (side.mech().isAlive() || side.isBeaten()) return;
    side.onField = size_t(std::ranges::find_if(side.mechs, &BattleMech::isAlive) - side.mechs.begin());
}

// Turns.

void Battle::timeIsUp() {
    // The remaining actions are lost, but goOn() still lets the drone fire and ends the turn as
    // usual.
    own().actionPoints = 0;
    write("KRV_BATTLE_TIMER_ENDED");
    goOn();
}

/// What needs nobody's order, up to the next choice.
void Battle::goOn() {
    // A turn can pass without a choice if cooling down takes both actions, so this may go round
    // more than once. The drone can decide the battle, hence the second check. endTurn() belongs
    // to the side that is leaving and beginTurn() to the one that comes, so _current changes
    // between them.
    while (!isOver()) {
        coolOverheated();
        if (own().actionPoints > 0) return;
        fireDrone();
        if (isOver()) return;
        endTurn();
        _current = 1 - _current;
        beginTurn();
    }
}

void Battle::coolDown(int32_t actionPoints, std::string call) {
    BattleMech& mech = own().mech();
    Abilities abilities;
    // Cooling counts once for each action spent: with 50 and two actions, a heat of 120 falls to
    // 20. The ability is asked only if heat would remain.
    int32_t cooling = _field.raise("heatCooling", own().step, mech.heatCooling) * actionPoints;
    if (mech.heat > cooling && happens(BattleAbility::IncreasedHeatCooling, abilities))
        cooling = addPercent(cooling, BattleAbility::IncreasedHeatCooling);
    mech.heat = std::max(0, mech.heat - cooling);
    own().actionPoints -= actionPoints;
    write(std::move(call), Value::object(), abilities);
}

/// Who is too hot with a whole turn before him can't but cool down.
void Battle::coolOverheated() {
    Side& side = own();
    BattleMech& mech = side.mech();
    // Requires both actions, so it doesn't apply to the first turn with its single one, nor again
    // after one was spent on cooling.
    if (side.actionPoints != ACTIONS_PER_TURN || mech.heat <= mech.heatMax) return;
    // With a limit of 200 and a cooling of 60, a heat of 250 falls to 190 and costs one action. A
    // heat of 270 would still be at 210, so both actions go and it falls to 150.
    const bool takesAll = mech.heat - _field.raise("heatCooling", side.step, mech.heatCooling) > mech.heatMax;
    // A drone that is on counts as having fired, so it stays idle at the end of a turn lost to
    // heat.
    if (takesAll) mech.hasDroneFired = mech.isDroneOn;
    coolDown(takesAll ? side.actionPoints : 1, takesAll ? "KRV_BATTLE_FORCE_SHUTDOWN" : "KRV_BATTLE_SHUTDOWN");
}

void Battle::fireDrone() {
    BattleMech& mech = own().mech();
    const BattleItem* drone = mech.isDroneOn && !mech.hasDroneFired ? mech.item("drone") : nullptr;
    // A drone with positive hitPointsOfUse repairs its own mech. It waits while nothing is
    // damaged, and is fired below without hitting the opponent.
    const bool isRepair = drone && drone->hitPointsOfUse > 0;
    if (!drone || !drone->reaches(distance()) || !mech.canPay(*drone) || (isRepair && mech.hitPoints >= mech.hitPointsMax)) return;
    mech.hasDroneFired = true;
    const Abilities abilities = fire("drone", !isRepair);
    if (isRepair) mech.hitPoints = std::min(mech.hitPointsMax, mech.hitPoints + drone->hitPointsOfUse);
    // Switched off after its last use and before the call is written, so that the clients see it
    // in the same state.
    if (!mech.hasUsesLeft("drone")) mech.switchDroneOff();
    write("KRV_BATTLE_FIRE_WEAPON", Value::object({{"slotName", "drone"}}), abilities);
}

void Battle::endTurn() {
    BattleMech& mech = own().mech();
    Abilities abilities;
    int32_t energy = _field.raise("energyRegeneration", own().step, mech.energyRegeneration);
    if (mech.energy + energy < mech.energyMax && happens(BattleAbility::IncreasedEnergyRegeneration, abilities))
        energy = addPercent(energy, BattleAbility::IncreasedEnergyRegeneration);
    mech.energy = std::min(mech.energyMax, mech.energy + energy);

    int32_t repaired = _field.repair(own().step);
    if (mech.hitPoints + repaired < mech.hitPointsMax && happens(BattleAbility::Repair, abilities))
        repaired += mech.hitPointsMax * BattleAbilities::amount(BattleAbility::Repair) / 100;
    // Repairs stop at the maximum: 980 of 1000 with 50 repaired gains 20. The inner max keeps the
    // upper bound from falling below 0, which std::clamp doesn't allow, and leaves a mech above
    // its maximum as it is.
    mech.hitPoints += std::clamp(repaired, 0, std::max(0, mech.hitPointsMax - mech.hitPoints));
    write("KRV_BATTLE_ENERGY_REGENERATION", Value::object(), abilities);
}

void Battle::beginTurn() {
    ++_turn;
    // Whoever begins the battle has one action in that turn, which lessens the advantage of going
    // first.
    own().actionPoints = _turn == 1 ? ACTIONS_IN_FIRST_TURN : ACTIONS_PER_TURN;
    own().mech().hasDroneFired = false;
    own().mech().fired.clear();
}
