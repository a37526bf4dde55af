/*
 * Swaps the mech that a side has on the field, either because the player asks for it or because
 * BattlePhases brings the next one after a loss. A request goes to the server in a server battle
 * and otherwise through the queue of local actions. Each newcomer passes through spawnMech, which
 * shuts the queue's socket gate and starts a countdown. The tick handler ends that countdown,
 * opens the gate and hands control back to the battle phases.
 */
#include "client/battle/flow/BattleMechSwitch.h"

#include "client/battle/BattleRequests.h"
#include "client/battle/BattleTypeResolver.h"
#include "client/battle/KrMechBattleData.h"
#include "client/battle/KrScreenBattle.h"
#include "client/battle/actions/BattleHits.h"
#include "client/battle/field/BattleMechViews.h"
#include "client/battle/field/BattleScenery.h"
#include "client/battle/flow/BattlePhases.h"
#include "client/battle/flow/BattleQueue.h"
#include "client/battle/flow/BattleSetup.h"
#include "client/battle/flow/BattleTurns.h"
#include "client/battle/rules/MovementRules.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/link/KrRemoteManager.h"

namespace {
constexpr int32_t TICKS_AFTER_SPAWNING = 40;
}

// Because the player wants it.

void BattleMechSwitch::switchMechClicked(uint32_t mechID) {
    // Locked before the request goes out, so that no other order is given while this one is
    // pending.
    battle.turns->disableInterface("switchMechClicked");
    if (BattleTypeResolver::isBattleOnServer())
        remoteM->battle->battle_switchMech(mechID);
    else
        switchMechLocally(mechID);
}

void BattleMechSwitch::switchMechLocally(uint32_t mechID) { battle.queue->addSinglePlayerAction("switchMech", int32_t(mechID)); }

void BattleMechSwitch::switchMechLocallySub(uint32_t mechID) {
    // The rules change the fight first; then the same switchMechSuccess that the phase
    // action_switchMechSuccess calls shows the result.
    calculateMechSwitch(fight, mechID);
    battle.turns->disableInterface("switchMechClicked");
    switchMechSuccess(mechID);
}

void BattleMechSwitch::switchMechSuccess(uint32_t mechID) {
    battle.queue->setSocketAllowedStatus(false);
    battle.phases->lastAction = "switchMech";
    KrPlayerData& player = fight.player(fight.currentPlayerID);
    fight.getMechBattleData(fight.currentPlayerID)->removeMe();
    if (mechID != player.selectedMechID) spawnMech(fight.currentPlayerID, mechID);
    // IDs 1 to 3 have a counter each; for another ID the pointer stays null and nothing is
    // counted.
    if (uint32_t* uses = mechID == 1   ? &player.switchMech1Uses
                         : mechID == 2 ? &player.switchMech2Uses
                         : mechID == 3 ? &player.switchMech3Uses
                                       : nullptr)
        ++*uses;
}

// Into the place of the last one.

void BattleMechSwitch::spawnMech(uint32_t playerID, uint32_t mechID) {
    const uint32_t side = Fight::sideOf(playerID);
    // Has to come before selectedMechID changes: the step is kept in the turn data and read back
    // below, so a newcomer for a mech on step 5 also stands on step 5. In a server battle the turn
    // data is used as it is.
    if (!BattleTypeResolver::isBattleOnServer()) fight.turnData.set_step(side, fight.mech(playerID).currentStepCode);
    fight.player(playerID).selectedMechID = mechID;
    if (playerID == dataM->player1PlayerID && (BattleTypeResolver::isCampaign() || BattleTypeResolver::isRaid()))
        dataM->myProfile()->campaign->missionCurrentMechID = mechID;
    MechFigures& mech = fight.mech(playerID);
    mech.currentStepCode = mech.currentStepVisual = fight.turnData.get_step(side);
    mech.resetAlreadyFired();
    battle.mechViews->createMechView(playerID, mechID, true);
    battle.scenery->refreshMechsView();

    battle.setup->showPlayer(playerID); // with the new mech's face
    battle.queue->setSocketAllowedStatus(false);
    _resumeBattleAfterSpawning = true;
    _resumeBattleAfterSpawningCountdown = TICKS_AFTER_SPAWNING;
    playerID == fight.currentPlayerID ? battle.hits->setNewDataForAttacker() : battle.hits->setNewDataForDefender(false);
}

// With a countdown of 40, the fortieth call after spawnMech resumes the battle. The flag goes down
// before the phase is activated, so that a spawn caused by that phase can raise it again.
void BattleMechSwitch::resumeBattleAfterSpawningHandler() {
    if (!_resumeBattleAfterSpawning || --_resumeBattleAfterSpawningCountdown > 0) return;
    _resumeBattleAfterSpawning = false;
    battle.queue->setSocketAllowedStatus(true);
    battle.activateNextBattlePhase("turn_actionPerformedSubEnding");
}

/// The server's call: what follows comes with the end of the action.
void BattleMechSwitch::mechDestroyedSuccess() {}
