/*
 * Plays the show that follows the last blow of a battle and then destroys the defeated mech.
 * awaitFinishMove raises waitingForFinishMove, showFinishMovesInterface offers the choice, and
 * activateFinishMove starts the chosen move. The moves chain their animations through callbacks
 * and end in defeat, which lowers the flag again, so that the mech is destroyed once. The stomp
 * and the drone come back through stompFinishAnimDone and finish8AnimationEnded, and a flame
 * thrower that stands too far away walks first and is resumed with kind 0.
 */
#include "client/battle/flow/BattleFinishMoves.h"

#include "client/battle/BattleState.h"
#include "client/battle/KrBattleManager.h"
#include "client/battle/KrMechBattleData.h"
#include "client/battle/KrScreenBattle.h"
#include "client/battle/PlayerBattles.h"
#include "client/battle/WeaponAnimations.h"
#include "client/battle/actions/BattleHits.h"
#include "client/battle/actions/BattleMovement.h"
#include "client/battle/field/BattleCamera.h"
#include "client/battle/field/BattleMechViews.h"
#include "client/battle/field/BattleScenery.h"
#include "client/battle/field/KrMechDrone.h"
#include "client/battle/flow/BattleLeaving.h"
#include "client/battle/flow/BattleTurns.h"
#include "client/battle/rules/MovementRules.h"
#include "client/battle/rules/WeaponChoice.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/clans/raid/KrRaidData.h"
#include "client/effects/KrEffecstManager.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/KrItem.h"
#include "client/items/KrItemData.h"
#include "client/mech/view/KrMechView.h"
#include "client/mech/view/MechFinishes.h"
#include "client/mech/view/MechMelee.h"
#include "client/mech/view/MechShutdown.h"
#include "client/screens/KrScreensManager.h"
#include "client/sound/KrSoundManager.h"
#include "client/tutorial/KrTutorialManager.h"
#include "runtime/base/Chance.h"

namespace {
using Campaign = KrSinglePlayerManager;
using Slots = KrMechStructure;
constexpr double STEP = KrScreenBattle::FLOOR_STEP_SIZE;
constexpr uint32_t WHITE = 0xFFFFFF;
// A share of heatMax: the harpoon sets the heat to one and a half times what the mech can bear.
constexpr double FINISH_OVERHEAT = 1.5;
constexpr double FIRE_SPEED = 56; // pixels a tick, of the fire that a stomp sends out
}

// The kind has to go as well: isFinishMoveActive counts a stored kind as active, even when
// allowFinishMoves is false.
void BattleFinishMoves::reset() {
    allowFinishMoves = waitingForFinishMove = false;
    _finishMoveID = 0;
}

// Both sides are looked up anew at each call, also inside the callbacks, so the turn must not pass
// to the other player while a move plays.
Ref<KrMechBattleData> BattleFinishMoves::attacker() const { return fight.getMechBattleData(fight.currentPlayerID); }
Ref<KrMechBattleData> BattleFinishMoves::defender() const { return fight.getMechBattleData(fight.opponentPlayerID); }

// When there is one.

void BattleFinishMoves::setAllowFinishMoves() {
    const uint32_t gameType = dataM->gameType;
    const bool isAgainstPlayer = gameType == KrDataManager::GAME_TYPE_PVP;
    if (!isAgainstPlayer && gameType != KrDataManager::GAME_TYPE_PVE && gameType != KrDataManager::GAME_TYPE_TUTORIAL_PVE) return;
    // In the tutorial or against a special boss the flag stays as it was, but the modules are
    // still displayed below. Online, the count of battles decides: 8 % 4 is 0 and allows a move, 9
    // % 4 is 1 and doesn't.
    if (!tutorialM->isTutorialActive() && !isOpponentSpecialBoss(fight))
        allowFinishMoves = dataM->playingVSComputer() ? isAllowedAgainstComputer()
                                                      : dataM->myProfile()->battles->onlineBattles % FINISH_MOVES_FREQUENCY == 0;
    screensM->tell(SCR_BATTLE_INTERFACE_TOP, "displayOpponentModules");
}

/// One ordinary battle in ten; and a boss who falls for the first time.
bool BattleFinishMoves::isAllowedAgainstComputer() const {
    constexpr int ONE_IN = 10;
    const BattleState& state = *dataM->battleState;
    if (state.battleType == Campaign::BATTLE_TYPE_REGULAR) return state.battleSubType == Campaign::ENEMY_TYPE_MECH && chance(ONE_IN) == 0;
    if (state.battleType != Campaign::BATTLE_TYPE_MISSION || state.battleSubType != Campaign::ENEMY_TYPE_BOSS) return false;
    const PlayerCampaign& campaign = *dataM->myProfile()->campaign;
    // A story ID below zero is raised to 0 before the cast, as -1 would become 4294967295. A boss
    // whose slot is already completed in the current mode gets no finish move.
    const bool isDone = dataM->singlePlayerM->didCompleteSlot(uint32_t(std::max(0, campaign.currentStoryID)), campaign.currentMissionSlot(),
                                                              campaign.currentMissionMode());
    return !dataM->raidData->isRaidInProgress() && !isDone;
}

void BattleFinishMoves::awaitFinishMove() {
    screensM->tell(SCR_BATTLE_INTERFACE_BOTTOM, "endAutopilot");
    screensM->tell(SCR_BATTLE_INTERFACE_TOP, "disableTimer");
    if (const auto mech = defender(); mech->mechView) mech->mechView->shutdown->activateDefeated();
    // A drone may have struck while its mech was off.
    if (const auto mech = attacker(); mech->mechView && mech->mechView->shutDownActive) mech->mechView->shutdown->deactivateShutdown();
    // While this is false, showFinishMovesInterface, activateFinishMove and defeat return without
    // doing anything. BattleLeaving reads it too, to leave the buttons alone while the player
    // still has to choose.
    waitingForFinishMove = true;
    battle.leaving->preventQuitting();
    battle.turns->disableInterface("takeDamage - starting finish move");
    battle.turns->hideInterface();
    screensM->tell(SCR_BATTLE_INTERFACE_TOP, "playFinishMoveTitle");
}

/// Also when the player's time was up: a drone may have struck the last blow, and what is left takes nobody's time.
void BattleFinishMoves::showFinishMovesInterface() {
    if (!waitingForFinishMove) return;
    // The bar changes to the finish buttons before it is enabled and shown, so the ordinary
    // actions don't come back into reach.
    screensM->tell(SCR_BATTLE_INTERFACE_BOTTOM, "showSpecificInterfaceType", "finish");
    for (const std::string_view operation : {"enableInterface", "showInterface"}) screensM->tell(SCR_BATTLE_INTERFACE_BOTTOM, operation);
}

// The moves.

void BattleFinishMoves::activateFinishMove(uint32_t kind) {
    using Move = void (BattleFinishMoves::*)();
    // The entry is the kind less one: kind 7 takes entry 6, the sword. The entry of kind 6 is null
    // because the stomp is started by the movement code and must be caught before the lookup.
    constexpr Move MOVES[]{&BattleFinishMoves::megaJump,       &BattleFinishMoves::megaTeleport,  &BattleFinishMoves::harpoonOverheat,
                           &BattleFinishMoves::chargeOverheat, &BattleFinishMoves::flameOverheat, nullptr,
                           &BattleFinishMoves::sword,          &BattleFinishMoves::drone};
    constexpr uint32_t MEGA_STOMP = 6;
    if (!waitingForFinishMove || kind > std::size(MOVES)) return;
    // Kind 0 keeps the stored one, which lets flameOverheat go on after its walk. A kind from 1 to
    // 8 must therefore have been chosen before 0 is passed.
    if (kind > 0) _finishMoveID = kind;
    battle.turns->disableInterface("activateFinishMove");
    battle.turns->hideInterface();
    // Without both views nothing can be animated, and no callback would ever end the battle. The
    // moves below rely on this check and use the views without testing them again.
    if (!attacker()->mechView || !defender()->mechView) return defeat();
    if (_finishMoveID == MEGA_STOMP)
        battle.movement->stompClicked();
    else
        (this->*MOVES[_finishMoveID - 1])();
}

void BattleFinishMoves::megaJump() {
    // Runs when the jump has ended, so x is where the mech has landed and not where it took off.
    const auto landed = [this] {
        const double x = attacker()->mechView->x();
        effectsM->createGeneralEffect(*battle.holder_effects, "stompLegHit1", {x, 0}, {});
        for (const bool isLeft : {false, true}) effectsM->createStompFire(*battle.holder_effects, "stompFire1", {x, 0}, isLeft);
        soundM->createSound("footStep");
        followLanding();
        defeat();
    };
    attacker()->mechView->finishes->activateFinish1(defender()->mechView->x(), onEnd(landed));
}

void BattleFinishMoves::megaTeleport() {
    constexpr double LOWER = 30, MOST_SIZE = 400, TO_MECH = 1.8;
    const KrMechView& view = *attacker()->mechView;
    // The effect grows with the mech up to a limit: a width of 200 gives 360, while 250 would give
    // 450 and is held at 400.
    const double size = std::min(MOST_SIZE, view.mechSizer->width() * TO_MECH), light = dataM->newVisualEffects() ? 3 : 1;
    soundM->createSound("teleportDisappear");
    effectsM->createTeleportDisappear(
        *battle.holder_effects, "teleportDisappearAnim", {view.x(), view.y() + LOWER}, size, light, onEnd([this, size, light] {
            KrMechView& view = *attacker()->mechView;
            // The mech changes its place between the two effects, when the first has ended and
            // before the second starts, so the jump across the field isn't seen.
            view.setX(defender()->mechView->x());
            effectsM->createTeleportReappear(*battle.holder_effects, "teleportReappearAnim", {view.x(), view.y() + LOWER}, size, light);
            for (const bool isLeft : {false, true})
                effectsM->createStompFire(*battle.holder_effects, "teleportFire1", {view.x(), 0}, isLeft);
            followLanding();
            defeat();
        }));
}

void BattleFinishMoves::harpoonOverheat() {
    constexpr int32_t TICKS = 50;
    const int32_t from = attacker()->currentStepVisual, to = defender()->currentStepVisual, distance = std::abs(from - to);
    // Both lengths are pixels counted from the steps between the mechs, and lie one step apart: at
    // a distance of 3 they are 2.3 and 1.3 steps.
    attacker()->launchHarpoon("finish", (distance - 0.7) * STEP, (distance - 1.7) * STEP, from > to ? "right" : "left", defender(),
                              onEnd([this] {
                                  // Rounded up, so a heatMax of 101 gives 152. The heat is set
                                  // before refreshHeat, which is to show the new value in the bar.
                                  defender()->heat = int32_t(std::ceil(defender()->heatMax * FINISH_OVERHEAT));
                                  screensM->tell(SCR_BATTLE_INTERFACE_TOP, "refreshHeat", fight.opponentPlayerID, true);
                                  overheat(TICKS);
                              }),
                              {});
}

void BattleFinishMoves::chargeOverheat() {
    soundM->createSound("charge");
    attacker()->charge(defender()->mechView->x(), onEnd([this] {
                           battle.movement->pushMech({.pusherID = fight.opponentPlayerID,
                                                      .pushedID = fight.currentPlayerID,
                                                      .steps = 1,
                                                      .pushedStep = attacker()->currentStepCode,
                                                      .pusherStep = defender()->currentStepCode});
                           battle.scenery->createEarthQuake();
                           strike();
                       }));
}

/// It has to stand close.
void BattleFinishMoves::flameOverheat() {
    constexpr int32_t TICKS = 75;
    constexpr double FAR = 1.75 * STEP;
    // From steps 3 and 6 the mech walks first. The kind stays stored, so the call with 0 after the
    // walk comes back here, now with a distance of 1, and goes on to the fire.
    if (std::abs(attacker()->currentStepCode - defender()->currentStepCode) > 1) return moveMechBeforeFinish();
    const uint32_t number = getSideWeaponOf(fight, "flame");
    // A mech without a flame weapon still has to end the battle, so it falls back to the plain
    // blow.
    if (number == 0) return strike();
    const std::string slot = Slots::getEquipmentSlotByTypeAndID(Slots::SIDE_WEAPON, number);
    const auto weapon = fight.itemOf(*attacker(), slot);
    const KrMechView& view = *attacker()->mechView;
    const auto holder = view.holder(slot);
    // The fire starts at the weapon's muzzle if its picture has one, otherwise at the origin of
    // the weapon's holder.
    const Node* muzzle = holder->item && holder->item->itemGrp ? holder->item->itemGrp->find("mcFire1") : nullptr;
    const Node& from = muzzle ? *muzzle : *holder;
    soundM->createSound("flameThrower");
    // The start point is converted to the coordinates of the effects' holder, in which the fire is
    // drawn. A mirrored view, with a negative scaleX, fires to the other side, and a rangeAddon
    // above 1 lengthens the flame from one step to 1.75.
    effectsM->activateFlameThrower(*battle.holder_effects,
                                   {.defenderID = fight.opponentPlayerID,
                                    .from = from.matrixTo(battle.holder_effects.get()).apply(Point{}),
                                    .direction = view.scaleX() < 0 ? -1.0 : 1.0,
                                    .distance = weapon->rangeAddon > 1 ? FAR : STEP,
                                    .fireEffect = animationDB(weapon->animation)->fireEffect.value_or("")},
                                   {.hit = onEach(*battle.mechViews, &BattleMechViews::activateGetHit)});
    // Starts together with the flames and doesn't wait for them: these 75 ticks alone decide when
    // the mech is destroyed.
    overheat(TICKS);
}

void BattleFinishMoves::moveMechBeforeFinish() {
    // The step next to the defender on the attacker's own side: with the defender on 6, an
    // attacker on 2 goes to 5 and one on 9 goes to 7.
    const int32_t other = defender()->currentStepCode, step = other + (attacker()->currentStepCode < other ? -1 : 1);
    const bool jumps = attacker()->stepsPerJump > 0;
    // The walk is an ordinary battle phase, so the step passes through getClientInvertedStep
    // first. Nothing here waits for it; the move goes on when activateFinishMove is called with 0.
    battle.activateNextBattlePhase("action_moveMechToStepSuccess", {.motionType = std::string(jumps ? KrBattleManager::MOTION_TYPE_JUMP
                                                                                                    : KrBattleManager::MOTION_TYPE_WALK),
                                                                    .targetStep = dataM->battleState->getClientInvertedStep(step)});
}

void BattleFinishMoves::stompFinishAnimDone() {
    const double x = attacker()->mechView->x(), distance = std::abs(x - defender()->mechView->x());
    const bool isLeft = attacker()->currentStepCode > defender()->currentStepCode;
    effectsM->createGeneralEffect(*battle.holder_effects, "stompLegHit1", {x, 0}, {});
    // Sends out a single fire, its side chosen by which mech has the higher step, where the mega
    // jump sends one to each side.
    effectsM->createStompFire(*battle.holder_effects, "stompFinish1", {x, 0}, isLeft, {.speed = 70, .deceleration = 1, .shrinkStart = 24});
    battle.scenery->createEarthQuake();
    soundM->createSound("footStep");
    // The destruction waits until the fire has crossed the gap. Fractions of a tick are cut off:
    // 500 pixels at 56 a tick give 8.
    defeat(uint32_t(distance / FIRE_SPEED));
}

void BattleFinishMoves::sword() {
    // The attacker strikes from the neighbouring step on its own side: with the defender on 6,
    // from 7 if it stands higher and from 5 if lower.
    const int32_t other = defender()->currentStepCode, beside = other + (attacker()->currentStepCode > other ? 1 : -1);
    attacker()->mechView->finishes->activateFinish7(getSideWeaponOf(fight, "sword"), KrScreenBattle::stepCentre(beside),
                                                    onEnd([this] { strike(); }));
}

void BattleFinishMoves::drone() {
    const auto drone = attacker()->drone;
    if (!drone || !drone->droneGrp) return strike();
    const KrMechView& target = *defender()->mechView;
    soundM->createSound("droneOn");
    // The drone gets the way to go and not a position: from x 450 to a target at 700 it is 250.
    // Its end is reported through finish8AnimationEnded, which strikes.
    drone->activateFinishMove(target.x() - drone->droneGrp->x(), target.y() - drone->droneGrp->y());
}

// The end.

void BattleFinishMoves::strike() {
    battle.mechViews->createGetHitSound();
    defeat();
}

void BattleFinishMoves::overheat(int32_t ticks) {
    defender()->mechView->shutdown->activateOverheat(ticks, onEnd([this] { defeat(); }));
}

void BattleFinishMoves::followLanding() {
    battle.camera->follow();
    // Both sides' markers are refreshed, since a mech that has landed on the other's place has
    // changed the picture for both.
    for (const uint32_t side : {1, 2}) battle.scenery->refreshMechCodeStepMarker(side);
}

void BattleFinishMoves::defeat(uint32_t delayTicks) {
    // Reads the flag and lowers it in one step, so a second ending of the same move, or one after
    // a reset, destroys nothing.
    if (!std::exchange(waitingForFinishMove, false)) return;
    battle.hits->destroyDefendingMech(KrMechBattleData::DESTRUCTION_FLYING_WEAPONS, delayTicks);
}

void BattleFinishMoves::showPostFinishMoveAnnouncer() {
    screensM->tell(SCR_BATTLE_INTERFACE_TOP, "showAnnouncerText", getSpecificText("announcer_spectacular"), WHITE);
}
