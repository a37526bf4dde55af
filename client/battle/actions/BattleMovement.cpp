/*
 * Moves mechs along the battle floor, by their own steps and by pushes, and shows stomps. A click
 * becomes a target step, goes to the server or into the local queue, and is carried out by
 * moveMechToStepSuccess, which changes the battle data at once and lets the view catch up. The
 * shared _motion holds that one animation: walk or jump fills it, the tick handlers advance it,
 * and walkJumpAnimDone closes the action. pushMech also serves the recoil of shots and charges;
 * endWithPush can leave the end of the action to the push animation.
 */
#include "client/battle/actions/BattleMovement.h"

#include "client/battle/BattleRequests.h"
#include "client/battle/BattleState.h"
#include "client/battle/BattleTypeResolver.h"
#include "client/battle/KrBattleManager.h"
#include "client/battle/KrMechBattleData.h"
#include "client/battle/KrScreenBattle.h"
#include "client/battle/WeaponAnimations.h"
#include "client/battle/actions/BattleHits.h"
#include "client/battle/actions/BattleShots.h"
#include "client/battle/field/BattleCamera.h"
#include "client/battle/field/BattleFloorBuffs.h"
#include "client/battle/field/BattleMechViews.h"
#include "client/battle/field/BattleScenery.h"
#include "client/battle/flow/BattleFinishMoves.h"
#include "client/battle/flow/BattlePhases.h"
#include "client/battle/flow/BattleQueue.h"
#include "client/battle/flow/BattleSetup.h"
#include "client/battle/flow/BattleTurns.h"
#include "client/battle/rules/MovementRules.h"
#include "client/effects/KrEffecstManager.h"
#include "client/game/GameOptions.h"
#include "client/game/KrDataManager.h"
#include "client/items/KrItemData.h"
#include "client/link/KrRemoteManager.h"
#include "client/mech/PlayerMechs.h"
#include "client/mech/view/KrMechView.h"
#include "client/mech/view/MechHits.h"
#include "client/mech/view/MechJumps.h"
#include "client/mech/view/MechMelee.h"
#include "client/mech/view/MechWalk.h"
#include "client/screens/KrScreensManager.h"
#include "client/sound/KrSoundManager.h"

namespace {
// Change of vertical speed from one tick of a jump to the next, at speed 1.
constexpr double JUMP_Y_CHANGE_PER_FRAME = 2.4; // pixels
constexpr int32_t TICKS_AFTER_LANDING = 10;
}

void BattleMovement::reset() {
    _motion = {};
    pushAnimEndedActionPerformed = false;
}

// The reach comes from the attacker's own figures: at step 5 with stepsPerWalk 2, left aims at 3
// and right at 7. getAvailableStep then turns that wish into a step the mech may take, so the
// target itself needs no bounds check here.
void BattleMovement::walkJumpClickedSub(std::string_view motionType, std::string_view direction) {
    battle.turns->disableInterface("walkJumpClickedSub");
    const MechFigures& mech = fight.attacker();
    const int32_t reach = motionType == KrBattleManager::MOTION_TYPE_JUMP ? mech.stepsPerJump : mech.stepsPerWalk;
    const int32_t target = mech.currentStepCode + (direction == KrBattleManager::MOTION_DIRECTION_LEFT ? -reach : reach);
    // What is sent is the converted step; moveMechToStepSuccess converts once more before it
    // touches the client's data. Leaving out either conversion would mix the two numberings.
    const int32_t step =
        dataM->battleState->getClientInvertedStep(getAvailableStep(fight, fight.currentPlayerID, mech.currentStepCode, target, motionType));
    if (BattleTypeResolver::isBattleOnServer())
        remoteM->battle->battle_moveMechToStep(motionType, step);
    else
        moveMechToStepLocally(motionType, step);
}

void BattleMovement::moveMechToStep(std::string_view motionType, int32_t targetStep) {
    // The target was chosen already, so it is converted but not passed through getAvailableStep as
    // in walkJumpClickedSub.
    const int32_t step = dataM->battleState->getClientInvertedStep(targetStep);
    if (BattleTypeResolver::isBattleOnServer())
        remoteM->battle->battle_moveMechToStep(motionType, step);
    else
        moveMechToStepLocally(motionType, step);
    battle.turns->disableInterface("teleportLocationClicked");
}

void BattleMovement::moveMechToStepLocally(std::string_view motionType, int32_t targetStep) {
    battle.queue->addSinglePlayerAction("moveMechToStep", targetStep, motionType);
}

void BattleMovement::moveMechToStepLocallySub(std::string_view motionType, int32_t targetStep) {
    // Locally there is no server to work out the move, so it is calculated before the phase that
    // shows it starts. Both get the same unconverted step.
    calculateMove(fight, motionType, targetStep);
    battle.activateNextBattlePhase("action_moveMechToStepSuccess", {.motionType = std::string(motionType), .targetStep = targetStep});
}

void BattleMovement::moveMechToStepSuccess(std::string_view motionType, int32_t targetStep) {
    battle.queue->setSocketAllowedStatus(false);
    battle.phases->lastAction = "moveMechToStep";
    const auto mech = fight.getMechBattleData(fight.currentPlayerID);
    const int32_t target = dataM->battleState->getClientInvertedStep(targetStep);
    mech->endCurrentPush();
    // Signed, and taken before the next line overwrites the shown step: from 4 to 7 gives 3, from
    // 7 to 4 gives -3.
    const int32_t steps = target - mech->currentStepVisual;
    mech->currentStepVisual = mech->currentStepCode = target;
    battle.floorBuffs->refreshFloorBuffEffects();
    // With nothing to animate the action still has to end, so the closing step runs directly. A
    // walk of 0 steps would also have a ticksMax of 0 and divide by it.
    if (!mech->mechView || steps == 0) return walkJumpAnimDone();
    // Clears the ticks and flags of the last move. The speed must be set before walk or jump,
    // which both divide by it.
    _motion = {};
    _motion.speed = dataM->gameOptions->generalSpeedRatio();
    if (motionType == KrBattleManager::MOTION_TYPE_JUMP)
        jump(*mech->mechView, steps);
    else
        walk(*mech->mechView, steps);
}

// On foot, or on wheels, which are twice as fast.

void BattleMovement::walk(KrMechView& view, int32_t steps) {
    // Two strides per floor step, so 3 steps take 6 strides. The sign of steps matters just for
    // xPerTick and for the choice between forward and backward.
    const int32_t distance = std::abs(steps), strides = 2 * distance;
    const auto leg = fight.itemOf(fight.attacker(), KrMechStructure::LEG);
    _motion.isOnWheels = leg && PlayerMechs::isWheels(*leg);
    _motion.ticksMax = BattleMechViews::MECH_WALKING_FRAMES * strides / _motion.speed;
    // Halved before xPerTick is worked out, so wheels cover the same distance in half the time.
    // Rounding up keeps whole ticks: 45 becomes 23.
    if (_motion.isOnWheels) _motion.ticksMax = std::ceil(_motion.ticksMax / 2);
    _motion.xPerTick = steps * KrScreenBattle::FLOOR_STEP_SIZE / _motion.ticksMax;
    _motion.isWalking = true;
    // A negative scaleX goes with facing towards lower steps. With scaleX -1, steps of -2 walk
    // forward and steps of 2 walk backwards.
    const bool isForward = (view.scaleX() < 0) == (steps < 0);
    if (_motion.isOnWheels)
        view.walk->activateWheelsAnimation();
    else if (isForward)
        view.walk->walkForward(strides, true);
    else
        view.walk->walkBackwards(strides, true);
}

void BattleMovement::mechWalkingHandler() {
    if (!_motion.isWalking) return;
    KrMechView& view = *fight.getMechBattleData(fight.currentPlayerID)->mechView;
    const bool isLimping = view.walk->mechIsLimping();
    // A limping mech counts half a tick and moves half as far, so it covers the same ground in
    // twice as many calls. The limp is asked for anew in each call and may change on the way.
    _motion.ticks += isLimping ? 0.5 : 1;
    if (_motion.ticks <= _motion.ticksMax) return view.setX(view.x() + _motion.xPerTick * (isLimping ? 0.5 : 1));
    // Reached in the first call past ticksMax: with 40 ticks and no limp, 40 calls move the mech
    // and the 41st ends the walk. arrive then places it from its battle data, which removes what
    // rounding has left over.
    _motion.isWalking = false;
    if (_motion.isOnWheels) view.walk->deactivateWheelsAnimation();
    arrive();
    walkJumpAnimDone();
}

// Through the air.

void BattleMovement::jump(KrMechView& view, int32_t steps) {
    // The duration doesn't depend on the distance, so a longer jump is a faster one.
    _motion.ticksMax = BattleMechViews::MECH_JUMPING_FRAMES / _motion.speed;
    _motion.xPerTick = steps * KrScreenBattle::FLOOR_STEP_SIZE / _motion.ticksMax;
    // The ticks don't count during the crouch: mechJumpingHandler does nothing until its end sets
    // isJumping, and isJumping() answers false until then.
    view.jumps->activateCrouchBeforeJump(onEnd([this] { _motion.isJumping = true; }));
}

void BattleMovement::mechJumpingHandler() {
    if (!_motion.isJumping) return;
    KrMechView& view = *fight.getMechBattleData(fight.currentPlayerID)->mechView;
    const double tick = ++_motion.ticks, half = _motion.ticksMax / 2;
    if (tick <= _motion.ticksMax) {
        // Speed shortens the jump, so the change grows with its square to keep the height about
        // the same. With 20 ticks at speed 1 the rise is 55 * 2.4 = 132 pixels; with 10 ticks at
        // speed 2 it is 15 * 9.6 = 144.
        const double change = JUMP_Y_CHANGE_PER_FRAME * _motion.speed * _motion.speed;
        // Negative is up. With a ticksMax of 20 the factor runs from -10 at tick 1 to -1 at tick
        // 10, then from 1 at tick 11 to 10 at tick 20, so rise and fall cancel out.
        const double fall = (tick <= half ? -(half - tick + 1) : half - (_motion.ticksMax - tick)) * change;
        view.moveBy(_motion.xPerTick, fall);
        view.legsShadowHolder->moveBy(0, -fall); // it stays on the floor
    } else if (tick == _motion.ticksMax + 1) {
        view.hits->activateBumpAnimation(true);
        view.resetYPos();
        view.legsShadowHolder->setY(0);
        arrive();
        effectsM->createSparksMC(*battle.holder_effects, {.at = {view.x(), view.y() - 10}, .colour = "brown"});
        soundM->createSound("footStep");
    } else if (tick >= _motion.ticksMax + TICKS_AFTER_LANDING) {
        // The mech stands for a moment before the action ends: with a ticksMax of 20 this is tick
        // 30, and isJumping() stays true until then.
        _motion.isJumping = false;
        walkJumpAnimDone();
    }
}

void BattleMovement::arrive() {
    battle.mechViews->setMechXPosition(*fight.getMechBattleData(fight.currentPlayerID));
    refreshView();
}

// Called at once and again when a movement ends, since the step markers of both sides depend on
// where the mechs are now.
void BattleMovement::refreshView(int32_t ticks) {
    battle.camera->follow(ticks);
    for (const uint32_t side : {1, 2}) battle.scenery->refreshMechCodeStepMarker(side);
}

void BattleMovement::walkJumpAnimDone() {
    // The order decides who ends the action. A waiting finish move takes over before the
    // attacker's data is touched; a delayed entry of the second player comes after the refresh and
    // replaces the usual end of the action.
    if (battle.finishMoves->waitingForFinishMove) return battle.finishMoves->activateFinishMove(0);
    battle.hits->setNewDataForAttacker();
    battle.scenery->refreshMechsView();
    if (battle.setup->activatePlayer2DelayedEntry) return battle.setup->createPlayer2Entry();
    battle.activateNextBattlePhase("turn_actionPerformed", {.delayNewAction = true});
}

// Stomping.

void BattleMovement::stompClicked() {
    // As a finish move the stomp is pure animation and sends no request. Otherwise it is a shot of
    // the leg and takes the same way as other weapons.
    if (battle.finishMoves->waitingForFinishMove)
        fight.getMechBattleData(fight.currentPlayerID)->mechView->melee->activateStomp(onEnd([this] {
            battle.finishMoves->stompFinishAnimDone();
        }));
    else
        battle.shots->fireWeapon(KrMechStructure::LEG, 0);
}

/// The foot has hit the floor.
void BattleMovement::stompRegularAnimDone() {
    const auto attacker = fight.getMechBattleData(fight.currentPlayerID), defender = fight.getMechBattleData(fight.opponentPlayerID);
    const auto leg = fight.itemOf(*attacker, KrMechStructure::LEG);
    const auto* animation = animationDB(leg->animation);
    // An empty name stands for no fire effect, whether the animation is unknown or has none.
    const std::string fire(animation ? animation->fireEffect.value_or("") : "");
    if (attacker->mechView && !fire.empty()) {
        const double x = attacker->mechView->x();
        // The last character of the effect's name picks the matching hit, so a name ending in 1
        // gives stompLegHit1. The check for an empty name above is what makes back() valid.
        effectsM->createGeneralEffect(*battle.holder_effects, std::string("stompLegHit") + fire.back(), {x, 0}, {});
        for (const bool isLeft : {false, true}) effectsM->createStompFire(*battle.holder_effects, fire, {x, 0}, isLeft);
    }
    if (animation && !animation->sound.empty()) soundM->createSound(animation->sound); // as the foot comes down
    // Replaces the type that fireSuccess stored, so it has to stand before takeDamage.
    battle.shots->lastWeaponEquipmentType = "stomp";
    battle.hits->takeDamage({});
    battle.mechViews->activateGetHit(fight.opponentPlayerID, "xAxisFront", false, false);
    if (defender->HP > 0) endWithPush();
}

// Pushing.

/// The action ends with the defender's push, or at once if there is none.
void BattleMovement::endWithPush() {
    // The attacker's own push counts as well, as in the rebound after a charge. While either runs,
    // the flag hands the end of the action to pushAnimEnded.
    const bool isPushed = fight.getMechBattleData(fight.opponentPlayerID)->mechBeingPushed() ||
                          fight.getMechBattleData(fight.currentPlayerID)->mechBeingPushed();
    if (isPushed)
        pushAnimEndedActionPerformed = true;
    else
        battle.activateNextBattlePhase("turn_actionPerformed", {.delayNewAction = true});
}

int32_t BattleMovement::pushMech(const Push& push) {
    // Positive steps push away from the pusher, negative ones pull towards it. The answer is 0
    // when the mech can't be pushed or has no room.
    if (!canPushPlayerID(fight, push.pushedID)) return 0;
    const auto pushed = fight.getMechBattleData(push.pushedID), pusher = fight.getMechBattleData(push.pusherID);
    const int32_t from = push.pushedStep.value_or(pushed->currentStepVisual), other = push.pusherStep.value_or(pusher->currentStepVisual);
    // Away from the pusher: from 3 with the pusher at 5 gives -1. On a shared step the push goes
    // to the left, except at step 0, where it goes to the right.
    int32_t direction = from < other || (from == other && other != 0) ? -1 : 1;
    int32_t distance = 0;
    if (push.steps > 0) {
        const int32_t reached =
            getAvailableStep(fight, push.pushedID, from, from + direction * push.steps, KrBattleManager::MOTION_TYPE_WALK);
        // A negative answer means that no step is available. Otherwise a blocked push is just
        // shorter: from 3, aiming at 1 but reaching 2, the distance is 1.
        distance = reached < 0 ? 0 : std::abs(reached - from);
    } else {
        direction = -direction;
        // A pull stops on the step next to the pusher. From 2 towards 6 there are 3 steps between,
        // so a pull of 5 moves 3 and a pull of 2 moves 2. On a shared step the -1 is clamped to 0.
        distance = std::clamp(std::abs(other - from) - 1, 0, -push.steps);
    }
    if (distance == 0) return 0;
    const bool isPulled = push.steps < 0;
    if (push.animate && pushed->mechView) {
        // The refresh setting is copied into the callback because push may be gone when the
        // animation ends. Without animation pushAnimEnded isn't called from here.
        pushed->pushMe(distance * KrScreenBattle::FLOOR_STEP_SIZE, isPulled,
                       onEnd([this, refresh = push.refreshView] { pushAnimEnded(refresh); }));
        pushed->mechView->hits->activateGetPushedAnimation(isPulled);
    }
    // A caller that names pushedStep sets the shown step itself, as impact does; adding the
    // distance here would move the mech twice. The step in currentStepCode stays as it is in both
    // cases.
    if (!push.pushedStep) pushed->currentStepVisual += distance * direction;
    if (push.refreshView) refreshView(BattleCamera::BATTLE_VIEW_LOW_QUALITY_FRAMES_PUSH);
    return distance * direction;
}

void BattleMovement::pushAnimEnded(bool isToRefresh) {
    if (isToRefresh) refreshView();
    // The flag is cleared as it is read, so if both mechs are pushed, the second animation to end
    // can't end the action again.
    if (std::exchange(pushAnimEndedActionPerformed, false))
        battle.activateNextBattlePhase("turn_actionPerformed", {.delayNewAction = true});
}

// The view.

void BattleMovement::activateManualZoomOut() {
    // If the view is out already, manualZoomOut keeps its value, so teleportCanceled doesn't undo
    // a zoom that wasn't made here.
    if (battle.camera->isZoomedOut()) return;
    battle.camera->zoomClicked();
    battle.camera->manualZoomOut = true;
}

/// Not while the player already chooses the next step: that one's end brings the view back.
void BattleMovement::teleportCanceled() {
    const bool isChoosing = screensM->ask<bool>(SCR_BATTLE_INTERFACE_BOTTOM, "isMoveMechToStepActive");
    if (battle.camera->manualZoomOut && !isChoosing) battle.camera->zoomClicked();
}
