/*
 * Carries the figures worked out for a turn into the two mechs, and shows the blow on bars, views
 * and effects. The attacker's figures are applied by a call of their own; the defender's wait for
 * attackEnded, which calls takeDamage. There the losses are measured against the turn's record
 * before it is applied, and then come the shield, numbers, sparks, push and, at no HP, the
 * destruction. Two flags, _refreshBars and _performAction, decide whether attackEndedSub moves the
 * battle on: a destruction clears them and sets them again once the mech's animation is over.
 */
#include "client/battle/actions/BattleHits.h"

#include "client/battle/BattleState.h"
#include "client/battle/BattleTypeResolver.h"
#include "client/battle/KrMechBattleData.h"
#include "client/battle/KrScreenBattle.h"
#include "client/battle/WeaponAnimations.h"
#include "client/battle/actions/BattleMovement.h"
#include "client/battle/actions/BattleShots.h"
#include "client/battle/actions/BattleUpkeep.h"
#include "client/battle/actions/ShotPictures.h"
#include "client/battle/field/BattleFloorBuffs.h"
#include "client/battle/field/BattleMechViews.h"
#include "client/battle/field/BattleScenery.h"
#include "client/battle/flow/BattleEnd.h"
#include "client/battle/flow/BattleFinishMoves.h"
#include "client/battle/flow/BattleLeaving.h"
#include "client/battle/flow/BattleQueue.h"
#include "client/battle/flow/BattleTurns.h"
#include "client/battle/rules/MovementRules.h"
#include "client/battle/rules/ShotRules.h"
#include "client/battle/rules/UpkeepRules.h"
#include "client/clans/PlayerClan.h"
#include "client/clans/boss/KrClanBossData.h"
#include "client/effects/KrEffecstManager.h"
#include "client/game/GameOptions.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/KrItemData.h"
#include "client/mech/view/KrMechView.h"
#include "client/mech/view/MechDecals.h"
#include "client/mech/view/MechJumps.h"
#include "client/mech/view/MechShutdown.h"
#include "client/mech/view/MechWalk.h"
#include "client/screens/KrScreensManager.h"

namespace {
using Slots = KrMechStructure;
// Compared with HP in limp, with the limit itself included: at an HPMax of 1000 a mech limps from
// 250 down, and walks normally at 251.
constexpr double MECH_LIMP_EFFECT_HP_RATIO = 0.25;
// How long a used-up drone stays before it is switched off: 35 ticks, or 35 + 40 = 75 for a
// charging shot.
constexpr uint32_t DELAY_NEW_ACTION_FRAMES_FIRE = 35, CHARGING_DRONE_TICKS = 40;
// The most that a hit throws out. showHit scales the shield's sparks by the share absorbed, and
// the other two by the share that gets through.
constexpr double SPARKS_PER_FRAME = 20, SHIELD_SPARKS = 10, DEBRIS = 14;
constexpr uint32_t WHITE = 0xFFFFFF;

// Null both for an empty slot and for an item without a row, so callers need a single test.
const WeaponAnimation* animationOf(const Ref<KrItemData>& item) { return item ? animationDB(item->animation) : nullptr; }

/// Something has flown to the defender; otherwise the attacker has come himself.
bool isShotFrom(std::string_view type) { return type == Slots::SIDE_WEAPON || type == Slots::TOP_WEAPON || type == Slots::DRONE; }

// Builds the key of an equipment slot: number 2 is appended to the type, while 0 leaves the bare
// type, as for the drone.
std::string slotOf(std::string_view type, uint32_t number) { return std::string(type) + (number ? std::to_string(number) : ""); }
}

void BattleHits::reset() {
    lastHPBeforeRepairDrone = 0;
    takeDamage_effectType.clear();
    _refreshBars = _performAction = false;
}

// What was calculated becomes true.

void BattleHits::setNewDataForAttacker() {
    // Has to be taken before the record is applied, because repair subtracts it from the record's
    // HP: 400 here and 460 in the record make a healing of 60.
    lastHPBeforeRepairDrone = fight.attacker().HP;
    const auto mech = fight.getMechBattleData(fight.currentPlayerID);
    // Copied before applyToAttacker, since showShield wants the earlier state next to the mech's
    // new one.
    const bool hadShield = mech->shieldActive;
    fight.applyToAttacker();
    battle.upkeep->showShield(*fight.getMechBattleData(fight.currentPlayerID), hadShield);
    showNewData(fight.currentPlayerID);
    for (const std::string_view bar : {"refreshBullets", "refreshRockets"})
        screensM->tell(SCR_BATTLE_INTERFACE_TOP, bar, fight.currentPlayerID, true);
    screensM->tell(SCR_BATTLE_INTERFACE_TOP, "refreshAP", fight.currentPlayerID);
}

void BattleHits::setNewDataForDefender(bool keepSelectedMech) {
    const auto before = fight.getMechBattleData(fight.opponentPlayerID);
    // Both are copied as plain values because applying the record changes what they are read from.
    const bool hadShield = before->shieldActive, wasCool = before->heat <= before->heatMax;
    fight.applyToDefender(keepSelectedMech);
    const auto mech = fight.getMechBattleData(fight.opponentPlayerID);
    // Plays only when this hit carries the heat over the limit. With a heatMax of 200, going from
    // 200 to 210 counts, and going from 210 to 230 doesn't.
    if (wasCool && mech->heat > mech->heatMax && mech->mechView && dataM->newVisualEffects())
        effectsM->addAnimatedEffect("effect_getHit_heat2", *battle.holder_effects, {mech->mechView->x(), mech->mechView->y()});
    battle.upkeep->showShield(*mech, hadShield);
    // These belong to the attacker, though the defender is being updated: bars that showNewData
    // held back for him are refreshed now. The flags are cleared in the same step, so that a later
    // hit doesn't repeat it.
    const bool isHeatDue = std::exchange(battle.shotPictures->delayAttackerHeatBarRefresh, false);
    const bool isEnergyDue = std::exchange(battle.shotPictures->delayAttackerEnergyBarRefresh, false);
    if (isHeatDue) screensM->tell(SCR_BATTLE_INTERFACE_TOP, "refreshHeat", fight.currentPlayerID, true);
    if (isEnergyDue) screensM->tell(SCR_BATTLE_INTERFACE_TOP, "refreshEnergy", fight.currentPlayerID, true);
    showNewData(fight.opponentPlayerID);
}

void BattleHits::showNewData(uint32_t playerID) {
    const bool isAttacker = playerID == fight.currentPlayerID;
    screensM->tell(SCR_BATTLE_INTERFACE_TOP, "refreshHP", playerID, true);
    // The attacker's heat and energy stay as they are on screen while their flag is set, and
    // setNewDataForDefender catches up on them. The defender's are never held back.
    if (!isAttacker || !battle.shotPictures->delayAttackerHeatBarRefresh)
        screensM->tell(SCR_BATTLE_INTERFACE_TOP, "refreshHeat", playerID, true);
    if (!isAttacker || !battle.shotPictures->delayAttackerEnergyBarRefresh)
        screensM->tell(SCR_BATTLE_INTERFACE_TOP, "refreshEnergy", playerID, true);
    // The same numbering as lastWeaponDamageType in takeDamage, where 1, 2 and 3 pick resist1,
    // resist2 and resist3.
    for (const int32_t damageType : {1, 2, 3}) screensM->tell(SCR_BATTLE_INTERFACE_TOP, "refreshResistance", playerID, damageType, true);
    limp(*fight.getMechBattleData(playerID));
}

void BattleHits::limp(KrMechBattleData& mech) {
    if (!mech.mechView) return;
    // Works in both directions, so a mech whose new HP is above the limit again stops limping.
    if (mech.HP > mech.HPMax * MECH_LIMP_EFFECT_HP_RATIO)
        mech.mechView->walk->deactivateLimping();
    else
        mech.mechView->walk->activateLimping();
}

void BattleHits::setNewUsesForAttacker(std::string_view equipmentType, uint32_t equipmentID) {
    // In a replay neither the count of uses nor the drone's switching off is handled here.
    if (BattleTypeResolver::isReplay()) return;
    const auto mech = fight.getMechBattleData(fight.currentPlayerID);
    countUse(*mech, equipmentType, equipmentID);
    if (equipmentType == Slots::DRONE) {
        // Against the computer the count just made decides; otherwise the turn's record says
        // whether the drone is still active.
        const bool isUsedUp = dataM->playingVSComputer() ? isDroneUsedUp(*mech) : !fight.turnData.get_droneActive(fight.currentSide());
        const auto* animation = animationOf(fight.itemOf(*mech, Slots::DRONE));
        uint32_t delay = DELAY_NEW_ACTION_FRAMES_FIRE;
        if (animation && animation->effectType == "chargeProjectile") delay += CHARGING_DRONE_TICKS;
        // Halved and rounded up at double speed: 35 becomes 18, and 75 becomes 38.
        if (dataM->gameOptions->generalSpeedRatio() == GameOptions::GENERAL_SPEED_RATIO_DOUBLE) delay = (delay + 1) / 2;
        if (isUsedUp) mech->autoDeactivateDroneInXFrames(delay);
    }
    if (fight.currentPlayerID == dataM->player1PlayerID) screensM->tell(SCR_BATTLE_INTERFACE_BOTTOM, "refreshButtonsWithUses");
}

// The end of an attack.

void BattleHits::attackEnded(bool delayNewAction) {
    // While the attacker is still in a fire jump, the sockets are not opened and the next phase is
    // not started from here. The first is left to the jump's end by a flag, and the two members
    // set below stay set for a later attackEndedSub.
    const bool isInAir = battle.shots->isFireJumpInProgress();
    if (isInAir)
        battle.shots->triggerSocketAllowedOnFireJumpEnded = true;
    else
        battle.queue->setSocketAllowedStatus(true);
    // Must come before takeDamage, which may clear them again when the defender falls. Set
    // afterwards, they would start the next phase in the middle of the destruction.
    _refreshBars = _performAction = true;
    takeDamage({});
    if (!isInAir) return attackEndedSub(delayNewAction);
    if (const auto view = fight.getMechBattleData(fight.currentPlayerID)->mechView) view->jumps->allowFireJumpLanding();
}

void BattleHits::attackEndedSub(bool delayNewAction) {
    // Reading and clearing in one step makes a second call harmless. That happens when a fallen
    // mech has no view: the destruction finishes inside takeDamage, and attackEnded then calls
    // this again with nothing left to do.
    if (std::exchange(_refreshBars, false)) screensM->tell(SCR_BATTLE_INTERFACE_TOP, "refreshOpponentBars", true);
    if (std::exchange(_performAction, false)) battle.activateNextBattlePhase("turn_actionPerformed", {.delayNewAction = delayNewAction});
}

void BattleHits::takeDamage(const Hit& hit) {
    const auto attacker = fight.getMechBattleData(fight.currentPlayerID), defender = fight.getMechBattleData(fight.opponentPlayerID);
    const auto drone = fight.itemOf(*attacker, Slots::DRONE);
    // A drone that adds HP mends its owner, so the defender's figures, push and effects are passed
    // over.
    if (battle.shots->lastWeaponEquipmentType == Slots::DRONE && drone && drone->HPAddon > 0) return repair();

    const uint32_t side = fight.opponentSide();
    // The record may name the mech that takes the place of one that falls.
    const int32_t lostHP = defender->HP - fight.turnData.get_HP(side, defender->mechID);
    const int32_t lostEnergy = defender->energy - fight.turnData.get_energy(side, defender->mechID);
    // The distance comes from the record and its sign from the weapon. From step 6 to step 8 gives
    // 2 when pushed; from 6 to 4 with a pulling weapon gives -2.
    const int32_t steps = hit.usePushDistance ? std::abs(defender->currentStepVisual - fight.turnData.get_step(side)) * pushDirection() : 0;
    setNewDataForDefender();
    // HP may lie below zero after a heavy blow, so the share is held at 0 or more, and an HPMax of
    // 0 can't cause a division by zero.
    if (defender->mechView) defender->mechView->decals->addDamageDecals(std::max(0.0, double(defender->HP) / std::max(1, defender->HPMax)));
    // Announced only by the hit that drains the last energy. A defender who had none already loses
    // nothing and is skipped.
    if (lostEnergy > 0 && defender->energy == 0) {
        if (defender->mechView && dataM->newVisualEffects())
            effectsM->addAnimatedEffect("effect_electricity2", *battle.holder_effects, {defender->mechView->x(), defender->mechView->y()});
        screensM->tell(SCR_BATTLE_INTERFACE_TOP, "showAnnouncerText", getSpecificText("announcer_energyBreak"), WHITE);
    }
    if (defender->shieldActive) showShield(*defender);
    if (lostHP > 0) {
        battle.mechViews->showNumber(fight.opponentPlayerID, "-" + std::to_string(lostHP), "red");
        const int32_t type = battle.shots->lastWeaponDamageType;
        // A damage type outside 1 to 3 counts as no resistance and blinks nothing. A negative
        // resistance does blink.
        const int32_t resistance = type == 1 ? defender->resist1 : type == 2 ? defender->resist2 : type == 3 ? defender->resist3 : 0;
        if (resistance != 0) screensM->tell(SCR_BATTLE_INTERFACE_TOP, "blinkResistance", fight.opponentPlayerID, type);
    }
    if (defender->mechView) showHit(*defender);
    if (steps != 0)
        battle.movement->pushMech(
            {.pusherID = fight.currentPlayerID, .pushedID = fight.opponentPlayerID, .steps = steps, .refreshView = hit.pushRefreshesView});
    // Comes after the push, once the defender's new step has been handed on.
    battle.floorBuffs->refreshFloorBuffEffects();
    if (defender->HP <= 0) showDestruction();
}

// Attacks in which the attacker comes himself push; only a shot whose item has a negative push
// pulls. An empty slot counts as pushing.
int32_t BattleHits::pushDirection() const {
    const std::string_view type = battle.shots->lastWeaponEquipmentType;
    if (!isShotFrom(type)) return 1;
    const auto item = fight.itemOf(fight.attacker(), slotOf(type, battle.shots->lastWeaponEquipmentID));
    return item && item->push < 0 ? -1 : 1;
}

void BattleHits::repair() {
    MechFigures& mech = fight.attacker();
    const uint32_t side = fight.currentSide();
    int32_t healed = fight.turnData.get_HP(side) - lastHPBeforeRepairDrone; // elsewhere the server has done it
    // Against the computer the healing is worked out here and added to the mech at once. In other
    // battles only the difference to the remembered HP is shown, and the mech's HP is left alone.
    if (dataM->playingVSComputer()) {
        healed = calculateRepair(fight);
        mech.HP += healed;
    }
    if (healed <= 0) return;
    battle.mechViews->showNumber(fight.currentPlayerID, "+" + std::to_string(healed), "red");
    screensM->tell(SCR_BATTLE_INTERFACE_TOP, "refreshHP", fight.currentPlayerID, true);
}

void BattleHits::showShield(const KrMechBattleData& defender) {
    if (!defender.mechView) return;
    const KrMechView& view = *defender.mechView;
    // For an attack that isn't a shot, the stored effect would be left over from an earlier one,
    // so it is ignored and the shield stands in front.
    const std::string_view effect = isShotFrom(battle.shots->lastWeaponEquipmentType) ? std::string_view(takeDamage_effectType) : "";
    const std::string_view placement = effect == "artillery" ? "top" : effect == "orb" || effect == "artilleryDiagonal" ? "back" : "front";
    const bool isFast = dataM->gameOptions->generalSpeedRatio() == GameOptions::GENERAL_SPEED_RATIO_DOUBLE;
    // Mirrored for a mech that faces left, except on top, and told to follow the mech, which may
    // be pushed right afterwards.
    effectsM
        ->createShield(*battle.holder_effects, {view.x(), -10}, defender.shieldType == "energy" ? "blue" : "red", placement,
                       placement != "top" && view.scaleX() < 0, isFast)
        .followMech(view);
}

std::string BattleHits::sparkColour() const {
    const std::string_view type = battle.shots->lastWeaponEquipmentType;
    if (type == Slots::TELEPORT) return "blue";
    // A stomp has no slot of its own, so its colour comes from the leg that is worn.
    const std::string slot = type == "stomp" ? std::string(Slots::LEG) : slotOf(type, battle.shots->lastWeaponEquipmentID);
    // These attacks spark orange whatever their item's row says.
    if (type == Slots::CHARGE || type == Slots::HARPOON || type == "crash") return "orange";
    const auto* animation = animationOf(fight.itemOf(fight.attacker(), slot));
    return animation ? std::string(animation->effectColor) : "orange";
}

/// What the shield has taken flies off in front of it, the rest around the torso.
void BattleHits::showHit(const KrMechBattleData& defender) {
    // Needs a mech with a view; takeDamage tests for it before calling.
    const KrMechView& view = *defender.mechView;
    const Point torso = battle.mechViews->torsoPosition(view);
    const auto shield = defender.shieldActive ? fight.itemOf(defender, Slots::SHIELD) : nullptr;
    // An absorbRatio of 25 gives 0.25 and 0.75, hence 3 shield sparks (2.5 rounded up), 11 pieces
    // of debris (10.5 rounded up) and 15 sparks a wave. Above 100 the rest turns negative, and
    // amount holds it at 0.
    const double absorbed = shield ? shield->absorbRatio / 100.0 : 0, rest = 1 - absorbed;
    const auto amount = [](double most, double share) { return uint32_t(std::ceil(most * std::max(0.0, share))); };
    Container& holder = *battle.holder_effects;
    const bool facesLeft = view.scaleX() < 0;
    if (absorbed > 0)
        effectsM->createSparksMC(holder, {.at = {torso.x + (facesLeft ? -150 : 150), torso.y},
                                          .countPerWave = amount(SHIELD_SPARKS, absorbed),
                                          .direction = facesLeft ? "left" : "right",
                                          .colour = defender.shieldType == "energy" ? "blue" : "red"});
    effectsM->createSparksMC(holder, {.type = "debrie", .at = torso, .countPerWave = amount(DEBRIS, rest), .waves = 1});

    const std::string_view type = battle.shots->lastWeaponEquipmentType;
    // Narrower than isShotFrom: a drone's shot doesn't count, so it never sets off the big
    // explosion.
    const std::string_view effect = type == Slots::SIDE_WEAPON || type == Slots::TOP_WEAPON ? std::string_view(takeDamage_effectType) : "";
    const bool isBig = effect == "grenade" || effect == "rocketMassive" || effect == "grenadePull";
    // Cleared as it is read, so the chicken's explosion belongs to one hit only.
    if (std::exchange(battle.shotPictures->chickenProjectile, false)) {
        effectsM->createChickenExplosion(holder, torso);
    } else if (isBig) {
        // Moves a pulling grenade's explosion to the defender's far side. With the attacker on
        // step 3 and the defender on step 7 it is added to x; the other way round it is
        // subtracted.
        const double behind = effect == "grenadePull" ? ShotPictures::GRENADE_PULL_EXPLOSION_X_PUSH : 0;
        const bool isFromLeft = fight.attacker().currentStepVisual < fight.defender().currentStepVisual;
        effectsM->createMegaExplosion(holder, {torso.x + (isFromLeft ? behind : -behind), torso.y - 20});
        battle.scenery->createEarthQuake();
    } else if (!dataM->newVisualEffects()) {
        effectsM->createExplosion(torso, holder);
    }
    const std::string colour = sparkColour();
    effectsM->createSparksMC(holder, {.at = torso, .countPerWave = amount(SPARKS_PER_FRAME, rest), .colour = colour});
}

// Destruction.

void BattleHits::showDestruction() {
    screensM->tell(SCR_BATTLE_INTERFACE_TOP, "deactivateTurnOwnerMessage");
    // The battle is decided as soon as the last mech falls, ahead of its animation.
    if (!hasMechsLeft()) {
        battle.end->decided();
        if (dataM->gameType == KrDataManager::GAME_TYPE_PVP) screensM->tell(SCR_BATTLE_INTERFACE_EMOTES, "closeMe");
        const auto top = screensM->getScreen(SCR_BATTLE_INTERFACE_TOP);
        for (const std::string_view name : {"btnEmotesOpen", "btnEmotesClose", "btnPauseReplay"}) // nobody talks, or waits, any more
            if (Node* button = top ? top->getMember(name) : nullptr) button->setVisible(false);
    }
    if (isFinishMoveDue()) {
        // Keeps attackEndedSub from starting the next phase while the finish move is awaited.
        // _refreshBars stays set, so the bars are still brought up to date.
        _performAction = false;
        return battle.finishMoves->awaitFinishMove();
    }
    const std::string_view text = praise();
    if (!text.empty()) screensM->tell(SCR_BATTLE_INTERFACE_TOP, "showAnnouncerText", getSpecificText(text), WHITE);
    destroyDefendingMech(KrMechBattleData::DESTRUCTION_REGULAR);
}

bool BattleHits::hasMechsLeft() const {
    // With one mech a side the answer is no without looking for another.
    return dataM->battleState->zelmoraPerPlayer > 1 && !fight.getPlayerAliveMechSlot(fight.opponentPlayerID).empty();
}

bool BattleHits::isFinishMoveDue() const {
    return !hasMechsLeft() && battle.finishMoves->allowFinishMoves && fight.currentPlayerID == dataM->player1PlayerID;
}

std::string_view BattleHits::praise() const {
    const MechFigures& attacker = fight.attacker();
    const int32_t HP = fight.getMechBattleData(fight.opponentPlayerID)->HP;
    const bool isPerfect = dataM->battleState->zelmoraPerPlayer == 1 && attacker.HP == attacker.HPMax;
    // The first match wins. Exactly 0 is a bullseye even for an unhurt attacker; at -250 an unhurt
    // attacker in a battle of one mech each gets "perfect", any other "ultrakill"; -150 is
    // "overkill", and -40 brings no text.
    return HP == 0      ? "announcer_bullseye"
           : isPerfect  ? "announcer_perfect"
           : HP <= -200 ? "announcer_ultrakill"
           : HP <= -100 ? "announcer_overkill"
                        : "";
}

void BattleHits::destroyDefendingMech(uint32_t destruction, uint32_t delayTicks) {
    const auto defender = fight.getMechBattleData(fight.opponentPlayerID);
    // A special boss falls in his own way, whatever the caller has asked for.
    if (fight.opponentPlayerID == dataM->player2PlayerID && isOpponentSpecialBoss(fight))
        if (const auto& boss = dataM->myProfile()->clan->clanBossData) destruction = boss->destructionType;
    screensM->tell(SCR_BATTLE_INTERFACE_TOP, "refreshHP", fight.opponentPlayerID, true);
    // Holds back the attackEndedSub that follows takeDamage; mechDestroyedAnimationDone sets both
    // again when the mech is gone.
    _performAction = _refreshBars = false;
    if (fight.getPlayerLostID() != 0) battle.leaving->preventQuitting();
    // With nothing to animate, the end is reported directly, since no callback would come and the
    // battle would stand still.
    if (!defender->mechView) return mechDestroyedAnimationDone();
    defender->destroyMech(destruction, delayTicks, onEnd([this] { mechDestroyedAnimationDone(); }));
}

void BattleHits::mechDestroyedAnimationDone() {
    // Kept in screen coordinates, so that it can be used without the view it came from.
    if (const auto view = fight.getMechBattleData(fight.opponentPlayerID)->mechView)
        lastDestroyedMechScreenPosition = view->toGlobal({0, 0});
    battle.queue->waitingForMechToBeDestroyed = false;
    // Set anew because destroyDefendingMech cleared them; without this, the call below would
    // neither refresh the bars nor go on to the next phase.
    _refreshBars = _performAction = true;
    attackEndedSub(true);
}
