/*
 * Works out where mechs end up and writes it to the turn record and to `currentStepCode`, while
 * `currentStepVisual` keeps the position shown before the action. Motions that use equipment first
 * run `fireLocallyCalculations`, which makes the record anew, and set the final steps afterwards;
 * a plain move or a mech switch resets the record itself. The calculating functions take a target
 * step as given, so it has to be checked beforehand, for which `getAvailableStep` is there.
 */
#include "client/battle/rules/MovementRules.h"

#include "client/battle/BattleState.h"
#include "client/battle/KrMechBattleData.h"
#include "client/battle/replays/KrReplayAction.h"
#include "client/battle/rules/ShotRules.h"
#include "client/battle/rules/WeaponChoice.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/items/KrItemData.h"
#include "client/mech/MechSettings.h"

namespace {
using Mech = KrMechStructure;
using Campaign = KrSinglePlayerManager;
constexpr int32_t CHARGE_SELF_PUSH = 1;

// Call it after the record was reset, since the reset puts both values back to the shown step.
void place(Fight& fight, uint32_t playerID, int32_t step) {
    fight.turnData.set_step(Fight::sideOf(playerID), step);
    fight.mech(playerID).currentStepCode = step;
}

/// Beside one mech, on the side where the other stands.
int32_t besideOf(const MechFigures& target, const MechFigures& other) {
    // With the target at 4, a mech from 7 ends at 5 and one from 2 at 3.
    return target.currentStepVisual + (other.currentStepVisual > target.currentStepVisual ? CHARGE_SELF_PUSH : -CHARGE_SELF_PUSH);
}
}

int32_t getAvailableStep(const Fight& fight, uint32_t playerID, int32_t fromStep, int32_t toStep, std::string_view motion) {
    const int32_t stepsTotal = KrDataManager::gi()->battleState->battleData.map.stepsTotal;
    const auto isOnField = [=](int32_t step) { return step >= 0 && step < stepsTotal; };
    const uint32_t otherID = playerID == fight.currentPlayerID ? fight.opponentPlayerID : fight.currentPlayerID;
    const auto otherMech = fight.getMechBattleData(otherID);
    // -1 is never on the field, so a missing opponent blocks no step.
    const int32_t other = otherMech ? otherMech->currentStepCode : -1;
    if (motion == "teleport") return isOnField(toStep) && toStep != fight.mech(playerID).currentStepCode && toStep != other ? toStep : -1;

    int32_t reached = -1;
    const int32_t direction = fromStep < toStep ? 1 : -1;
    // The start is left out and the target included. From 2 to 5 with the other at 4, a walk ends
    // at 3 and a jump at 5; a jump to 4 ends at 3. With start and target equal the answer is -1.
    for (int32_t step = fromStep; step != toStep;) {
        step += direction;
        if (!isOnField(step)) {
            if ((step < 0) == (direction < 0)) break; // nothing but outside from here on
            // A mech that starts outside, such as at -1, may still come onto the field.
            continue;
        }
        if (step != other)
            reached = step;
        else if (motion == "walk")
            break;
    }
    return reached;
}

bool canPushPlayerID(const Fight&, uint32_t playerID) {
    const KrDataManager& data = *KrDataManager::gi();
    return playerID != data.player2PlayerID || data.battleState->battleType != Campaign::BATTLE_TYPE_MISSION ||
           data.battleState->battleSubType != "turret";
}

bool isOpponentSpecialBoss(const Fight& fight) {
    return KrDataManager::gi()->battleState->battleType == Campaign::BATTLE_TYPE_CLAN_BOSS || doesOpponentHasNoneMovableTorso(fight);
}

bool standsFast(const Fight& fight, uint32_t playerID) {
    // The boss test looks at player 2 whoever is asked about, so it must not hold player 1's mech
    // in place.
    return !canPushPlayerID(fight, playerID) || (playerID == KrDataManager::gi()->player2PlayerID && isOpponentSpecialBoss(fight));
}

bool doesOpponentHasNoneMovableTorso(const Fight& fight, int32_t torsoItemID) {
    const KrDataManager& data = *KrDataManager::gi();
    if (torsoItemID == 0) {
        const auto mech = fight.getMechBattleData(data.player2PlayerID);
        const auto torso = mech ? fight.itemOf(*mech, Mech::TORSO) : nullptr;
        torsoItemID = torso ? torso->itemID : 0;
    }
    return std::ranges::count(data.mechSettings->noneMovableTorsoItemIDs, torsoItemID) > 0;
}

void calculateMove(Fight& fight, std::string_view motionType, int32_t targetStep) {
    fight.resetBattleTurnDataLocally();
    place(fight, fight.currentPlayerID, targetStep);
    fight.turnData.set_AP(fight.currentSide(), fight.turnData.get_AP(fight.currentSide()) - 1);
    fight.report.addBattleReportData(fight, 0, 0);
    fight.report.addBattleReportReplayAction(fight, KrReplayAction::createMoveAction(motionType));
}

void calculateTeleport(Fight& fight, int32_t targetStep) {
    const auto teleport = fight.itemOf(fight.attacker(), Mech::TELEPORT);
    // The range is tested from the landing step, before anything is placed.
    const bool hits = isOpponentInWeaponRange(fight, fight.currentPlayerID, fight.opponentPlayerID, teleport->itemID, 0, 0, targetStep);
    fireLocallyCalculations(fight, Mech::TELEPORT, 0, hits);
    if (hits) { // which drives the other away from where the mech lands
        // The shot has already pushed the defender as seen from the step being left, so it is put
        // back first. Teleporting from 1 to 7 with a push of 2, a defender at 5 went to 7; it
        // returns to 5 and ends at 3.
        place(fight, fight.opponentPlayerID, fight.defender().currentStepVisual);
        calculatePush(fight, fight.currentPlayerID, fight.opponentPlayerID, teleport->push, targetStep);
    }
    place(fight, fight.currentPlayerID, targetStep);
    fight.report.addBattleReportReplayAction(fight, KrReplayAction::createSimpleAction("teleport"));
}

void calculateCharge(Fight& fight) {
    fireLocallyCalculations(fight, Mech::CHARGE, 0);
    // Measured from the shown steps, so the mech stops beside where the defender stood before any
    // push.
    place(fight, fight.currentPlayerID, besideOf(fight.defender(), fight.attacker()));
    fight.report.addBattleReportReplayAction(fight, KrReplayAction::createSimpleAction("charge"));
}

void calculateCrash(Fight& fight) {
    // A leg attack gets its replay action inside `fireLocallyCalculations`, so none is added here,
    // unlike for charge, harpoon and teleport.
    fireLocallyCalculations(fight, Mech::LEG, 0);
    place(fight, fight.currentPlayerID, besideOf(fight.defender(), fight.attacker()));
}

void calculateHarpoon(Fight& fight) {
    fireLocallyCalculations(fight, Mech::HARPOON, 0);
    const MechFigures& defender = fight.defender();
    place(fight, fight.opponentPlayerID,
          standsFast(fight, fight.opponentPlayerID) ? defender.currentStepVisual : besideOf(fight.attacker(), defender));
    fight.report.addBattleReportReplayAction(fight, KrReplayAction::createSimpleAction("harpoon"));
}

void calculateMechSwitch(Fight& fight, uint32_t mechID) {
    fight.resetBattleTurnDataLocally();
    const uint32_t side = fight.currentSide();
    // The player's own `selectedMechID` stays until the record is applied; from here on number 0
    // in the record means the new mech.
    fight.turnData.set_selectedMechID(side, mechID);
    fight.turnData.set_AP(side, fight.turnData.get_AP(side) - 1);
    fight.report.addBattleReportData(fight, 0, 0);
    fight.report.addBattleReportReplayAction(fight, KrReplayAction::createSwitchMechAction(mechID));
}
