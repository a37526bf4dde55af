/*
 * Carries out the special attacks: teleport, charge, crash and harpoon. Teleport, charge and
 * harpoon go from a click to the server or the local queue, where a calculation fills in the
 * result before the phase that shows it; crash has no click here and goes straight from
 * calculation to display. The success methods update the attacker's data and uses, then start an
 * animation whose callbacks move the mechs and deal the damage. Final steps after a charge, crash
 * or harpoon come from fight.turnData. A surviving defender lets the action end here.
 */
#include "client/battle/actions/BattleSpecials.h"

#include "client/battle/BattleRequests.h"
#include "client/battle/BattleState.h"
#include "client/battle/BattleTypeResolver.h"
#include "client/battle/KrMechBattleData.h"
#include "client/battle/KrScreenBattle.h"
#include "client/battle/actions/BattleHits.h"
#include "client/battle/actions/BattleMovement.h"
#include "client/battle/actions/BattleShots.h"
#include "client/battle/field/BattleFloorBuffs.h"
#include "client/battle/field/BattleMechViews.h"
#include "client/battle/field/BattleScenery.h"
#include "client/battle/flow/BattlePhases.h"
#include "client/battle/flow/BattleQueue.h"
#include "client/battle/flow/BattleTurns.h"
#include "client/battle/rules/MovementRules.h"
#include "client/effects/KrEffecstManager.h"
#include "client/game/KrDataManager.h"
#include "client/items/KrItemData.h"
#include "client/link/KrRemoteManager.h"
#include "client/mech/view/KrMechView.h"
#include "client/screens/KrScreensManager.h"
#include "client/sound/KrSoundManager.h"

namespace {
// In floor steps; impact uses it to let the attacker bounce back after the hit.
constexpr int32_t CHARGE_SELF_PUSH = 1;
}

// Teleport.

void BattleSpecials::teleportLocationClicked(int32_t targetStep) {
    // The step leaves in converted form, and teleportSuccess converts it again before use.
    const int32_t step = dataM->battleState->getClientInvertedStep(targetStep);
    battle.turns->disableInterface("teleportLocationClicked");
    if (dataM->playingVSComputer()) battle.queue->skipNextSocketCallsHandlerEnbaleInterface = true;
    if (BattleTypeResolver::isBattleOnServer())
        remoteM->battle->battle_teleport(step);
    else
        teleportLocally(step);
}

void BattleSpecials::teleportLocally(int32_t targetStep) { battle.queue->addSinglePlayerAction("teleport", targetStep); }

void BattleSpecials::teleportLocallySub(int32_t targetStep) {
    // Must come before the phase, whose display relies on the calculated result, such as the new
    // uses.
    calculateTeleport(fight, targetStep);
    battle.activateNextBattlePhase("action_teleportSuccess", {.targetStep = targetStep});
}

void BattleSpecials::teleportSuccess(int32_t targetStep) {
    battle.queue->setSocketAllowedStatus(false);
    battle.phases->lastAction = "teleport";
    const int32_t step = dataM->battleState->getClientInvertedStep(targetStep);
    const auto mech = fight.getMechBattleData(fight.currentPlayerID);
    // Data and uses change at once, while the mech keeps its old step until the disappearing is
    // over. teleportDamageHandler deals the damage later still.
    battle.hits->setNewDataForAttacker();
    battle.hits->setNewUsesForAttacker(KrMechStructure::TELEPORT, 0);
    // Without a view there is no animation to call back, so the move follows directly.
    if (!mech->mechView) return teleportSuccessSub(step);
    const KrMechView& view = *mech->mechView;
    effectsM->createTeleportDisappear(*battle.holder_effects, "teleportDisappearAnim", {view.x(), view.y() + 30}, teleportSize(view),
                                      teleportScale(), onEnd([this, step] { teleportSuccessSub(step); }));
    soundM->createSound("teleportDisappear");
}
void BattleSpecials::teleportSuccessSub(int32_t step) {
    const auto mech = fight.getMechBattleData(fight.currentPlayerID);
    mech->currentStepVisual = mech->currentStepCode = step;
    // Comes before the effects below, which read the position from the view and would otherwise
    // appear at the old place.
    battle.mechViews->setMechXPosition(*mech);
    battle.floorBuffs->refreshFloorBuffEffects();
    if (mech->mechView) {
        const KrMechView& view = *mech->mechView;
        effectsM->createTeleportReappear(*battle.holder_effects, "teleportReappearAnim", {view.x(), view.y() + 30}, teleportSize(view),
                                         teleportScale());
        // The sparks belong to teleporters that can hurt; one with neither base damage nor addon
        // appears without them.
        const auto item = fight.itemOf(*mech, KrMechStructure::TELEPORT);
        if (item && (item->damageBase > 0 || item->damageAddon > 0))
            effectsM->createSparksMC(*battle.holder_effects,
                                     {.at = {view.x(), view.y()}, .direction = "horizontalWider", .colour = "blue"});
    }
    battle.scenery->refreshMechsView();
    // The damage waits for teleportDamageHandler, which also ends the action. Without this flag a
    // teleport would never finish its turn.
    _teleportDamageHandler = true;
    battle.movement->refreshView();
    battle.movement->teleportCanceled();
    soundM->createSound("teleportAppear");
}
/// In the tick after the landing.
void BattleSpecials::teleportDamageHandler() {
    // Reading clears the flag, so each landing is handled once and the other ticks return here.
    if (!std::exchange(_teleportDamageHandler, false)) return;
    const auto attacker = fight.getMechBattleData(fight.currentPlayerID), defender = fight.getMechBattleData(fight.opponentPlayerID);
    const auto item = fight.itemOf(*attacker, KrMechStructure::TELEPORT);
    // The range includes its limit: with a rangeAddon of 1, a mech landing at 4 hits a defender at
    // 3, 4 or 5. Without a teleporter item there is no hit.
    const bool isHit = item && std::abs(attacker->currentStepVisual - defender->currentStepVisual) <= item->rangeAddon;
    if (isHit) {
        battle.shots->lastWeaponEquipmentType = KrMechStructure::TELEPORT;
        battle.hits->takeDamage({.pushRefreshesView = false});
        const double x = KrScreenBattle::stepCentre(attacker->currentStepVisual);
        for (const bool isLeft : {false, true}) effectsM->createStompFire(*battle.holder_effects, "teleportFire1", {x, 0}, isLeft);
        battle.mechViews->activateGetHit(fight.opponentPlayerID, "xAxisFront", false, false);
        screensM->tell(SCR_BATTLE_INTERFACE_TOP, "refreshOpponentBars", true);
    }
    // A miss ends the action whatever the defender's HP; after a hit it ends here just when the
    // defender has HP left.
    if (!isHit || defender->HP > 0) battle.activateNextBattlePhase("turn_actionPerformed", {.delayNewAction = true});
}

// The effect grows with the mech up to a limit: a width of 200 gives 360, a width of 250 would
// give 450 and is held at 400.
double BattleSpecials::teleportSize(const KrMechView& view) const { return std::min(400.0, 1.8 * view.mechSizer->width()); }
double BattleSpecials::teleportScale() const { return dataM->newVisualEffects() ? 3 : 1; }

// Charge and crash.

void BattleSpecials::chargeClicked() {
    battle.turns->disableInterface("charge");
    if (BattleTypeResolver::isBattleOnServer())
        remoteM->battle->battle_charge();
    else
        chargeLocally();
}

void BattleSpecials::chargeLocally() { battle.queue->addSinglePlayerAction("charge"); }

void BattleSpecials::chargeLocallySub() {
    calculateCharge(fight);
    battle.activateNextBattlePhase("action_chargeSuccess");
}

void BattleSpecials::chargeSuccess() {
    battle.queue->setSocketAllowedStatus(false);
    battle.phases->lastAction = "charge";
    runInto(KrMechStructure::CHARGE);
    // With both views the mech is still running at this point, and the damage follows on arrival.
    // Without them runInto has already called impact.
    battle.hits->setNewUsesForAttacker(KrMechStructure::CHARGE, 0);
    soundM->createSound("charge");
}

/// Up to the defender's step, where a push may still be taking it.
void BattleSpecials::runInto(std::string_view kind) {
    const auto attacker = fight.getMechBattleData(fight.currentPlayerID), defender = fight.getMechBattleData(fight.opponentPlayerID);
    battle.hits->setNewDataForAttacker();
    // The callback keeps a string_view, so kind must refer to text that outlives the animation, as
    // the constant and the literal passed here do. Don't pass a temporary string.
    auto arrived = onEnd([this, kind] { impact(kind); });
    // If either view is missing there is no run to show, and the hit follows at once.
    if (!attacker->mechView || !defender->mechView) return arrived();
    // Aims at the centre of the step, not at the defender's view, which may still be sliding
    // there.
    const double target = KrScreenBattle::stepCentre(defender->currentStepVisual);
    kind == KrMechStructure::CHARGE ? attacker->charge(target, std::move(arrived)) : attacker->crash(target, std::move(arrived));
}

void BattleSpecials::impact(std::string_view kind) {
    const auto attacker = fight.getMechBattleData(fight.currentPlayerID), defender = fight.getMechBattleData(fight.opponentPlayerID);
    if (attacker->mechView) {
        const Point torso = battle.mechViews->torsoPosition(*attacker->mechView);
        effectsM->createSparksMC(*battle.holder_effects, {.type = "debrie", .at = torso, .countPerWave = 14, .waves = 1});
        effectsM->createExplosion(torso, *battle.holder_effects);
        effectsM->createSparksMC(*battle.holder_effects, {.at = torso, .colour = "orange"});
    }
    // Must be set before takeDamage, since the shots object still holds the name of an earlier
    // weapon.
    battle.shots->lastWeaponEquipmentType = kind;
    battle.hits->takeDamage({.pushRefreshesView = false});
    battle.mechViews->activateGetHit(fight.opponentPlayerID, "xAxisFront", false, false);
    // These steps are the result of the calculation and are used as they are, without
    // getClientInvertedStep.
    const int32_t step = fight.turnData.get_step(fight.currentSide()), other = fight.turnData.get_step(fight.opponentSide());
    attacker->currentStepVisual = attacker->currentStepCode = step;
    battle.floorBuffs->refreshFloorBuffEffects();
    // The attacker already has its final step, so the rebound starts one step nearer to the
    // defender and leads back. With step 4 and the defender at 6 it starts at 5 and is pushed 1 to
    // the left, to 4. Because pushedStep is given, pushMech leaves the shown step alone.
    battle.movement->pushMech({.pusherID = fight.opponentPlayerID,
                               .pushedID = fight.currentPlayerID,
                               .steps = CHARGE_SELF_PUSH,
                               .pushedStep = step + (step > other ? -1 : 1),
                               .pusherStep = other});
    screensM->tell(SCR_BATTLE_INTERFACE_TOP, "refreshOpponentBars", true);
    // The rebound may still be running, so the end of the action is left to endWithPush instead of
    // starting the next phase directly.
    if (defender->HP > 0) battle.movement->endWithPush();
}

void BattleSpecials::crashLocally() { battle.queue->addSinglePlayerAction("crash"); }

void BattleSpecials::crashLocallySub() {
    calculateCrash(fight);
    // Called directly, without a phase in between as for the charge.
    crashSuccess();
}

void BattleSpecials::crashSuccess() {
    battle.queue->setSocketAllowedStatus(false);
    battle.phases->lastAction = "crash";
    runInto("crash");
    // A crash counts against the leg, which has no separate slot for it.
    battle.hits->setNewUsesForAttacker(KrMechStructure::LEG, 0);
}

// Harpoon.

void BattleSpecials::harpoonClicked() {
    battle.turns->disableInterface("harpoon");
    if (BattleTypeResolver::isBattleOnServer())
        remoteM->battle->battle_harpoon();
    else
        harpoonLocally();
}

void BattleSpecials::harpoonLocally() { battle.queue->addSinglePlayerAction("harpoon"); }

void BattleSpecials::harpoonLocallySub() {
    calculateHarpoon(fight);
    battle.activateNextBattlePhase("action_harpoonSuccess");
}

void BattleSpecials::harpoonSuccess() {
    battle.queue->setSocketAllowedStatus(false);
    battle.phases->lastAction = "harpoon";
    const auto attacker = fight.getMechBattleData(fight.currentPlayerID), defender = fight.getMechBattleData(fight.opponentPlayerID);
    const int32_t distance = std::abs(attacker->currentStepVisual - defender->currentStepVisual);
    // The calculation has already set the defender's final step, so a difference from the shown
    // one means that the harpoon moves it. The shown step must stay unchanged until
    // harpoonAnimationEnded.
    const bool isPulled = fight.turnData.get_step(fight.opponentSide()) != defender->currentStepVisual;
    // Named after the side on which the attacker stands, not the way the harpoon flies: an
    // attacker at 6 with the defender at 2 gives right.
    const std::string_view direction = attacker->currentStepVisual > defender->currentStepVisual ? "right" : "left";
    battle.hits->setNewDataForAttacker();
    battle.hits->setNewUsesForAttacker(KrMechStructure::HARPOON, 0);
    auto reached = onEnd([this] { harpoonReachedTarget(); }), ended = onEnd([this] { harpoonAnimationEnded(); });
    // The harpoon stops 0.7 of a step short of the defender's centre, and the pull leaves one step
    // between the centres. At a distance of 4 it flies 3.3 steps and pulls 3, or 0 if the defender
    // stays.
    if (attacker->mechView && defender->mechView)
        return attacker->launchHarpoon("regular", (distance - 0.7) * KrScreenBattle::FLOOR_STEP_SIZE,
                                       isPulled ? (distance - 1) * KrScreenBattle::FLOOR_STEP_SIZE : 0, direction, defender,
                                       std::move(reached), std::move(ended));
    // Without both views the callbacks run here in the same order as in the animation: damage
    // first, then the new step and the end of the action.
    reached();
    ended();
}

void BattleSpecials::harpoonReachedTarget() {
    battle.shots->lastWeaponEquipmentType = KrMechStructure::HARPOON;
    // The pull is no ordinary push: its distance is already in turnData and is applied when the
    // animation ends.
    battle.hits->takeDamage({.usePushDistance = false});
    battle.mechViews->activateGetHit(fight.opponentPlayerID, "xAxisFront", false, false);
}

void BattleSpecials::harpoonAnimationEnded() {
    const auto defender = fight.getMechBattleData(fight.opponentPlayerID);
    // Sets both steps to the calculated result, so the defender stands right whether it was
    // pulled, stayed, or had no animation.
    defender->currentStepVisual = defender->currentStepCode = fight.turnData.get_step(fight.opponentSide());
    battle.floorBuffs->refreshFloorBuffEffects();
    battle.mechViews->setMechXPosition(*defender);
    battle.movement->refreshView();
    // No push is started by this method, so the action ends directly instead of through
    // endWithPush.
    if (defender->HP > 0) battle.activateNextBattlePhase("turn_actionPerformed", {.delayNewAction = true});
}
