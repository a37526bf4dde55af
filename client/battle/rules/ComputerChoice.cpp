/*
 * Picks one action for the side whose turn it is, without changing the fight. A fixed opening move
 * comes first, then drone and shield, then either a deliberately aimless walk or a real attack,
 * which a needed kit may replace. The attack narrows down from weapons at close quarters to the
 * best weapon, to special moves and steps that bring it into range, and at last to simply closing
 * in. Between these stages an empty action means that nothing has been found yet and the next
 * stage has to decide.
 */
#include "client/battle/rules/ComputerChoice.h"

#include "client/battle/BattleState.h"
#include "client/battle/KrBattleManager.h"
#include "client/battle/KrMechBattleData.h"
#include "client/battle/PlayerBattles.h"
#include "client/battle/rules/MovementRules.h"
#include "client/battle/rules/WeaponChoice.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/KrItemData.h"
#include "runtime/base/Chance.h"

namespace {
using Action = KrBattleManager;
using Campaign = KrSinglePlayerManager;

// Shares of a maximum. HP, energy and ammunition are low below theirs, heat is high above its own:
// with an HPMax of 200, a kit is wanted from 149 HP down.
constexpr double LOW_HP = 0.75, HIGH_HEAT = 0.75, LOW_STOCK = 0.25;
constexpr int32_t FEW_SHOTS = 5;
constexpr uint32_t KITS = 2;
constexpr int32_t DRONE_SHOTS_TO_ACTIVATE = 2, SHIELD_BLOCKS_TO_ACTIVATE = 4;
constexpr int32_t MOVES_AHEAD = 20;
constexpr int32_t DUMB_UP_TO_LEVEL = 10;
constexpr double DUMB_UP_TO_DIFFERENCE = 4;
constexpr int MOST_TELEPORT_PICKS = 22;

// The list must not be empty. The result refers into it, so the list has to live as long as the
// result is used.
const auto& oneOf(const auto& list) { return list[size_t(chance(int(list.size())))]; }
double ratio(int32_t value, int32_t maximum) { return double(value) / maximum; } // nothing of nothing is no ratio

/// One decision. Every side plays by the same rules, but only the computer makes mistakes on purpose.
class Decision {
public:
    explicit Decision(const Fight& fight)
        : _fight(fight), _side(fight.currentPlayerID), _other(fight.opponentPlayerID), _mech(fight.attacker()), _opponent(fight.defender()),
          _step(_mech.currentStepCode), _opponentStep(_opponent.currentStepCode) {}

    ComputerAction make() {
        // Against a user who has not yet beaten the computer, the opponent's action at AP 1 in
        // turn 2 is fixed, ahead of every other consideration.
        if (!isUser() && profile(_other).battles->winsVSComputer == 0 && _fight.turn == 2 && AP() == 1)
            return {.action = Action::ACTION_WALK_RIGHT};
        // The ratio is a percentage: 80 makes a mistake in about four of five decisions, 0 in
        // none. A mistake affects the move alone, as drone, shield and kit are judged the same
        // either way.
        const bool playsDumb = 100 * chance() < dumbRatio();
        if (wantsDrone()) return {.action = Action::ACTION_ACTIVATE_DRONE};
        if (wantsShield()) return {.action = Action::ACTION_ACTIVATE_SHIELD};

        const uint32_t kit = neededKit();
        const ComputerAction move = playsDumb ? stroll() : attack();
        const bool isAttack = move.action == Action::ACTION_FIRE_WEAPON || move.action == Action::ACTION_STOMP;
        // A kit gives way to a shot or a stomp, but goes before walking, jumping, shutting down
        // and the special moves, which do not count as attacks here.
        if (kit > 0 && !isAttack) return {.action = Action::ACTION_USE_KIT, .equipmentID = kit};
        // Stomps are chosen as for any mech and exchanged at the very end, so the rules above need
        // not know about vehicles.
        const bool isVehicle = !isUser() && data().battleState->isEnemyVehicle();
        return move.action == Action::ACTION_STOMP && isVehicle ? ComputerAction{.action = Action::ACTION_CRASH} : move;
    }

private:
    static KrDataManager& data() { return *KrDataManager::gi(); }
    static KrPlayerProfile& profile(uint32_t playerID) { return *data().playersProfile[playerID]; }
    bool isUser() const { return _side == data().player1PlayerID; }
    int32_t AP() const { return _fight.player(_side).AP; }
    Ref<KrItemData> item(std::string_view slotName) const { return _fight.itemOf(_mech, slotName); }
    int32_t available(int32_t target, std::string_view motion) const { return getAvailableStep(_fight, _side, _step, target, motion); }
    // With fromStep the range is measured from a step where the mech does not stand yet, which
    // moveIntoRange needs to look ahead.
    bool isInRange(int32_t itemID, int32_t fromStep = -1) const {
        return isOpponentInWeaponRange(_fight, _side, _other, itemID, 0, 0, fromStep);
    }
    // A slot without a maximum, or with a maximum of 0, has no limit. With a maximum of 2, the
    // slot is refused once 2 uses are counted.
    bool hasUses(std::string_view slotName) const {
        const auto most = _mech.usesMax.find(slotName), used = _mech.uses.find(slotName);
        return most == _mech.usesMax.end() || most->second == 0 || used->second < most->second;
    }

    // Mistakes, in a beginner's missions.
    double dumbRatio() const {
        const double own = profile(_side).levelByItems, others = profile(_other).levelByItems;
        // Mistakes need all of this at once: the computer's side, a mission with a mode not above
        // 0, levels of 10 or less, item levels at most 4 apart, and more HP than the user's mech.
        // Otherwise the ratio is 0.
        if (isUser() || data().battleState->battleType != Campaign::BATTLE_TYPE_MISSION || profile(_other).level > DUMB_UP_TO_LEVEL ||
            profile(_other).campaign->currentMissionMode() > 0 || std::abs(own - others) > DUMB_UP_TO_DIFFERENCE ||
            own > DUMB_UP_TO_LEVEL || others > DUMB_UP_TO_LEVEL || _mech.HP <= _opponent.HP)
            return 0;
        // Full up to level 5, then 20 less per level: 80 at level 6, 40 at 8, 0 at 10. A vehicle
        // gets half, so 20 at level 8.
        const double ratio = own <= 5 ? 100 : std::max(0.0, 100 - 20 * (own - 5));
        return data().battleState->isEnemyVehicle() ? ratio / 2 : ratio;
    }

    // What it does for itself.
    bool wantsDrone() const {
        const auto drone = item(KrMechStructure::DRONE);
        // The drone is switched on if the energy covers two of its shots: at a cost of 30 each,
        // from 60 energy.
        return drone && !_mech.droneActive && drone->costEnergy * DRONE_SHOTS_TO_ACTIVATE <= _mech.energy;
    }
    bool wantsShield() const {
        const auto shield = item(KrMechStructure::SHIELD);
        if (!shield || _mech.shieldActive) return false;
        // A heat shield is judged by heat instead of energy, and goes up while the mech is below
        // half of its heatMax.
        if (_mech.shieldType == "heat") return _mech.heat < _mech.heatMax * 0.5;
        // Energy for four blocks has to be there: 2 energy per HP and 10 HP per block ask for 80.
        // The product is taken in 64 bits so that large item values cannot overflow.
        return int64_t(shield->energyPerBlock) * shield->HPPerBlock * SHIELD_BLOCKS_TO_ACTIVATE <= _mech.energy;
    }
    uint32_t neededKit() const {
        // Either test is enough: 20 of 100 is low by its share, 4 of 10 by its count.
        const auto isLow = [](int32_t value, int32_t maximum) { return ratio(value, maximum) < LOW_STOCK || value < FEW_SHOTS; };
        // The order is the priority, from HP down to rockets. Each need is paired with the item
        // field that a kit must have above 0 to meet it.
        const std::pair<bool, int32_t KrItemData::*> needs[]{{ratio(_mech.HP, _mech.HPMax) < LOW_HP, &KrItemData::HPBase},
                                                             {ratio(_mech.heat, _mech.heatMax) > HIGH_HEAT, &KrItemData::heatBase},
                                                             {ratio(_mech.energy, _mech.energyMax) < LOW_STOCK, &KrItemData::energyBase},
                                                             {isLow(_mech.bullets, _mech.bulletsMax), &KrItemData::bullets},
                                                             {isLow(_mech.rockets, _mech.rocketsMax), &KrItemData::rockets}};
        // A need that neither kit meets is passed over for the next one. The result is the number
        // of the kit's slot, with 0 for no kit.
        for (const auto& [isNeeded, field] : needs)
            for (uint32_t number = 1; isNeeded && number <= KITS; ++number)
                if (const auto kit = item("kit" + std::to_string(number)); kit && (*kit).*field > 0) return number;
        return 0;
    }

    // Walking about without an attack.
    ComputerAction stroll() const {
        struct Choice {
            std::string_view action, motion;
            int32_t way;
        };
        std::array<Choice, 5> choices{{{Action::ACTION_WALK_LEFT, "walk", -_mech.stepsPerWalk},
                                       {Action::ACTION_WALK_RIGHT, "walk", _mech.stepsPerWalk},
                                       {Action::ACTION_JUMP_LEFT, "jump", -_mech.stepsPerJump},
                                       {Action::ACTION_JUMP_RIGHT, "jump", _mech.stepsPerJump},
                                       {Action::ACTION_SHUTDOWN, "", 0}}};
        // The choices are mixed and the first possible one is taken. Shutting down has no motion
        // and needs no free step, so the search ends there at the latest. A way of 0 belongs to a
        // mech that cannot move in that manner.
        for (Choice& choice : choices) std::swap(choice, choices[size_t(chance(int(choices.size())))]);
        for (const auto& [action, motion, way] : choices)
            if (motion.empty() || (way != 0 && available(_step + way, motion) > -1)) return {.action = action};
        return {.action = Action::ACTION_SHUTDOWN};
    }

    // The fight itself.
    static ComputerAction fire(const WeaponCandidate& weapon) {
        return {.action = Action::ACTION_FIRE_WEAPON, .equipmentType = weapon.type, .equipmentID = weapon.equipmentID};
    }
    bool canStomp() const {
        const auto leg = item(KrMechStructure::LEG);
        return leg && leg->damageBase + leg->damageAddon > 0;
    }

    ComputerAction attack() const {
        ComputerAction choice;
        // On neighbouring steps any weapon that is ready will do, picked by chance, and a stomp
        // stands in if there is none. If neither is possible, the usual weapon choice below still
        // gets its turn.
        if (std::abs(_step - _opponentStep) == 1) {
            const auto near = getWeaponsInRangeUnfired(_fight, {.resources = true, .heat = true, .uses = true, .script = true});
            if (!near.empty())
                choice = fire(oneOf(near));
            else if (canStomp())
                choice = {.action = Action::ACTION_STOMP};
        }
        if (choice.action.empty()) choice = useBestWeapon();
        // Comes after the normal choice, because rage may keep it, replace it or drop it. A
        // dropped choice ends in approach, like one that was never found.
        if (data().battleState->battleType == Campaign::BATTLE_TYPE_CHALLENGE && data().battleState->battleSubType == "godMode")
            choice = rage(choice);
        return choice.action.empty() ? approach() : choice;
    }

    ComputerAction useBestWeapon() const {
        // Asked without regard to range, so that a good weapon that does not reach yet can still
        // give the mech a goal to move for. An empty list means that there is nothing to move for
        // either.
        const auto best = getBestWeaponsToFire(_fight, {.resources = true, .uses = true});
        if (best.empty()) return {};
        const auto scripted = getBestWeaponsToFire(_fight, {.range = true, .resources = true, .uses = true, .script = true});
        // Weapons that pass the script and reach already are preferred, one of them by chance;
        // otherwise the front of the list counts. The reference points into one of the two lists
        // above, which both last until the return.
        const WeaponCandidate& desired = scripted.empty() ? best.front() : oneOf(scripted);
        const auto weapon = item(desired.type + std::to_string(desired.equipmentID));
        if (isInRange(weapon->itemID)) return fire(desired);
        const auto special = specialMoves(*weapon);
        return special.empty() ? moveIntoRange(weapon->itemID) : oneOf(special);
    }

    std::vector<ComputerAction> specialMoves(const KrItemData& desired) const {
        std::vector<ComputerAction> moves;
        // Gives the item if its slot is filled, has uses left and the energy covers its cost,
        // otherwise null.
        const auto usable = [this](std::string_view slotName) {
            const auto special = item(slotName);
            return special && hasUses(slotName) && _mech.energy >= special->costEnergy ? special : nullptr;
        };
        if (const auto teleport = usable(KrMechStructure::TELEPORT))
            if (const int32_t target = teleportTarget(*teleport, desired); target >= 0)
                moves.push_back({.action = Action::ACTION_TELEPORT, .targetStep = target});
        if (const auto charge = usable(KrMechStructure::CHARGE); charge && isInRange(charge->itemID))
            moves.push_back({.action = Action::ACTION_CHARGE});
        const auto harpoon = usable(KrMechStructure::HARPOON);
        if (harpoon && isInRange(harpoon->itemID) && !standsFast(_fight, _fight.opponentPlayerID))
            moves.push_back({.action = Action::ACTION_HARPOON});
        return moves;
    }

    // Collects the free steps on both sides of the opponent from which the desired weapon should
    // reach, and draws one. The result is -1 if there is no such step or the jump is not worth it.
    int32_t teleportTarget(const KrItemData& teleport, const KrItemData& desired) const {
        std::vector<int32_t> steps;
        const auto consider = [&](int32_t from, int32_t to) {
            for (int32_t step = std::max(0, from); step <= std::min(to, data().battleState->battleData.map.stepsTotal - 1); ++step)
                if (available(step, "teleport") > -1) steps.push_back(step);
        };
        // Both parts are capped at 1000, which keeps the sum at 2000 or less, however large the
        // item's range is.
        const int32_t least = desired.rangeBase, most = std::min(desired.rangeBase, 1000) + std::min(desired.rangeAddon, 1000);
        consider(_opponentStep - 1 - most, _opponentStep - 1 - least);
        consider(_opponentStep + least, _opponentStep + most);
        if (steps.empty()) return -1;
        int32_t target = oneOf(steps);
        const auto distance = [&] { return std::abs(target - _opponentStep); };
        // Draws again while the step is too far away for the teleport's own reach, up to 22 draws
        // in all. The last draw stands even if it is still too far.
        for (int pick = 1; pick < MOST_TELEPORT_PICKS && distance() > teleport.rangeAddon + 1; ++pick) target = oneOf(steps);
        const bool hits = (teleport.damageBase > 0 || teleport.damageAddon > 0) && distance() <= 1 + teleport.rangeAddon;
        const int32_t way = std::abs(target - _step);
        // A teleport that does no damage on arrival has to lead farther than one walk and one
        // jump: with 1 and 2 steps for these, at least 3 steps away.
        return hits || (way > _mech.stepsPerWalk && way > _mech.stepsPerJump) ? target : -1;
    }

    /// A direction that leads to where the weapon reaches. Towards the opponent only by jumping: walking there is `approach`.
    ComputerAction moveIntoRange(int32_t itemID) const {
        // Tries up to 20 moves in one direction. From step 3 with a reach of 2 to the right, it
        // looks at 5, 7, 9 and so on, until the weapon reaches from there or the map ends.
        const auto leads = [&](int32_t reach, int32_t direction, std::string_view motion) {
            for (int32_t moves = 1; reach > 0 && moves <= MOVES_AHEAD; ++moves) {
                const int32_t target = _step + direction * moves * reach;
                if (target < 0 || target >= data().battleState->battleData.map.stepsTotal) return false;
                const int32_t reached = available(target, motion);
                // The step found must not fall short of the target, seen in the direction of the
                // move: going left to 4, ending on 5 gives -1 and does not count.
                if (isInRange(itemID, target) && reached > -1 && direction * (reached - target) >= 0) return true;
            }
            return false;
        };
        if (leads(_mech.stepsPerJump, 1, "jump")) return {.action = Action::ACTION_JUMP_RIGHT};
        if (_step > _opponentStep && leads(_mech.stepsPerWalk, 1, "walk")) return {.action = Action::ACTION_WALK_RIGHT};
        if (leads(_mech.stepsPerJump, -1, "jump")) return {.action = Action::ACTION_JUMP_LEFT};
        if (_step < _opponentStep && leads(_mech.stepsPerWalk, -1, "walk")) return {.action = Action::ACTION_WALK_LEFT};
        return {};
    }

    /// The challenge's mech fires what it has, whatever the range.
    ComputerAction rage(const ComputerAction& choice) const {
        constexpr double HIGHEST_LEVEL = 45;
        if (choice.action == Action::ACTION_STOMP) return choice;
        // The chance to rage grows with the user's item level: at level 9 it is 9 in 45, or one in
        // five, and from 45 on it is certain.
        if (std::ceil(chance() * HIGHEST_LEVEL) > profile(_other).levelByItems) return {};
        // One side weapon per action: the second at AP 1, the first before that.
        const uint32_t number = AP() == 1 ? 2 : 1;
        return item("sideWeapon" + std::to_string(number)) ? fire({"sideWeapon", number}) : ComputerAction();
    }

    ComputerAction approach() const {
        const auto leg = item(KrMechStructure::LEG);
        // The leg's range is passed directly, with -1 in place of an item. Checked before moving,
        // as a stomp that already reaches needs no approach.
        if (leg && canStomp() && isOpponentInWeaponRange(_fight, _side, _other, -1, leg->rangeBase, leg->rangeAddon))
            return {.action = Action::ACTION_STOMP};
        const bool toTheRight = _step < _opponentStep;
        const auto canMove = [&](int32_t reach, std::string_view motion) {
            return reach > 0 && available(_step + (toTheRight ? reach : -reach), motion) > -1;
        };
        if (canMove(_mech.stepsPerJump, "jump")) return {.action = toTheRight ? Action::ACTION_JUMP_RIGHT : Action::ACTION_JUMP_LEFT};
        if (canMove(_mech.stepsPerWalk, "walk")) return {.action = toTheRight ? Action::ACTION_WALK_RIGHT : Action::ACTION_WALK_LEFT};
        return {.action = Action::ACTION_SHUTDOWN};
    }

    // References into the fight, so a Decision must not outlive it. The steps are copies from the
    // start of the decision.
    const Fight& _fight;
    uint32_t _side, _other;
    const MechFigures &_mech, &_opponent;
    int32_t _step, _opponentStep;
};
}

ComputerAction chooseComputerAction(const Fight& fight) { return Decision(fight).make(); }
