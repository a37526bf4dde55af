/*
 * Carries the current mech's upkeep actions from request to result. A click closes the interface,
 * then either asks the server or queues a single-player action; the matching Sub method calculates
 * the outcome on fight, and a Success method shows it. The Success side treats fight.turnData as
 * the new state and the mech's own figures as the old one, so differences have to be read before
 * setNewDataForAttacker. Each action ends by activating the next battle phase, at once or when its
 * animation is over. Energy regeneration follows the same path at the end of a turn, except that a
 * replay skips the phase changes.
 */
#include "client/battle/actions/BattleUpkeep.h"

#include "client/battle/BattleRequests.h"
#include "client/battle/BattleSettings.h"
#include "client/battle/BattleState.h"
#include "client/battle/BattleTypeResolver.h"
#include "client/battle/KrMechBattleData.h"
#include "client/battle/KrScreenBattle.h"
#include "client/battle/actions/BattleHits.h"
#include "client/battle/controls/FiguresOnField.h"
#include "client/battle/field/BattleMechViews.h"
#include "client/battle/flow/BattlePhases.h"
#include "client/battle/flow/BattleQueue.h"
#include "client/battle/flow/BattleTurns.h"
#include "client/battle/rules/MechFigures.h"
#include "client/battle/rules/UpkeepRules.h"
#include "client/effects/KrEffecstManager.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/items/ItemTypes.h"
#include "client/items/KrItemData.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/link/KrRemoteManager.h"
#include "client/mech/view/KrMechView.h"
#include "client/mech/view/MechShutdown.h"
#include "client/screens/KrScreensManager.h"
#include "client/sound/KrSoundManager.h"
#include "client/workshop/InventoryRequests.h"

namespace {
constexpr uint32_t WHITE = 0xFFFFFF;
// Where a used kit starts its flight: useKitSuccess takes the first point for side 1 and the
// second for the other side.
constexpr Point PLAYER_1_KIT{28, 162}, PLAYER_2_KIT{772, 162};
}

// Shutting down.

void BattleUpkeep::shutDownClicked() {
    // The interface is closed before anything is asked for, so that the request is made from a
    // state where no second action can be chosen.
    battle.turns->disableInterface("shutDownClicked");
    if (BattleTypeResolver::isBattleOnServer())
        remoteM->battle->battle_shutDown();
    else
        shutDownLocally();
}

void BattleUpkeep::shutDownLocally(int32_t multiplier) { battle.queue->addSinglePlayerAction("shutDown", multiplier); }

void BattleUpkeep::shutDownLocallySub(int32_t multiplier) {
    // The multiplier is capped by the action points left: asking for 3 with 2 AP shuts down twice.
    // The cap uses the current player's AP at the moment the queued action runs, not when it was
    // queued.
    calculateShutDown(fight, std::min(multiplier, fight.player(fight.currentPlayerID).AP));
    battle.activateNextBattlePhase("action_shutDownSuccess");
}

void BattleUpkeep::shutDownSuccess() {
    // Stays false while the animation plays; shutDownEndedFinalFunctions sets it back to true, so
    // every way out of this method has to end there.
    battle.queue->setSocketAllowedStatus(false);
    battle.phases->lastAction = "shutDown";
    const auto mech = fight.getMechBattleData(fight.currentPlayerID);
    // The mech still has its old heat and turnData the new one. With 90 before and 60 after, 30
    // has been shed and "-30" is shown. After setNewDataForAttacker this difference could no
    // longer be relied on.
    const int32_t shed = mech->heat - fight.turnData.get_heat(fight.currentSide());
    // Only a mech above its maximum is announced as overheated. Shedding more than one cooling is
    // worth means a double shutdown: with a cooling of 30, shedding 60 is double and shedding 30
    // is single.
    if (mech->heat > mech->heatMax) announceOverheat(shed > heatCoolingOnField(*mech));
    if (shed > 0) battle.mechViews->showNumber(fight.currentPlayerID, "-" + std::to_string(shed), "orange");
    battle.hits->setNewDataForAttacker();
    soundM->createSound("shutDown");
    // Without a view there is no animation to wait for, so the ending is called directly and the
    // turn still goes on.
    if (!mech->mechView) return shutDownAnimationEnded();
    // A mech whose view is already shut down is not put through it again.
    if (!mech->mechView->shutDownActive) mech->mechView->shutdown->activateShutdown();
    effectsM->createShutDown(*battle.holder_effects, "shutDownAnim", {mech->mechView->x(), mech->mechView->y() + 35},
                             onEnd([this] { shutDownAnimationEnded(); }));
}

void BattleUpkeep::announceOverheat(bool isDouble) {
    // Counts the overheats of player 1's opponent. A double one raises both counters, so
    // singleOverheats includes the doubles.
    if (fight.currentPlayerID != dataM->player1PlayerID) {
        ++fight.statistics.singleOverheats;
        if (isDouble) ++fight.statistics.doubleOverheats;
    }
    if (isDouble)
        screensM->tell(SCR_BATTLE_INTERFACE_TOP, "showAnnouncerText", getSpecificText("announcer_shutdown"), WHITE, 3);
    else
        screensM->tell(SCR_BATTLE_INTERFACE_TOP, "showAnnouncerText", getSpecificText("announcer_overheat"), WHITE, 2, 0.8);
}

void BattleUpkeep::forceShutDownSuccess(const Value& call) {
    // Enters the same phase as a chosen shutdown, but with the parameters taken from the server's
    // call.
    battle.activateNextBattlePhase("action_shutDownSuccess", PhaseParameters::of(call));
}

void BattleUpkeep::forceShutDownEndedSuccess() { shutDownEndedFinalFunctions(); }
void BattleUpkeep::forceShutDownEndedLocally() { shutDownEndedFinalFunctions(); }
void BattleUpkeep::shutDownAnimationEnded() {
    // Cleared before the next phase is activated, so that the phase does not still see a forced
    // shutdown.
    battle.phases->forceShutDown = false;
    shutDownEndedFinalFunctions();
}

void BattleUpkeep::shutDownEndedFinalFunctions() {
    // The shared end of chosen and forced shutdowns: it undoes the false set in shutDownSuccess
    // before it reports the action as performed.
    battle.queue->setSocketAllowedStatus(true);
    battle.activateNextBattlePhase("turn_actionPerformed", {.delayNewAction = true});
}

// The end of every turn.

void BattleUpkeep::energyRegenerationPhase() {
    battle.queue->setSocketAllowedStatus(true);
    // In a battle on the server nothing is calculated here; energyRegenerationSuccess applies what
    // is in turnData.
    if (!BattleTypeResolver::isBattleOnServer()) energyRegenerationLocally();
}

void BattleUpkeep::energyRegenerationLocally() { battle.queue->addSinglePlayerAction("energyRegeneration"); }

void BattleUpkeep::energyRegenerationLocallySub() {
    calculateEnergyRegeneration(fight);
    // Outside a replay the Success phase applies the figures and ends the turn. A replay applies
    // them right here and activates no phase, which is also why the floor's repair is added by
    // hand below.
    if (!BattleTypeResolver::isReplay()) return battle.activateNextBattlePhase("action_energyRegenerationSuccess");
    regenerateOnFloor();
    regenerate(); // the replay goes on by itself
}

void BattleUpkeep::regenerateOnFloor() {
    const uint32_t side = fight.currentSide();
    const auto& buffs = dataM->battleState->battle_floorBuffsData;
    // Looks up the step the mech stands on after its actions, as turnData has it. A step without a
    // buff, or with one of another type, changes nothing.
    const auto buff = buffs.find(fight.turnData.get_step(side));
    if (buff == buffs.end() || buff->second.type != "regenHP") return;
    const auto regained = int32_t(dataM->battleSettings->floorBuff_regenHP);
    // Repair stops at the maximum: with 490 of 500 HP and a buff of 20, the result is 500. Only
    // turnData is changed, so regenerate must follow to pass it to the mech.
    fight.turnData.set_HP(side, std::min(fight.attacker().HPMax, fight.turnData.get_HP(side) + regained));
}

void BattleUpkeep::energyRegenerationSuccess() {
    battle.queue->setSocketAllowedStatus(true);
    regenerate();
    battle.activateNextBattlePhase("turn_endTurnSuccess");
}

void BattleUpkeep::regenerate() {
    MechFigures& mech = fight.attacker();
    // Has to be read before mech.HP is overwritten below, or it would come out as 0 and no number
    // would appear. From 400 to 430 HP it shows "+30"; a loss or no change shows nothing.
    const int32_t repaired = fight.turnData.get_HP(fight.currentSide()) - mech.HP; // by its step of the field, or an ability
    mech.energy = fight.turnData.get_energy(fight.currentSide());
    mech.HP = fight.turnData.get_HP(fight.currentSide());
    battle.hits->setNewDataForAttacker();
    if (repaired > 0) battle.mechViews->showNumber(fight.currentPlayerID, "+" + std::to_string(repaired), "red");
}

// The shield.

void BattleUpkeep::activateDeactivateShield() {
    battle.turns->disableInterface("activateDeactivateShield");
    const bool isOnServer = BattleTypeResolver::isBattleOnServer();
    // The mech's present state decides the direction, so one button serves both. The drone's
    // switch works in the same way.
    if (fight.attacker().shieldActive)
        isOnServer ? remoteM->battle->battle_shieldDeactivate() : deactivateShieldLocally();
    else
        isOnServer ? remoteM->battle->battle_shieldActivate() : activateShieldLocally();
}

void BattleUpkeep::activateShieldLocally() { battle.queue->addSinglePlayerAction("activateShield"); }
void BattleUpkeep::deactivateShieldLocally() { battle.queue->addSinglePlayerAction("deactivateShield"); }

void BattleUpkeep::activateShieldLocallySub() {
    calculateShield(fight, true);
    // Goes straight on to the result instead of through a phase, so calculateShield must have run
    // first: shieldSwitched reads the new state from turnData.
    activateShieldSuccess();
}

void BattleUpkeep::deactivateShieldLocallySub() {
    calculateShield(fight, false);
    deactivateShieldSuccess();
}

void BattleUpkeep::activateShieldSuccess() { shieldSwitched(); }
void BattleUpkeep::deactivateShieldSuccess() { shieldSwitched(); }

void BattleUpkeep::shieldSwitched() {
    // One method serves both directions, because the direction comes from turnData and not from
    // the caller.
    const bool isOn = fight.turnData.get_shieldActive(fight.currentSide());
    battle.phases->lastAction = isOn ? "activateShield" : "deactivateShield";
    battle.hits->setNewDataForAttacker();
    battle.activateNextBattlePhase("turn_actionPerformed", {.delayNewAction = true});
}

void BattleUpkeep::showShield(KrMechBattleData& mech, bool wasActive) {
    // The caller passes the state from before the change, so a shield that has stayed as it was
    // neither plays its sound nor restarts its picture.
    if (mech.shieldActive == wasActive) return;
    mech.shieldActive ? mech.activateShield() : mech.deactivateShield();
    soundM->createSound(mech.shieldActive ? "shieldOn" : "shieldOff");
}

// The drone.

void BattleUpkeep::activateDeactivateDrone() {
    battle.turns->disableInterface("activateDeactivateDrone");
    const bool isOnServer = BattleTypeResolver::isBattleOnServer();
    if (fight.attacker().droneActive)
        isOnServer ? remoteM->battle->battle_droneDeactivate() : deactivateDroneLocally();
    else
        isOnServer ? remoteM->battle->battle_droneActivate() : activateDroneLocally();
}

void BattleUpkeep::activateDroneLocally() { battle.queue->addSinglePlayerAction("activateDrone"); }
void BattleUpkeep::deactivateDroneLocally() { battle.queue->addSinglePlayerAction("deactivateDrone"); }

void BattleUpkeep::activateDroneLocallySub() {
    calculateDrone(fight, true);
    activateDroneSuccess();
}

void BattleUpkeep::deactivateDroneLocallySub() {
    calculateDrone(fight, false);
    battle.activateNextBattlePhase("action_deactivateDroneSuccess");
}

void BattleUpkeep::activateDroneSuccess() { droneSwitched(); }
void BattleUpkeep::deactivateDroneSuccess() { droneSwitched(); }

void BattleUpkeep::droneSwitched() {
    const auto mech = fight.getMechBattleData(fight.currentPlayerID);
    const bool isOn = fight.turnData.get_droneActive(fight.currentSide());
    battle.phases->lastAction = isOn ? "activateDrone" : "deactivateDrone";
    // Switching on only sets the flag here, while switching off resets the drone as a whole.
    if (isOn)
        mech->droneActive = true;
    else
        mech->resetDrone();
    soundM->createSound(isOn ? "droneOn" : "droneOff");
    battle.hits->setNewDataForAttacker();
    // The next action is delayed only after switching on; after switching off the battle goes on
    // without that pause.
    battle.activateNextBattlePhase("turn_actionPerformed", {.delayNewAction = isOn});
}

// Kits.

void BattleUpkeep::useKit(uint32_t kitNumber) {
    battle.turns->disableInterface("useKit");
    if (BattleTypeResolver::isBattleOnServer())
        remoteM->battle->battle_useKit(kitNumber);
    else
        useKitLocally(kitNumber);
}

void BattleUpkeep::useKitLocally(uint32_t kitNumber) { battle.queue->addSinglePlayerAction("useKit", kitNumber); }

void BattleUpkeep::useKitLocallySub(uint32_t kitNumber) {
    calculateKit(fight, kitNumber);
    // The kit number travels as equipmentID and names the slot in useKitSuccess: 2 becomes "kit2".
    battle.activateNextBattlePhase("action_useKitSuccess", {.equipmentID = kitNumber});
}

void BattleUpkeep::useKitSuccess(uint32_t kitNumber) {
    battle.phases->lastAction = "useKit";
    const uint32_t playerID = fight.currentPlayerID;
    const auto mech = fight.getMechBattleData(playerID);
    const std::string slot = "kit" + std::to_string(kitNumber);
    // The player's item ID and the kit itself are fetched while the slot is still filled. Once it
    // is set to 0 they could not be found through it, yet the removal below needs the ID.
    const uint32_t playerItemID = mech->mechStructure->getSlot(slot);
    const auto kit = fight.itemOf(*mech, slot);
    // Comes before setNewDataForAttacker, since it measures the gain against the mech's old
    // figures.
    showGain(*mech, *kit);
    effectsM->createFlyingKit(battle.holder_staticEffects, fight.currentSide() == 1 ? PLAYER_1_KIT : PLAYER_2_KIT,
                              externalAssetsM->getAssetAtOnce(itemTypeSourceDB(kit->type), kit->grp()));

    mech->mechStructure->setSlot(slot, 0);
    mech->mechStructure->updateEquipmentIndicators();
    battle.hits->setNewDataForAttacker();
    dataM->removePlayerItemData(playerID, playerItemID);
    // The deletion is sent only for the online player's own kit in a battle against the computer.
    // In other battles the item is removed just from the local data.
    if (playerID == KrDataManager::ONLINE_PLAYER_ID && dataM->playingVSComputer()) remoteM->inventory->lobby_deleteItem(playerItemID);
    soundM->createSound("kitUsed");
    battle.activateNextBattlePhase("turn_actionPerformed", {.delayNewAction = true});
}

/// The first thing that has grown, or cooled.
void BattleUpkeep::showGain(const MechFigures& mech, const KrItemData& kit) {
    const KrBattleTurnData& after = fight.turnData;
    const uint32_t side = fight.currentSide();
    struct Gain {
        int32_t amount;
        std::string_view colour, sign = "+";
    };
    // Order decides when a kit has several effects, as only one number is shown. Heat is
    // subtracted the other way round, so cooling counts as a gain: from 80 to 50 gives 30, shown
    // as "-30" in orange.
    const Gain gains[]{{after.get_HP(side) - mech.HP, "red"},
                       {after.get_energy(side) - mech.energy, "green"},
                       {mech.heat - after.get_heat(side), "orange", "-"},
                       {after.get_bullets(side) - mech.bullets, "yellow"},
                       {kit.resist1, "yellow"},
                       {kit.resist2, "orange"},
                       {kit.resist3, "blue"}};
    const auto* first = std::ranges::find_if(gains, [](const Gain& gain) { return gain.amount > 0; });
    // Rockets are what is left when no entry is above 0, so their difference is shown without
    // being tested.
    const Gain shown = first != std::end(gains) ? *first : Gain{after.get_rockets(side) - mech.rockets, "yellow"};
    battle.mechViews->showNumber(fight.currentPlayerID, std::string(shown.sign) + std::to_string(shown.amount), shown.colour);
}
