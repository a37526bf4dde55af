/*
 * Weighs one action of the mech whose turn it is against the state of the fight and gathers the
 * objections as pointers to button methods, which are stored here and not called.
 * `getActionAvailability` picks a branch by the action's type, and one `Judge` fills the result
 * that is returned. Items pass through `item` first, which settles kits, drones, shields and
 * used-up items itself and hands the rest to `weapon`. Several objections can apply together, and
 * they stay in the order in which they were tested.
 */
#include "client/battle/controls/ActionAvailability.h"

#include "client/battle/KrMechBattleData.h"
#include "client/battle/controls/KrButtonBattle.h"
#include "client/battle/rules/Fight.h"
#include "client/battle/rules/MovementRules.h"
#include "client/battle/rules/ShotRules.h"
#include "client/battle/rules/WeaponChoice.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/items/KrItemData.h"

namespace {
using Slots = KrMechStructure;
using Button = KrButtonBattle;

// A slot without an entry counts as 0, which `item` reads as not used yet or, for the maximum, as
// no limit.
int32_t countOf(const std::map<std::string, int32_t, std::less<>>& counts, std::string_view slot) {
    const auto found = counts.find(slot);
    return found != counts.end() ? found->second : 0;
}

// Lives for one call, since it holds references to the fight and the action. `mech` is initialised
// from `fight` and so has to be declared after it.
struct Judge {
    const Fight& fight;
    const BattleAction& action;
    ActionAvailability available = {};
    const MechFigures& mech = fight.attacker();

    void block(bool applies, ActionAvailability::Reason reason) {
        if (applies) available.against.push_back(reason);
    }

    void move() {
        const bool isJump = action.type.starts_with("jump");
        const int32_t reach = isJump ? mech.stepsPerJump : mech.stepsPerWalk;
        // From step 10 with a reach of 3, "jumpLeft" aims at 7 and "jumpRight" at 13.
        const int32_t target = mech.currentStepCode + (action.type.ends_with("Left") ? -reach : reach);
        available.isPossible = reach > 0;
        // A negative step means that there is none to go to. With a reach of 0 this is still
        // tested, but `isPossible` is false by then.
        block(getAvailableStep(fight, fight.currentPlayerID, mech.currentStepCode, target, isJump ? "jump" : "walk") < 0,
              &Button::showOutOfRangeBlock);
    }

    /// Each mech takes over once a battle.
    void otherMech() {
        const KrDataManager& data = *KrDataManager::gi();
        const KrPlayerData& player = *data.playersData[data.player1PlayerID];
        const auto other = fight.getMechBattleData(data.player1PlayerID, action.equipmentID);
        const std::array switches{player.switchMech1Uses, player.switchMech2Uses, player.switchMech3Uses};
        // Mech IDs count from 1, the array from 0; `at` throws for an ID outside 1 to 3.
        available.uses = int32_t(switches.at(action.equipmentID - 1));
        available.usesMax = 1;
        const bool isSelected = player.selectedMechID == action.equipmentID;
        // At most one of the three objections is given: a mech that has been used is reported as
        // such even if it is selected or destroyed too. A mech without battle data counts as
        // destroyed.
        if (available.uses > 0) return block(true, &Button::showUsesDepletedBlock);
        block(isSelected, &Button::showGeneralBlock);
        block(!isSelected && (!other || other->HP <= 0), &Button::showMechDestroyedBlock);
    }

    void finish() {
        const auto has = [this](std::string_view slot) { return mech.mechStructure->getSlot(slot) != 0; };
        // Finish 8 needs the drone to be switched on, not just mounted. Numbers that aren't
        // listed, such as 1 and 6, need nothing.
        const bool isReady = action.equipmentID == 2   ? has(Slots::TELEPORT)
                             : action.equipmentID == 3 ? has(Slots::HARPOON)
                             : action.equipmentID == 4 ? has(Slots::CHARGE)
                             : action.equipmentID == 5 ? getSideWeaponOf(fight, "flame") != 0
                             : action.equipmentID == 7 ? getSideWeaponOf(fight, "sword") != 0
                             : action.equipmentID == 8 ? mech.droneActive
                                                       : true;
        block(!isReady, &Button::showUsesDepletedBlock);
    }

    void item() {
        const std::string slot = Slots::getEquipmentSlotByTypeAndID(action.type, action.equipmentID);
        const auto item = fight.itemOf(mech, slot);
        // An empty slot makes the action impossible without an objection, so `against` stays
        // empty.
        if (!item) return void(available.isPossible = false);
        if (action.type == Slots::KIT) return block(!getUselessnessOfKit(fight, *item).empty(), &Button::showGeneralBlock);
        if (action.type == Slots::DRONE) return void(available.isOn = mech.droneActive);
        if (action.type == Slots::SHIELD) {
            available.isOn = mech.shieldActive;
            // A shield that is on can be switched off without energy; the objection is for
            // switching on an energy shield at 0.
            return block(!mech.shieldActive && mech.shieldType == "energy" && mech.energy == 0, &Button::showNotEnoughEnergyBlock);
        }
        available.uses = countOf(mech.uses, slot);
        available.usesMax = countOf(mech.usesMax, slot);
        // A maximum of 0 means no limit. With 3 of 3 uses gone this is the one objection, and
        // range and costs aren't looked at.
        if (available.usesMax > 0 && available.uses >= available.usesMax) return block(true, &Button::showUsesDepletedBlock);
        weapon(*item, slot);
    }

    void weapon(const KrItemData& item, std::string_view slot) {
        // Legs count as shots here, while harpoon, charge and teleport don't: these skip the tests
        // for having fired, retreat, hit points and ammunition, but still pay energy.
        const bool isShot = action.type == Slots::SIDE_WEAPON || action.type == Slots::TOP_WEAPON || action.type == Slots::LEG;
        const bool isHeld = action.type == Slots::HARPOON && doesOpponentHasNoneMovableTorso(fight);
        const bool isInRange = isOpponentInWeaponRange(fight, fight.currentPlayerID, fight.opponentPlayerID, item.itemID);
        block(isShot && mech.weaponAlreadyFired.contains(slot), &Button::showWeaponAlreadyFiredBlock);
        // A teleport works at every distance. A harpoon is reported as out of range even at the
        // right distance if the opponent's torso can't be moved.
        block(action.type != Slots::TELEPORT && (!isInRange || isHeld), &Button::showOutOfRangeBlock);
        if (isShot) {
            block(isAttackingMechWeaponInRetreatBlock(fight, fight.currentPlayerID, fight.opponentPlayerID, item),
                  &Button::showRetreatBlock);
            block(!doesAttackerHasEnoughHPToFireWeapon(fight, fight.currentPlayerID, item), &Button::showHPBlock);
        }
        // Having exactly enough will do: a cost of 30 passes with 30 energy left. The same holds
        // for bullets and rockets.
        block(item.costEnergy > 0 && item.costEnergy > mech.energy, &Button::showNotEnoughEnergyBlock);
        block(isShot && item.bullets > mech.bullets, &Button::showNotEnoughBulletsBlock);
        block(isShot && item.rockets > mech.rockets, &Button::showNotEnoughRocketsBlock);
    }
};
}

// The first positive figure decides, in the order hit points, energy, heat, bullets, rockets. A
// kit that gives both hit points and energy is therefore "HPFull" at full hit points, even if
// energy is low.
std::string getUselessnessOfKit(const Fight& fight, const KrItemData& kit) {
    const MechFigures& mech = fight.attacker();
    if (kit.HPBase > 0) return mech.HP >= mech.HPMax ? "HPFull" : "";
    if (kit.energyBase > 0) return mech.energy >= mech.energyMax ? "energyFull" : "";
    if (kit.heatBase > 0) return mech.heat == 0 ? "noHeat" : "";
    if (kit.bullets > 0) return mech.bullets >= mech.bulletsMax ? "bulletsFull" : "";
    if (kit.rockets > 0) return mech.rockets >= mech.rocketsMax ? "rocketsFull" : "";
    return "";
}

ActionAvailability getActionAvailability(const Fight& fight, const BattleAction& action) {
    // These types keep the defaults: possible, without objections. They have to be listed, as
    // `item` would look for a slot of that name; "" is the type of an empty place in a row.
    constexpr std::string_view ALWAYS[]{"", "movement", "weapons", "specials", "kits", "switchMech", "back", "cancel", "shutDown"};
    Judge judge{fight, action};
    if (action.type.starts_with("walk") || action.type.starts_with("jump"))
        judge.move();
    else if (action.type == "selectMech")
        judge.otherMech();
    else if (action.type == "finish")
        judge.finish();
    else if (std::ranges::count(ALWAYS, action.type) == 0)
        judge.item();
    return judge.available;
}
