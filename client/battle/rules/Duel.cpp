/*
 * Runs battles by the rules alone, with no animation. Setting up fills the shared game data and
 * builds the mechs of both sides; after that, chosen actions alternate with whatever follows from
 * them by itself, such as forced shutdowns, drone shots and the change of sides. Calculations
 * collect their results in the fight, and fight.apply() has to follow before the next decision is
 * made. The sides must be prepared before anything is played.
 */
#include "client/battle/rules/Duel.h"

#include "client/battle/BattleState.h"
#include "client/battle/KrBattleManager.h"
#include "client/battle/KrMechBattleData.h"
#include "client/battle/PlayerBattles.h"
#include "client/battle/rules/BattleMechs.h"
#include "client/battle/rules/MovementRules.h"
#include "client/battle/rules/ShotRules.h"
#include "client/battle/rules/TurnRules.h"
#include "client/battle/rules/UpkeepRules.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/KrPlayerItemData.h"
#include "client/mech/ComputerMechs.h"
#include "client/mech/PlayerMechs.h"
#include "client/utils/SyncRandom.h"
#include "runtime/base/Chance.h"

namespace {
using Action = KrBattleManager;

// Leaves fight.apply() to the caller, so that fireDrone can add the repair to the same results.
void fire(Fight& fight, std::string_view type, uint32_t equipmentID) {
    fireLocallyCalculations(fight, type, equipmentID);
    countUse(fight.attacker(), type, equipmentID);
}

void fireDrone(Fight& fight) {
    fight.attacker().droneFired = true;
    fire(fight, KrMechStructure::DRONE, 0);
    calculateRepair(fight);
    fight.apply();
    // Looked at after the results are applied, so the drone is still in place while its last shot
    // is worked out.
    const auto mech = fight.getMechBattleData(fight.currentPlayerID);
    if (isDroneUsedUp(*mech)) mech->resetDrone();
}

// A negative way leads to the left: from step 3, a way of -2 asks for step 1. If no step is
// available, the action is spent on a shutdown instead.
void move(Fight& fight, std::string_view motion, int32_t way) {
    const int32_t step = fight.attacker().currentStepCode;
    const int32_t target = getAvailableStep(fight, fight.currentPlayerID, step, step + way, motion);
    target < 0 ? calculateShutDown(fight, 1) : calculateMove(fight, motion, target);
}

/// The next mech of whoever has lost one.
void replaceDestroyed(Fight& fight) {
    for (const uint32_t playerID : {fight.currentPlayerID, fight.opponentPlayerID})
        if (fight.mech(playerID).HP <= 0 && fight.getNextMechID(playerID)) {
            // Read before the selection changes, because fight.mech() follows selectedMechID. The
            // new mech takes over the place of the destroyed one.
            const int32_t step = fight.mech(playerID).currentStepCode;
            fight.player(playerID).selectedMechID = fight.getNextMechID(playerID);
            fight.mech(playerID).currentStepCode = fight.mech(playerID).currentStepVisual = step;
        }
}
}

void prepareDuel(Fight& fight, int32_t seed) {
    KrDataManager& data = *KrDataManager::gi();
    data.setGameTypeAndPlayers(KrDataManager::GAME_TYPE_PVE);
    data.battleState->battleType = KrSinglePlayerManager::BATTLE_TYPE_REGULAR;
    data.battleState->zelmoraPerPlayer = 1;
    data.battleState->battleData = {};
    // Gives 4 to 10 steps, numbered from 0, so the second player starts on the last one.
    data.battleState->battleData.map.stepsTotal = 4 + chance(7);
    data.battleState->battleData.player2.currentStep = data.battleState->battleData.map.stepsTotal - 1;
    // The seed goes into this generator alone; the length of the map and the strength are drawn
    // with chance().
    data.battleState->battle_syncRandom = make<SyncRandom>(seed);
    const int32_t strength = 1 + chance(40);
    for (const uint32_t playerID : {data.player1PlayerID, data.player2PlayerID}) {
        data.createProfile(playerID, "", 30);
        // Also keeps chooseComputerAction from its fixed move against users without a win.
        data.playersProfile[playerID]->battles->winsVSComputer = 100; // no beginner
        data.startInventory(playerID);
        // Both sides draw from the same span, for example 12 to 16, so neither is favoured by
        // strength.
        data.computerMechs->createMechStructures_playerItemBased(playerID, 1, nullptr, {strength, strength + 4});
        data.playerMechs->createPlayerData(playerID);
    }
    prepareSides(fight);
}

void prepareSides(Fight& fight) {
    const KrDataManager& data = *KrDataManager::gi();
    fight.currentPlayerID = data.player1PlayerID;
    fight.opponentPlayerID = data.player2PlayerID;
    for (const uint32_t playerID : {data.player1PlayerID, data.player2PlayerID}) {
        KrPlayerData& player = fight.player(playerID);
        player.selectedMechID = 1;
        player.AP = player.APMax = 2;
        for (uint32_t mechID = 1; mechID <= data.battleState->zelmoraPerPlayer; ++mechID) createMechBattleData(fight, playerID, mechID);
    }
    fight.player(fight.currentPlayerID).AP = 1; // whoever begins has less
    fight.resetBattleTurnDataLocally();
    // Comes last, since the report takes the selected mech and the first statuses from what is set
    // up above.
    fight.report.initialize(fight);
}

void playWithoutPicture(Fight& fight, const ComputerAction& action) {
    const MechFigures& mech = fight.attacker();
    const std::string_view name = action.action;
    if (name == Action::ACTION_FIRE_WEAPON)
        fire(fight, action.equipmentType, action.equipmentID);
    else if (name == Action::ACTION_STOMP)
        fire(fight, KrMechStructure::LEG, 0);
    else if (name == Action::ACTION_CRASH)
        calculateCrash(fight);
    else if (name == Action::ACTION_WALK_LEFT)
        move(fight, "walk", -mech.stepsPerWalk);
    else if (name == Action::ACTION_WALK_RIGHT)
        move(fight, "walk", mech.stepsPerWalk);
    else if (name == Action::ACTION_JUMP_LEFT)
        move(fight, "jump", -mech.stepsPerJump);
    else if (name == Action::ACTION_JUMP_RIGHT)
        move(fight, "jump", mech.stepsPerJump);
    else if (name == Action::ACTION_TELEPORT)
        calculateTeleport(fight, action.targetStep);
    else if (name == Action::ACTION_CHARGE)
        calculateCharge(fight);
    else if (name == Action::ACTION_HARPOON)
        calculateHarpoon(fight);
    else if (name == Action::ACTION_ACTIVATE_DRONE)
        calculateDrone(fight, true);
    else if (name == Action::ACTION_ACTIVATE_SHIELD)
        calculateShield(fight, true);
    else if (name == Action::ACTION_USE_KIT) {
        calculateKit(fight, action.equipmentID);
        // A kit is good for one use, so its slot is emptied once the effect has been calculated.
        mech.mechStructure->setSlot("kit" + std::to_string(action.equipmentID), 0);
    } else
        calculateShutDown(fight, 1);
    // Shots are counted in fire, these three here. The comparison relies on the action and its
    // slot having the same name.
    for (const std::string_view special : {KrMechStructure::TELEPORT, KrMechStructure::CHARGE, KrMechStructure::HARPOON})
        if (name == special) countUse(fight.attacker(), special, 0);
    fight.apply();
}

uint32_t goOnWithoutPicture(Fight& fight) {
    // Goes round until a side has lost or a decision is due, which gives 0. The loss is checked at
    // the top of each round, before a destroyed mech is replaced, so every applied result is
    // judged first.
    for (;;) {
        if (const uint32_t lost = fight.getPlayerLostID()) return lost;
        replaceDestroyed(fight);
        if (const int32_t AP = getForcedShutDownAP(fight); AP > 0) {
            // A forced shutdown of more than one AP also uses up the drone's shot for an active
            // drone.
            if (AP > 1 && fight.attacker().droneActive) fight.attacker().droneFired = true;
            calculateShutDown(fight, AP);
            fight.apply();
            continue;
        }
        switch (getAfterAction(fight)) {
        case AfterAction::NextAction:
            return 0;
        case AfterAction::DroneShot:
            fireDrone(fight);
            break;
        case AfterAction::EndOfTurn:
            fight.resetBattleTurnDataLocally();
            // Energy is regenerated and applied before the sides change, so it goes to the mech
            // whose turn is ending.
            calculateEnergyRegeneration(fight);
            fight.apply();
            changeSides(fight);
            beginTurn(fight);
        }
    }
}

// Gives the ID of the side that lost, or 0 if mostActions ran out first. Only chosen actions count
// towards that limit, not drone shots or forced shutdowns. The first beginTurn is made here, as
// goOnWithoutPicture makes it only after a change of sides.
uint32_t fightToTheEnd(Fight& fight, int mostActions) {
    beginTurn(fight);
    uint32_t lost = goOnWithoutPicture(fight);
    for (; lost == 0 && mostActions > 0; --mostActions) {
        playWithoutPicture(fight, chooseComputerAction(fight));
        lost = goOnWithoutPicture(fight);
    }
    return lost;
}
