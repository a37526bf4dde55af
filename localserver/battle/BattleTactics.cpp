/*
 * Picks actions for a player without a human, and can play a whole battle that way. Chosen in turn
 * are the drone or shield, the weapon of most worth, a charge or harpoon, and at last a step to a
 * better place. Shots and places are measured by the same estimate of worth, so a change to it
 * shifts both. Chance is mixed in, so the same position may lead to different actions.
 */
#include "localserver/battle/BattleTactics.h"

#include "runtime/base/Chance.h"

namespace {
using Kind = TurnAction::Kind;

/// Of a shot from a step.
double worthOf(const BattleItem& weapon, int32_t step, const Battle& battle) {
    const BattleGround& field = battle.field();
    const Battle::Side& target = battle.side(1 - battle.current());
    // Half the addon stands for an average roll. Damage 40 with an addon of 20 counts 50, and
    // against a resistance of 10 it counts 40. Draining 4 resistance adds 12, and 10 heat adds 5,
    // so 57 before bonuses of the field.
    const int32_t damage = field.raise("damage", step, weapon.damage + weapon.damageAddon / 2, weapon.damageType) -
                           field.resistance(target.step, target.mech().resistances[size_t(weapon.damageType - 1)]);
    double drained = 0;
    for (const int32_t resistance : weapon.resistances) drained += resistance;
    return std::max(1, damage) + 3 * drained +
           0.5 * (field.raise("damageHeat", step, weapon.damageHeat) + field.raise("damageEnergy", step, weapon.damageEnergy));
}

/// The place from which its unfired weapons do most together.
std::optional<TurnAction> bestMove(const Battle& battle) {
    const Battle::Side &own = battle.side(battle.current()), &other = battle.side(1 - battle.current());
    const BattleItem* leg = own.mech().item("leg");
    if (!leg) return {};
    const auto worthAt = [&](int32_t step) {
        // So small that it decides only between places of nearly equal worth: ten steps away cost
        // 0.1, while a shot is worth at least 1.
        double worth = -0.01 * std::abs(step - other.step); // who reaches nothing comes nearer
        for (const auto& [slot, item] : own.mech().items)
            if ((isWeaponSlot(slot) || slot == "leg") && item->reaches(std::abs(step - other.step)) && own.mech().canPay(*item))
                worth += worthOf(*item, step, battle);
        return worth;
    };
    std::optional<TurnAction> best;
    double bestWorth = worthAt(own.step);
    for (const auto& [kind, most] : {std::pair(Kind::Walk, leg->stepsPerWalk), std::pair(Kind::Jump, leg->stepsPerJump)}) {
        // Runs past the field's edges too and leaves it to mayMove() to refuse those steps.
        for (int32_t step = own.step - most; step <= own.step + most; ++step) {
            const TurnAction move{.kind = kind, .step = step};
            // Only a better place counts, so standing still wins a tie, and so does walking over
            // jumping to the same step.
            if (battle.mayMove(move) != Battle::Refusal::None || worthAt(step) <= bestWorth) continue;
            bestWorth = worthAt(step);
            best = move;
        }
    }
    return best;
}
}

TurnAction chooseAction(const Battle& battle) {
    const Battle::Side& own = battle.side(battle.current());
    const BattleMech &mech = own.mech(), &target = battle.side(1 - battle.current()).mech();
    constexpr double TIREDNESS = 0.15; // how often it does without the best
    // Drone and shield are considered only while more than one action point is left.
    const bool hasTime = own.actionPoints > 1;
    if (hasTime && !mech.isDroneOn && mech.item("drone") && mech.hasUsesLeft("drone")) return {.kind = Kind::Drone};
    if (hasTime && !mech.isShieldOn && mech.item("shield") && mech.hitPoints < mech.hitPointsMax / 2 && chance() < 0.5)
        return {.kind = Kind::Shield};

    std::string best;
    double bestWorth = 0;
    for (const auto& [slot, item] : mech.items) {
        // Each weapon may be passed over by chance, which lets the second best through now and
        // then.
        if (battle.mayFire(slot) != Battle::Refusal::None || chance() < TIREDNESS) continue;
        // Heat 80 and 50 for the shot, less 20 cooling, is 110. With a maximum of 100 the worth
        // falls to a fifth, unless the base damage alone covers the target's hit points.
        const bool killsItself = mech.heat + item->costHeat - mech.heatCooling > mech.heatMax;
        const double worth = worthOf(*item, own.step, battle) * (killsItself && item->damage < target.hitPoints ? 0.2 : 1);
        if (worth > bestWorth) std::tie(best, bestWorth) = std::pair(slot, worth);
    }
    const bool isHot = mech.heat > mech.heatMax * 0.8;
    // Above 80 percent of its heat it mostly holds its fire, even with a good shot at hand.
    if (!best.empty() && !(isHot && chance() < 0.7)) return {.kind = Kind::Fire, .slot = best};
    // Past half its heat it does nothing more, neither charge nor move.
    if (mech.heat > mech.heatMax / 2) return {};
    for (const auto& [slot, kind] : {std::pair("charge", Kind::Charge), std::pair("harpoon", Kind::Harpoon)}) {
        const BattleItem* item = mech.item(slot);
        if (item && mech.hasUsesLeft(slot) && mech.canPay(*item) && item->reaches(battle.distance())) return {.kind = kind};
    }
    return bestMove(battle).value_or(TurnAction{});
}

void fightOut(Battle& battle, const std::function<void(const Battle::Call&)>& happened) {
    constexpr int LONGEST = 2000;
    // The limit ends a battle that neither side can win, so it may not be over when this returns.
    for (int actions = 0; !battle.isOver() && actions < LONGEST; ++actions) {
        const size_t current = battle.current();
        // A refused choice is replaced by the empty action, so that a wrong guess doesn't repeat
        // until the limit.
        if (battle.act(current, chooseAction(battle)) != Battle::Refusal::None) battle.act(current, {});
        for (const Battle::Call& call : battle.takeCalls())
            if (happened) happened(call);
    }
}
