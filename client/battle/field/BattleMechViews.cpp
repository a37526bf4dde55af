/*
 * Builds the pictures of the mechs and drives what moves or sounds around them: drones, flying
 * numbers, teases, hits and bullet shells. Building takes two steps, as createMechView() starts it
 * and mechViewBuilt() finishes it once the graphics are there. The methods ending in Handler
 * advance by one tick per call, using counters that the matching activate or eject method sets and
 * that reset() clears between battles.
 */
#include "client/battle/field/BattleMechViews.h"

#include "client/battle/BattleState.h"
#include "client/battle/KrMechBattleData.h"
#include "client/battle/KrScreenBattle.h"
#include "client/battle/actions/BattleHits.h"
#include "client/battle/actions/BattleShots.h"
#include "client/battle/field/BattleCamera.h"
#include "client/battle/field/KrFlyingNumber.h"
#include "client/battle/field/KrMechDrone.h"
#include "client/battle/flow/BattlePhases.h"
#include "client/battle/flow/BattleQueue.h"
#include "client/battle/flow/BattleSetup.h"
#include "client/battle/flow/BattleTaunts.h"
#include "client/battle/rules/BattleMechs.h"
#include "client/battle/rules/MovementRules.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/effects/KrEffecstManager.h"
#include "client/game/GameOptions.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/items/KrItemData.h"
#include "client/mech/view/KrMechView.h"
#include "client/mech/view/MechBreathing.h"
#include "client/mech/view/MechChargeEngine.h"
#include "client/mech/view/MechDecals.h"
#include "client/mech/view/MechHits.h"
#include "client/mech/view/MechTeases.h"
#include "client/mech/view/MechWalk.h"
#include "client/mech/view/MechWeapons.h"
#include "client/screens/KrScreensManager.h"
#include "client/sound/KrSoundManager.h"
#include "runtime/base/Chance.h"
#include "runtime/display/Clip.h"

namespace {
using Campaign = KrSinglePlayerManager;
constexpr double GIANT_SIZE = 0.9, DWARF_SIZE = 0.35;
constexpr int32_t TICKS_BETWEEN_TEASES = 300, TICKS_WAITED_AT_TURN = 260;
constexpr uint32_t OPPONENT_TEASES[]{1, 3, 4, 5, 6, 8};
constexpr int32_t TICKS_BETWEEN_HIT_SOUNDS = 6;
constexpr double FLYING_NUMBER_Y_ADDON = -30;
}

// Stops teases, hit sounds and shells that were still running. The views belong to the mechs' data
// and are not touched.
void BattleMechViews::reset() {
    _isTeasing = false;
    _teaseCounter = _getHitSoundsTicks = _nextGetHitSound = 0;
    _bulletShells = {};
}

// Pictures.

void BattleMechViews::createMechView(uint32_t playerID, uint32_t mechID, bool spawned) {
    const auto mech = fight.getMechBattleData(playerID, mechID);
    double size = KrMechView::REGULAR_SIZE;
    // The perk alone sets the size. If one counted as both, the dwarf size would win, being
    // checked last.
    if (const auto perk = fight.itemOf(*mech, KrMechStructure::PERK)) {
        if (perk->isGiantSizePerk()) size = GIANT_SIZE;
        if (perk->isDwarfSizePerk()) size = DWARF_SIZE;
    }
    const auto view = make<KrMechView>();
    view->useLegsShadow = view->useDamageDecals = true;
    // Stored before the build starts, because mechViewBuilt() looks for the view there and gives
    // up without it.
    mech->mechView = view;
    view->initialize(playerID, "battle", KrMechStructure::ITEM_TYPE_PLAYER_ITEM_ID, size);
    // The callback carries IDs and no mech, so the mech is looked up again when the graphics
    // arrive and may by then be gone.
    view->buildMech(*mech->mechStructure, onEnd([=, this] { mechViewBuilt(playerID, mechID, spawned); }));
}

void BattleMechViews::mechViewBuilt(uint32_t playerID, uint32_t mechID, bool spawned) {
    const auto mech = fight.getMechBattleData(playerID, mechID);
    if (!mech || !mech->mechView) return; // gone while its graphics were on their way
    KrMechView& view = *mech->mechView;
    view.walk->setWalkingParameters(WALKING_LEG_X_DISTANCE, MECH_WALKING_FRAMES);
    view.hits->setBumpParameters();
    view.hits->setGetHitParameters(5, 5);
    view.showCenterPosition();
    view.chargeEngine->createChargeEngine();
    view.breathing->activateBreathing();
    view.setX(KrScreenBattle::stepCentre(mech->currentStepCode));
    view.resetYPos();
    // The drone exists and joins the holder before the mech does, so it comes earlier in the order
    // of children.
    mech->drone = make<KrMechDrone>();
    battle.holder_mechs->addChild(mech->drone);
    battle.holder_mechs->addChild(mech->mechView);
    // The check prevents a division by zero, and the cast keeps the fraction: 30 of 40 gives 0.75,
    // where whole numbers would give 0.
    if (mech->HPMax > 0) view.decals->addDamageDecals(double(mech->HP) / mech->HPMax);
    mech->createDrone(KrMechStructure::ITEM_TYPE_PLAYER_ITEM_ID);
    if (mech->shieldActive) mech->activateShield();
    // Tells the setup about every finished picture. Only mechs that appear during the battle go on
    // to the teleport effect and its sound.
    battle.setup->mechPictureBuilt();
    if (!spawned) return;
    effectsM->createTeleportReappear(*battle.holder_effects, "teleportReappearAnim", {view.x(), view.y() + 30},
                                     1.8 * view.mechSizer->width(), dataM->newVisualEffects() ? 3 : 1);
    soundM->createSound("teleportAppear");
}

void BattleMechViews::setMechXPosition(KrMechBattleData& mech) {
    // Follows the step that is seen, while mechViewBuilt() places a new view by the step of the
    // rules. Without a view there is nothing to move.
    if (mech.mechView) mech.mechView->setX(KrScreenBattle::stepCentre(mech.currentStepVisual));
}

Point BattleMechViews::torsoPosition(const KrMechView& view) const {
    const auto torso = view.holder(KrMechStructure::TORSO);
    // The torso's position is given within its parent, so the parent's matrix must be applied. The
    // torso's own matrix would count its offset twice.
    return torso->parent()->matrixTo(&battle.holder_main).apply(Point{torso->x(), torso->y()});
}

void BattleMechViews::showNumber(uint32_t playerID, std::string_view text, std::string_view colour) {
    const auto mech = fight.getMechBattleData(playerID);
    if (!mech->mechView) return;
    constexpr double WIDTH = 100, HEIGHT = 40, BELOW_WORDS = 75, BELOW_HEAD = 120;
    // Every offset below is divided by this scale to keep its size on the screen: at 0.5, the 30
    // pixels upwards become 60 on the field.
    const double scale = battle.camera->viewScaleFinal();
    Point at{mech->mechView->x(), mech->mechView->y() + FLYING_NUMBER_Y_ADDON / scale};
    // Announced words take up room above the mech, so the number starts lower while they are shown
    // or about to be.
    if (battle.phases->willAnnounce() || screensM->ask<bool>(SCR_BATTLE_INTERFACE_TOP, "isAnnouncing") ||
        (mech->HP <= 0 && battle.hits->isDestructionAnnounced()))
        at.y += BELOW_WORDS / scale;
    // Here the larger value is taken instead of adding, so a number already below the speech stays
    // where it is.
    if (screensM->ask<bool>(SCR_BATTLE_INTERFACE_TOP, "isSpeaking", playerID))
        at.y = std::max(at.y, BattleTaunts::headOf(*mech->mechView, battle.holder_main).y + BELOW_HEAD / scale);
    for (const auto& node : battle.holder_numbers->children()) { // earlier ones come to rest above this one
        const auto& earlier = dynamic_cast<const KrFlyingNumber&>(*node);
        // Numbers closer together than one width are stacked. At a scale of 0.5, an earlier one
        // that started at 100 pushes this one from 80 down to 180, and each further one can push
        // it lower still.
        if (std::abs(earlier.x() - at.x) < WIDTH / scale) at.y = std::max(at.y, earlier.startY() + HEIGHT / scale);
    }
    effectsM->createFlyingNumber(*battle.holder_numbers, at, text, colour, scale).followMech(*mech->mechView);
}

Clip* BattleMechViews::getCurrentPlayerDrone() const {
    const auto drone = fight.getMechBattleData(fight.currentPlayerID)->drone;
    // Null without a drone or before its picture exists, so callers have to check.
    return drone ? drone->droneGrp.get() : nullptr;
}

// The opponent gets impatient.

void BattleMechViews::activateMechTeaseAnimation() {
    if (!dataM->playingVSComputer()) return;
    _isTeasing = true;
    // Starts at 260 of 300, so the first tease of a turn comes after 40 ticks of waiting and later
    // ones after 300.
    _teaseCounter = TICKS_WAITED_AT_TURN;
}

void BattleMechViews::deactivateMechTeaseAnimation() {
    const auto mech = fight.getMechBattleData(fight.opponentPlayerID);
    // Breathing resumes even when no tease was running.
    if (mech && mech->mechView) mech->mechView->breathing->resumeBreathing();
    _isTeasing = false;
}

void BattleMechViews::mechTeaseAnimationsHandler() {
    const bool isWaiting = fight.currentPlayerID == dataM->player1PlayerID && battle.queue->isSocketActionAllowed();
    // The counter is raised last in the condition, so it stands still outside the player's turn or
    // while no action is allowed, and goes on from the same value afterwards.
    if (!_isTeasing || !isWaiting || ++_teaseCounter < TICKS_BETWEEN_TEASES) return;
    // Cleared before the opponent is checked, so one that cannot tease is looked at again only
    // after a full wait.
    _teaseCounter = 0;
    const BattleState& state = *dataM->battleState;
    const bool isMech = !state.isEnemyVehicle() && state.battleSubType != Campaign::ENEMY_TYPE_TURRET &&
                        state.battleSubType != Campaign::ENEMY_TYPE_CLAN_BOSS;
    const auto mech = fight.getMechBattleData(dataM->player2PlayerID);
    // chance(n) gives 0 to n - 1, which makes it a valid index into the table.
    if (isMech && mech && mech->HP > 0 && mech->mechView && !mech->mechView->shutDownActive)
        mech->mechView->teases->activateTease(OPPONENT_TEASES[chance(int(std::size(OPPONENT_TEASES)))]);
}

// Firing, and being hit.

void BattleMechViews::activateWeaponFeedbackAndSound(uint32_t playerID, std::string_view direction, std::string_view sound) {
    const std::string_view type = battle.shots->lastWeaponEquipmentType;
    const auto view = fight.getMechBattleData(playerID)->mechView;
    // Only side and top weapons recoil. The sound below is played for other equipment too, and
    // also when the mech has no view.
    if (view && (type == KrMechStructure::SIDE_WEAPON || type == KrMechStructure::TOP_WEAPON)) {
        const double x = direction == "xAxisFront" ? 5 : direction == "xAxisBack" ? -5 : 0;
        view->weapons->addWeaponFeedback(type, battle.shots->lastWeaponEquipmentID, x, direction == "yAxis" ? 5 : 0);
    }
    if (!sound.empty()) soundM->createSound(sound);
}

void BattleMechViews::activateGetHit(uint32_t playerID, std::string_view direction, bool explosion, bool explosionSound) {
    const auto mech = fight.getMechBattleData(playerID);
    if (!mech || !mech->mechView) return;
    const KrMechView& view = *mech->mechView;
    view.hits->activateGetHitAnimation(direction == "xAxisFront", direction == "xAxisBack", direction == "yAxis");
    const std::string_view sound = chance(2) == 0 ? "explosionSmall" : "explosionMedium";
    // This explosion belongs to the older effects only. Its sound has a flag of its own and does
    // not depend on it.
    if (explosion && !dataM->newVisualEffects()) {
        const Point torso = torsoPosition(view);
        // A mirrored mech has a negative scale, so the offset of 50 changes sign with the side it
        // faces.
        effectsM->createExplosion({torso.x + (view.scaleX() < 0 ? -50 : 50), torso.y}, *battle.holder_effects);
    }
    if (explosionSound) soundM->createSound(sound);
    createGetHitSound();
    // The special boss, always on side 2, answers two out of three hits with one of four angry
    // lines.
    if (Fight::sideOf(playerID) == 2 && isOpponentSpecialBoss(fight) && chance(3) > 0)
        soundM->createSound("godModeAngry" + std::to_string(1 + chance(4)));
}

void BattleMechViews::createGetHitSound() { soundM->createSound("getHit" + std::to_string(1 + chance(3)), 0.3); }

void BattleMechViews::activateGetHitSounds(int32_t ticks) {
    const bool isFast = dataM->gameOptions->generalSpeedRatio() == GameOptions::GENERAL_SPEED_RATIO_DOUBLE;
    // At double speed half the ticks are used, rounded up: 5 become 3, and a single tick is not
    // lost.
    _getHitSoundsTicks = isFast ? (ticks + 1) / 2 : ticks;
    // Zero makes the first hit fall on the very next tick.
    _nextGetHitSound = 0;
}

void BattleMechViews::getHitSoundsHandler() {
    if (_getHitSoundsTicks <= 0) return;
    // The value is tested before it is lowered, so the tick of a hit counts as well and 5 is
    // stored for a gap of 6. Over 13 ticks, hits fall on the 1st, 7th and 13th.
    if (_nextGetHitSound-- <= 0) {
        createGetHitSound();
        activateGetHit(fight.opponentPlayerID, "xAxisFront", false, false);
        _nextGetHitSound = TICKS_BETWEEN_HIT_SOUNDS - 1;
    }
    --_getHitSoundsTicks;
}

void BattleMechViews::ejectBulletShells(std::string_view clip, int32_t ticks, Point from, std::string_view direction) {
    // Replaces a stream still running, so there is one at a time and the last call wins.
    _bulletShells = {std::string(clip), std::string(direction), from, ticks};
}

/// Slower devices see fewer of them.
void BattleMechViews::bulletShellsHandler() {
    if (_bulletShells.ticks <= 0) return;
    // Counted down before the level is looked at, so a stream runs out in time even when no
    // particles are drawn.
    --_bulletShells.ticks;
    const int32_t level = dataM->gameOptions->clipParticleEffectsLevel;
    const int32_t everyTicks = level == 1 ? 6 : level == 2 ? 4 : 2;
    // With 12 ticks at level 2, the counter passes 8, 4 and 0 and three shells appear. Level 0
    // shows none.
    if (level == 0 || _bulletShells.ticks % everyTicks != 0) return;
    effectsM->createSparksMC(*battle.holder_effects, {.type = _bulletShells.clip,
                                                      .at = _bulletShells.from,
                                                      .countPerWave = 1,
                                                      .waves = 1,
                                                      .lifeTicks = 30,
                                                      .direction = _bulletShells.direction});
}

void BattleMechViews::droneXScaleHandler() {
    for (const uint32_t playerID : {fight.currentPlayerID, fight.opponentPlayerID}) {
        const auto mech = fight.getMechBattleData(playerID);
        const auto other = fight.getMechBattleData(playerID == fight.currentPlayerID ? fight.opponentPlayerID : fight.currentPlayerID);
        // A drone to the right of the other mech is mirrored, so it turns round when the two
        // change sides. At the same x it stays unmirrored.
        if (mech && mech->droneActive && mech->drone && mech->drone->droneGrp && other && other->mechView)
            mech->drone->droneGrp->setScaleX(mech->drone->droneGrp->x() > other->mechView->x() ? -1 : 1);
    }
}
