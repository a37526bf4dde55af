/*
 * Turns one attack into what is seen and heard. show looks up the picture method for the weapon's
 * effect type, prepares the weapon or drone, turns it towards the target, then measures the line
 * of fire and hands both shot and line to that method. The picture methods add speeds and shapes
 * and start an effect, whose callbacks report launch, hit and end. The end matters most:
 * attackEnded, or a matching call, lets the battle go on after the picture. The looks come from
 * the weapon's animation, changed by a perk or by the newer visual effects.
 */
#include "client/battle/actions/ShotPictures.h"

#include "client/battle/BattleTypeResolver.h"
#include "client/battle/KrMechBattleData.h"
#include "client/battle/KrScreenBattle.h"
#include "client/battle/actions/BattleHits.h"
#include "client/battle/actions/BattleMovement.h"
#include "client/battle/actions/BattleShots.h"
#include "client/battle/field/BattleCamera.h"
#include "client/battle/field/BattleMechViews.h"
#include "client/battle/field/BattleScenery.h"
#include "client/battle/field/KrMechDrone.h"
#include "client/clans/PlayerClan.h"
#include "client/clans/boss/KrClanBossData.h"
#include "client/effects/KrEffecstManager.h"
#include "client/game/GameOptions.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/KrItem.h"
#include "client/items/KrItemData.h"
#include "client/mech/view/KrMechView.h"
#include "client/mech/view/MechFinishes.h"
#include "client/mech/view/MechMelee.h"
#include "client/mech/view/MechTeases.h"
#include "client/mech/view/MechWeapons.h"
#include "client/sound/KrSoundManager.h"
#include "client/utils/IsOneOf.h"
#include "runtime/display/Clip.h"

#include <numbers>

namespace {
using Slots = KrMechStructure;
// Stands in for the number of shots when holdWeapon works out how long a beam weapon keeps its
// angle.
constexpr uint32_t BEAM_SHOTS = 8;
constexpr uint32_t CHARGE_TICKS = 30, FAST_CHARGE_TICKS = 25;
// muzzles tries mcFire1 to mcFire10; a graphic with more would not use the rest.
constexpr int MOST_MUZZLES = 10;
constexpr uint32_t TICKS_WITHOUT_HOVERING = 30;

/// Higher levels fire more rockets at a time.
ShotEffects::Barrage barrageOf(const KrItemData& item, std::string_view kind) {
    // The two special kinds ignore the level. For others the salvo grows from 4 rockets up to
    // level 6, to 6 up to level 14, 8 up to level 24 and 9 above that. Artillery uses the same
    // table.
    if (kind == "rocketMassive") return {.columns = 1, .rows = 1};
    if (kind == "rocketStraight") return {.columns = 3, .rows = 1};
    if (item.level <= 6) return {.columns = 2, .rows = 2};
    if (item.level <= 14) return {.columns = 3, .rows = 2};
    if (item.level <= 24) return {.columns = 4, .rows = 2};
    return {.columns = 3, .rows = 3};
}

std::string slotOf(const ShotPictures::Shot& shot) {
    return KrMechStructure::getEquipmentSlotByTypeAndID(shot.equipmentType, shot.equipmentID);
}
// Drones and the rest of the equipment are left out, as they have no weapon slot whose graphic
// could be turned or fired from.
bool isWeapon(const ShotPictures::Shot& shot) {
    return shot.equipmentType == Slots::SIDE_WEAPON || shot.equipmentType == Slots::TOP_WEAPON;
}
}

// The geometry and look of one shot, measured once by aim and then only read. Positions are in the
// coordinates of holder_main, with y growing downwards.
struct ShotPictures::Line {
    std::vector<Point> from;
    Point target;
    double distance = 0, offset = 0; // to the target; less than 0 when it stands higher
    bool flipped = false;
    bool isFast = false;
    // In degrees, as seen by a shooter facing right; aim mirrors it for a flipped one.
    double angle = 0;
    PerkShot look;
    // A reference, so a Line should not be kept for callbacks that run later; waveWand measures a
    // new one instead.
    const KrMechBattleData& attacker;
    Point first() const { return from.empty() ? Point{} : from.front(); }
};

// Keyed by the animation's effectType. Kinds that share a method are told apart inside it by that
// same text, so a new kind needs an entry here and perhaps a branch there.
const std::map<std::string_view, ShotPictures::Picture> ShotPictures::PICTURES{
    {"immediate1", &ShotPictures::fireAtOnce},
    {"immediate2", &ShotPictures::fireAtOnce},
    {"projectile", &ShotPictures::fireProjectiles},
    {"chargeProjectile", &ShotPictures::fireProjectiles},
    {"megaProjectile", &ShotPictures::fireMegaProjectile},
    {"grenade", &ShotPictures::throwGrenades},
    {"grenadePull", &ShotPictures::throwGrenades},
    {"rocket", &ShotPictures::fireRockets},
    {"rocketMassive", &ShotPictures::fireRockets},
    {"rocketStraight", &ShotPictures::fireRockets},
    {"artillery", &ShotPictures::fireArtillery},
    {"artilleryDiagonal", &ShotPictures::fireArtillery},
    {"beam", &ShotPictures::fireBeams},
    {"orb", &ShotPictures::fireOrb},
    {"heatBomb", &ShotPictures::fireOrb},
    {"energyBomb", &ShotPictures::fireOrb},
    {"shockWave", &ShotPictures::fireShockWave},
    {"flame", &ShotPictures::throwFlames},
    {"sword", &ShotPictures::strike},
    {"stomp", &ShotPictures::stomp},
    {"wand", &ShotPictures::waveWand},
    {"repair", &ShotPictures::repair},
};

// Both bar flags are set by fireOrb for the bombs and cleared here along with the chicken.
void ShotPictures::reset() { chickenProjectile = delayAttackerHeatBarRefresh = delayAttackerEnergyBarRefresh = false; }

void ShotPictures::show(const Shot& shot) {
    const auto picture = PICTURES.find(shot.animation.effectType);
    const auto& view = fight.getMechBattleData(fight.currentPlayerID)->mechView;
    // The attack must be ended even without a picture, or the turn would wait for an ending that
    // never comes.
    if (picture == PICTURES.end() || !view) return battle.hits->attackEnded(true); // nothing to see, but it hits
    view->teases->interrupt();                                                     // no weapon fires while it is thrown into the air
    // Moving parts belong to weapons in a slot. Both barrel and shotgun handle are addressed for
    // every weapon, while the launcher is limited to the grenade kinds.
    if (isWeapon(shot)) {
        const std::string slot = slotOf(shot);
        view->weapons->activateMachineGunBarrel(slot);
        view->weapons->activateShotgunHandle(slot);
        if (shot.animation.effectType.starts_with("grenade")) view->weapons->activateGrenadeLauncher(slot);
    }
    if (const auto& drone = fight.getMechBattleData(fight.currentPlayerID)->drone; drone && shot.equipmentType == Slots::DRONE) {
        // The drone stops bobbing while it fires, so its muzzles stay near the points measured
        // below.
        drone->haltVerticalMotion(TICKS_WITHOUT_HOVERING);
        drone->addOnHoldFrames(shot.animation.droneOnHoldFrames);
    }
    // Aiming is done twice on purpose: the first line gives the angle to turn to, and turning
    // moves the muzzles, so the second gives the points the shot really leaves from.
    holdWeapon(shot, aim(shot));
    const Line line = aim(shot); // the weapon may have turned
    ejectShells(shot, line);
    (this->*picture->second)(shot, line);
}

// From the muzzles to the target.

const Clip* ShotPictures::firingGraphic(const Shot& shot) const {
    const auto& mech = fight.getMechBattleData(fight.currentPlayerID);
    // Null when the drone has no entry here, and also for equipment that is neither drone nor
    // weapon. The callers then fall back to the torso or the first muzzle.
    if (shot.equipmentType == Slots::DRONE) return mech->drone ? mech->drone->droneGrpSub.get() : nullptr;
    const auto& item = isWeapon(shot) ? mech->mechView->holder(slotOf(shot))->item : nullptr;
    return item ? item->itemGrp.get() : nullptr;
}

std::vector<Point> ShotPictures::muzzles(const Shot& shot) const {
    const Clip* graphic = firingGraphic(shot);
    std::vector<Point> points;
    // Numbers may have gaps: with mcFire1 and mcFire3 the result has two points, in that order. A
    // muzzle's position is relative to its parent, so the parent's matrix is what carries it into
    // holder_main.
    for (int number = 1; graphic && number <= MOST_MUZZLES; ++number)
        if (const Node* muzzle = graphic->find("mcFire" + std::to_string(number)))
            points.push_back(muzzle->parent()->matrixTo(&battle.holder_main).apply(Point{muzzle->x(), muzzle->y()}));
    // Guarantees at least one point, on which first(), the beams and the projectiles rely.
    if (points.empty()) // fires from its middle
        points.push_back(battle.mechViews->torsoPosition(*fight.getMechBattleData(fight.currentPlayerID)->mechView));
    return points;
}

ShotPictures::Line ShotPictures::aim(const Shot& shot) const {
    const auto& attacker = fight.getMechBattleData(fight.currentPlayerID);
    const auto& defender = fight.getMechBattleData(fight.opponentPlayerID);
    Line line{.from = muzzles(shot), .look = lookOf(shot), .attacker = *attacker};
    const bool isDrone = shot.equipmentType == Slots::DRONE && attacker->drone && attacker->drone->droneGrp;
    // A negative horizontal scale means the picture is mirrored. The drone has its own scale and
    // is asked instead of the mech when it is the one firing.
    line.flipped = (isDrone ? attacker->drone->droneGrp->scaleX() : attacker->mechView->scaleX()) < 0;
    line.isFast = dataM->gameOptions->generalSpeedRatio() == GameOptions::GENERAL_SPEED_RATIO_DOUBLE;
    // Without a view of the defender the shot goes to the middle of its step at the height of the
    // first muzzle, which makes the offset 0 and the flight level.
    line.target = defender->mechView ? battle.mechViews->torsoPosition(*defender->mechView)
                                     : Point{KrScreenBattle::stepCentre(defender->currentStepVisual), line.first().y};
    line.distance = std::abs(line.first().x - line.target.x);
    line.offset = line.target.y - line.first().y;
    const double degrees = std::atan2(line.offset, line.target.x - line.first().x) * 180 / std::numbers::pi;
    // Mirrors the angle for a shooter facing left. A target 100 to the left and 100 lower gives
    // 135 degrees from atan2, and 180 - 135 = 45, the same as for a target 100 to the right and
    // 100 lower.
    line.angle = line.flipped ? 180 - degrees : degrees;
    return line;
}

void ShotPictures::holdWeapon(const Shot& shot, const Line& line) const {
    const std::string_view kind = shot.animation.effectType;
    // Only kinds that leave along the barrel turn the weapon. Thrown, melee and immediate ones
    // keep its pose.
    if (!isWeapon(shot) || !isOneOf(kind, {"projectile", "chargeProjectile", "rocket", "rocketMassive", "rocketStraight", "beam"})) return;
    const auto boss = dataM->myProfile()->clan->clanBossData;
    const bool isBoss = BattleTypeResolver::isClanBoss() && line.attacker.playerID == dataM->player2PlayerID;
    // A clan boss may have weapons that must not be turned. Other fighters, and a boss without
    // data, are not held back.
    if (isBoss && boss && !boss->allowWeaponFiringAngle) return;
    const auto barrage = barrageOf(shot.item, kind);
    // The weapon keeps its angle for as long as shots are leaving it: a level 10 rocket launcher
    // counts 3 x 2 = 6 shots, a beam 8, and projectiles one for each muzzle. The count is then
    // multiplied by the frames for a single shot.
    const uint32_t shots = kind.starts_with("rocket") ? barrage.columns * barrage.rows
                           : kind == "beam"           ? BEAM_SHOTS
                                                      : uint32_t(line.from.size());
    line.attacker.mechView->weapons->setWeaponFiringAngle(shot.equipmentType, shot.equipmentID, line.angle,
                                                          shots * MechWeapons::WEAPON_FIRING_ANGLE_STATIC_FRAMES);
}

void ShotPictures::ejectShells(const Shot& shot, const Line& line) const {
    // The side is chosen by comparing steps: a shooter on the higher step throws its shells right,
    // otherwise left.
    const std::string_view direction = fight.attacker().currentStepCode > fight.defender().currentStepCode ? "right" : "left";
    const Clip* graphic = firingGraphic(shot);
    const Node* breech = graphic ? graphic->find(shot.equipmentType == Slots::DRONE ? "mcCenter" : "mcTorso") : nullptr;
    // Shells leave from the body of the weapon or the centre of the drone; a graphic without that
    // point uses the first muzzle.
    const Point from = breech ? breech->parent()->matrixTo(&battle.holder_main).apply(breech->position()) : line.first();
    // Shells thrown at once: one in each wave, and as many waves as there are muzzles.
    if (!shot.animation.bulletShellsInstant.empty())
        effectsM->createSparksMC(*battle.holder_effects, {.type = shot.animation.bulletShellsInstant,
                                                          .at = from,
                                                          .countPerWave = 1,
                                                          .waves = uint32_t(line.from.size()),
                                                          .lifeTicks = 30,
                                                          .direction = direction});
    if (!shot.animation.bulletShellsFrames.empty()) {
        const auto ticks = int32_t(shot.animation.getHitSoundsLength);
        // At double speed the time is halved and rounded up, so 15 ticks become 8 and a single
        // tick stays 1 instead of vanishing.
        battle.mechViews->ejectBulletShells(shot.animation.bulletShellsFrames, line.isFast ? (ticks + 1) / 2 : ticks, from, direction);
    }
}

// The usual set for effects that fly. The ended callback is what finishes the attack, so an effect
// given these callbacks needs no other call to attackEnded.
ShotCallbacks ShotPictures::callbacks() {
    return {.launched = onEach(*battle.mechViews, &BattleMechViews::activateWeaponFeedbackAndSound),
            .hit = onEach(*battle.mechViews, &BattleMechViews::activateGetHit),
            .ended = onEnd([this] { battle.hits->attackEnded(true); })};
}

void ShotPictures::playSound(const WeaponAnimation& animation) const {
    if (!animation.sound.empty()) soundM->createSound(animation.sound);
}

ShotPictures::PerkShot ShotPictures::getAttackerPerkSpecialShotData(const WeaponAnimation& animation) const {
    const auto text = [](const WeaponAnimation::Text& value) { return std::string(value.value_or("")); };
    // A projectile takes precedence over a rocket when the animation has both; missing texts
    // become empty ones.
    PerkShot shot{.projectile = text(animation.projectile ? animation.projectile : animation.rocket),
                  .fireEffect = text(animation.fireEffect),
                  .hitEffect = "",
                  .colour = std::string(animation.effectColor),
                  .tailEffect = text(animation.tailEffect)};
    const auto perk = fight.itemOf(fight.attacker(), Slots::PERK);
    // Without the newer effects or a shots perk the weapon keeps its own look. The empty hitEffect
    // tells lookOf that no perk has stepped in.
    if (!dataM->newVisualEffects() || !perk || !perk->isShotsPerk()) return shot;

    const std::string_view kind = animation.effectType;
    shot.colour = "white";
    shot.hitEffect = "effect_getHit_snow1";
    if (kind == "immediate1") {
        shot.fireEffect += "_snow";
    } else if (kind == "immediate2") {
        shot.fireEffect = "shotgunFire_snow";
    } else if (isOneOf(kind, {"projectile", "chargeProjectile", "megaProjectile"})) {
        // The size is read from the weapon's own projectile before that name is replaced. "laser2"
        // gives 3, hence "snow_bullet3" and "snow_bulletFire3"; names not listed get 1.
        const std::string size = isOneOf(shot.projectile, {"bullet2", "laser1", "heat1"})                                 ? "2"
                                 : isOneOf(shot.projectile, {"bullet3", "bullet4", "laser2", "laser3", "heat2", "heat3"}) ? "3"
                                                                                                                          : "1";
        shot.projectile = "snow_bullet" + size;
        shot.fireEffect = "snow_bulletFire" + size;
    } else if (isOneOf(kind, {"orb", "energyBomb", "heatBomb"})) {
        shot.projectile = "orbWhite1";
        shot.fireEffect = "orbFireWhite1";
        shot.tailEffect = "orbTailWhite1";
    } else if (kind.starts_with("rocket") || kind.starts_with("artillery")) {
        // Built from the rocket's name itself, since shot.projectile may hold the other clip.
        shot.projectile = text(animation.rocket) + "_snow";
        shot.fireEffect = "snow_bulletFire1";
    } else if (kind.starts_with("grenade")) {
        shot.projectile = std::string(kind) + "_snow";
        shot.fireEffect = "snow_bulletFire1";
    } else if (!isOneOf(kind, {"beam", "stomp", "sword", "shockWave", "flame"})) {
        // Takes the hit effect back for kinds with no snow variant, so lookOf treats them as
        // unchanged by the perk.
        shot.colour = shot.hitEffect = "";
    }
    return shot;
}

/// The designed clips of newer effects, unless a perk has others.
ShotPictures::PerkShot ShotPictures::lookOf(const Shot& shot) const {
    PerkShot look = getAttackerPerkSpecialShotData(shot.animation);
    // A filled hitEffect means the perk has already chosen its clips, and adding "_new" to those
    // would name different ones.
    if (!dataM->newVisualEffects() || !look.hitEffect.empty()) return look;
    const std::string_view kind = shot.animation.effectType;
    const bool isRocket = kind.starts_with("rocket") || kind.starts_with("artillery");
    if (kind.starts_with("immediate")) look.fireEffect += "_new";
    if (isRocket) look.projectile += "_new";
    // Rockets and artillery explode whatever their damage type. For the rest, type 2 is heat, 3 is
    // energy and all others are shown as physical.
    look.hitEffect = isRocket                    ? "effect_explosionMedium1"
                     : shot.item.damageType == 2 ? "effect_getHit_heat1"
                     : shot.item.damageType == 3 ? "effect_getHit_energy1"
                                                 : "effect_getHit_phys1";
    return look;
}

// What flies.

/// The hit itself follows in the same tick.
void ShotPictures::fireAtOnce(const Shot& shot, const Line& line) {
    // The size comes from the animation's own name, not from line.look, where an added "_snow" or
    // "_new" would hide the final digit.
    const std::string_view fire = shot.animation.fireEffect.value_or("");
    const uint32_t size = fire.ends_with("3") ? 3 : fire.ends_with("2") ? 2 : 1;
    // Size 1 lasts 36 ticks and larger ones 38, halved to 18 and 19 at double speed. Muzzle fire
    // and sparks at the target share this length, so they stop together.
    const uint32_t ticks = (size == 1 ? 36 : 38) / (line.isFast ? 2 : 1);
    const bool isMachineGun = shot.animation.effectType == "immediate1";
    for (const Point& muzzle : line.from)
        if (isMachineGun)
            effectsM->createMachineGunFire(*battle.holder_effects, line.look.fireEffect, muzzle, size, line.flipped, ticks);
        else
            effectsM->createFireEffect(line.look.fireEffect, muzzle, line.flipped, 0, *battle.holder_effects);
    if (isMachineGun && dataM->newVisualEffects()) effectsM->createGetHitSparks(line.target, *battle.holder_effects, ticks);
    playSound(shot.animation);
    // A weapon with a row of hit sounds leaves feedback and hits to that sequence. Otherwise both
    // are triggered once, right here, with nothing flying in between.
    if (shot.animation.getHitSoundsLength > 0) return battle.mechViews->activateGetHitSounds(int32_t(shot.animation.getHitSoundsLength));
    battle.mechViews->activateWeaponFeedbackAndSound(fight.currentPlayerID, "", "");
    battle.mechViews->activateGetHit(fight.opponentPlayerID, "xAxisFront", true, false);
}

// The part all flying shots have in common. The caller still has to set the speed, and may change
// distance and offset.
ShotEffects::Flight ShotPictures::flightOf(const Shot& shot, const Line& line) const {
    return {.attackerID = fight.currentPlayerID,
            .defenderID = fight.opponentPlayerID,
            .clip = line.look.projectile,
            .muzzleEffect = line.look.fireEffect,
            .impactEffect = line.look.hitEffect,
            .sound = shot.animation.sound,
            .flipped = line.flipped,
            .distance = line.distance,
            .offset = line.offset};
}

void ShotPictures::fireProjectiles(const Shot& shot, const Line& line) {
    uint32_t delay = 0;
    if (shot.animation.effectType == "chargeProjectile") {
        // The shot waits for the charge to build up: 30 ticks, or 25 at double speed. A plain
        // projectile starts with no delay.
        delay = line.isFast ? FAST_CHARGE_TICKS : CHARGE_TICKS;
        effectsM->createEnergyChargeMC(
            *battle.holder_effects,
            {.at = line.first(), .radius = line.isFast ? 50.0 : 70.0, .speed = line.isFast ? 10.0 : 7.0, .colour = line.look.colour});
        soundM->createSound("chargeEnergy");
    }
    auto flight = flightOf(shot, line);
    // Speed is distance per tick, so a target 480 away is reached in 6 ticks, or in 4 at double
    // speed.
    flight.speed = line.isFast ? 120.0 : 80.0;
    flight.delayStep = line.isFast ? 4U : 6U;
    effectsM->createProjectileShots(*battle.holder_effects, flight, delay, line.from, callbacks());
}

void ShotPictures::fireMegaProjectile(const Shot& shot, const Line& line) {
    auto flight = flightOf(shot, line);
    flight.speed = 40;
    effectsM->createMegaProjectile(*battle.holder_effects, flight, line.look.tailEffect, line.from, callbacks());
}

void ShotPictures::throwGrenades(const Shot& shot, const Line& line) {
    const bool isPull = shot.animation.effectType == "grenadePull";
    // Grenades have a fixed flight time instead of a fixed speed: 32 ticks, or 42 for the pulling
    // kind, halved at double speed. Over a distance of 480 a plain grenade therefore moves 15 per
    // tick, or 30 when fast.
    const double ticks = (isPull ? 42 : 32) / (line.isFast ? 2 : 1);
    auto flight = flightOf(shot, line);
    // A pulling grenade lands past the target. The push is added before the speed is worked out,
    // so the longer way still takes the same time.
    if (isPull) flight.distance += GRENADE_PULL_EXPLOSION_X_PUSH;
    flight.speed = flight.distance / ticks;
    flight.delayStep = 6;
    effectsM->createProjectileShots(*battle.holder_effects, flight, 0, line.from, callbacks());
}

void ShotPictures::fireRockets(const Shot& shot, const Line& line) {
    auto barrage = barrageOf(shot.item, shot.animation.effectType);
    barrage.from = {line.first().x, line.first().y + 10};
    // Straight rockets all start from one point; the others are set 10 apart vertically.
    barrage.spacing = {0, shot.animation.effectType == "rocketStraight" ? 0.0 : 10.0};
    auto flight = flightOf(shot, line);
    // With y growing downwards, this moves the aim 35 higher.
    flight.offset -= 35;
    // Rockets start slowly and gain speed through the acceleration, unlike projectiles with their
    // even flight.
    flight.speed = line.isFast ? 2.0 : 1.0;
    flight.acceleration = line.isFast ? 6.0 : 3.0;
    flight.delayStep = line.isFast ? 3U : 4U;
    effectsM->createRocketBarrage(*battle.holder_effects, flight, barrage, callbacks());
}

void ShotPictures::fireArtillery(const Shot& shot, const Line& line) {
    const bool isDiagonal = shot.animation.effectType == "artilleryDiagonal";
    auto barrage = barrageOf(shot.item, shot.animation.effectType);
    barrage.from = line.first();
    // Columns are 12 apart; the diagonal kind is shifted by 12 in height as well. Artillery is
    // also given the target itself, besides the distance.
    barrage.spacing = {12, isDiagonal ? 12.0 : 0.0};
    auto flight = flightOf(shot, line);
    flight.speed = line.isFast ? 80.0 : 40.0;
    flight.delayStep = line.isFast ? 3U : 4U;
    effectsM->createArtilleryBarrage(*battle.holder_effects, flight, barrage, line.target, isDiagonal, callbacks());
}

/// The first muzzle's beam is the one that hits.
void ShotPictures::fireBeams(const Shot& shot, const Line& line) {
    // Counts down so the main beam, number 0, is created last. With three muzzles, 2 and 1 only
    // charge, and just the main one has callbacks, so the hit and the end of the attack happen
    // once.
    for (size_t muzzle = line.from.size(); muzzle-- > 0;) {
        const bool isMain = muzzle == 0;
        const BeamEffects::Beam beam{.shape = shot.animation.effectShape.value_or("straight"),
                                     .colour = line.look.colour,
                                     .size = shot.animation.size.value_or(1),
                                     .chargeOnly = !isMain,
                                     .fast = line.isFast,
                                     .flipped = line.flipped,
                                     .angle = line.angle};
        if (!isMain) {
            effectsM->createFireBeam(*battle.holder_effects, beam, line.from[muzzle]);
            continue;
        }
        // The animation is captured by reference and read when the beam fires, so it has to
        // outlive the charging.
        effectsM->createFireBeam(*battle.holder_effects, beam, line.from[muzzle],
                                 onEnd([this, &animation = shot.animation] { playSound(animation); }), onEnd([this] { hitBySword(); }));
    }
}

// The orb's counterpart of flightOf, with a tail and colour in addition; the shock wave uses it
// unchanged.
OrbEffects::Orb ShotPictures::orbOf(const Shot& shot, const Line& line) const {
    return {.attackerID = fight.currentPlayerID,
            .defenderID = fight.opponentPlayerID,
            .clip = line.look.projectile,
            .muzzleEffect = line.look.fireEffect,
            .tailClip = line.look.tailEffect,
            .colour = line.look.colour,
            .sound = shot.animation.sound,
            .flipped = line.flipped,
            .distance = line.distance,
            .offset = line.offset};
}

void ShotPictures::fireOrb(const Shot& shot, const Line& line) {
    const std::string_view kind = shot.animation.effectType;
    auto told = callbacks();
    told.hit = {}; // its burst is what hits
    // Assigned on every orb, so a plain one also clears what an earlier bomb has set.
    delayAttackerHeatBarRefresh = kind == "heatBomb";
    delayAttackerEnergyBarRefresh = kind == "energyBomb";
    const auto blast = kind == "heatBomb"     ? OrbEffects::Blast::Heat
                       : kind == "energyBomb" ? OrbEffects::Blast::Energy
                                              : OrbEffects::Blast::Orb;
    auto orb = orbOf(shot, line);
    // An orb flies half a step beyond the target, while the bombs burst halfway: at a distance of
    // 400 a bomb goes 200.
    orb.distance = kind == "orb" ? line.distance + KrScreenBattle::FLOOR_STEP_SIZE / 2 : line.distance / 2;
    effectsM->createOrb(*battle.holder_effects, orb, blast, line.first(), std::move(told));
}

void ShotPictures::fireShockWave(const Shot& shot, const Line& line) {
    effectsM->createShockWave(*battle.holder_effects, orbOf(shot, line), line.from, callbacks());
}

void ShotPictures::throwFlames(const Shot& shot, const Line& line) {
    soundM->createSound("flameThrower");
    effectsM->activateFlameThrower(*battle.holder_effects,
                                   {.defenderID = fight.opponentPlayerID,
                                    .from = line.first(),
                                    .direction = line.flipped ? -1.0 : 1.0,
                                    .distance = shot.item.rangeAddon > 1 ? 350 : KrScreenBattle::FLOOR_STEP_SIZE,
                                    .fireEffect = line.look.fireEffect},
                                   callbacks());
}

// From close up.

void ShotPictures::strike(const Shot& shot, const Line& line) {
    // The flag is read and cleared in one go, so a jump applies to this strike alone and the next
    // one is made standing.
    if (std::exchange(battle.shots->lastMeleeJumpAttack, false)) return leap(shot.equipmentID);
    line.attacker.mechView->melee->activateSword(shot.equipmentID, onEnd([this] { hitBySword(); }));
}

void ShotPictures::leap(uint32_t sword) {
    const auto attacker = fight.getMechBattleData(fight.currentPlayerID);
    // Both steps are set to the landing place before the finish starts, because its target, the
    // camera and the markers below are worked out from them.
    attacker->currentStepVisual = attacker->currentStepCode = fight.turnData.get_step(fight.currentSide());
    attacker->mechView->finishes->activateFinish7(sword, KrScreenBattle::stepCentre(attacker->currentStepVisual),
                                                  onEnd([this] { hitBySword(); }));
    battle.camera->follow();
    for (const uint32_t side : {1, 2}) battle.scenery->refreshMechCodeStepMarker(side);
}

// Also the end of a main beam and of a leap. The hit comes before attackEnded, so the defender
// reacts before the battle moves on.
void ShotPictures::hitBySword() {
    battle.mechViews->activateGetHit(fight.opponentPlayerID, "xAxisFront", false, true);
    battle.scenery->createEarthQuake();
    battle.hits->attackEnded(true);
}

void ShotPictures::stomp(const Shot&, const Line& line) {
    // The rest of the attack is left to BattleMovement, so attackEnded is not called from here.
    line.attacker.mechView->melee->activateStomp(onEnd([this] { battle.movement->stompRegularAnimDone(); }));
}

void ShotPictures::waveWand(const Shot& shot, const Line& line) {
    // Runs later, when the arm is up and the caller's shot may be gone. The item is therefore held
    // by a Ref and the ID copied; the animation is a reference and must live that long.
    const auto swing = [this, item = Ref<const KrItemData>(&shot.item), &animation = shot.animation, wand = shot.equipmentID] {
        const Shot skull{*item, animation, Slots::SIDE_WEAPON, wand};
        const Line way = aim(skull); // from the raised wand
        auto flight = flightOf(skull, way);
        flight.speed = way.isFast ? 60 : 30;
        // Just the first muzzle throws a skull, even when the wand has several. These callbacks
        // end the attack, not the end of the swing.
        effectsM->createProjectileShots(*battle.holder_effects, flight, 0, {way.first()}, callbacks());
    };
    line.attacker.mechView->melee->activateWand(shot.equipmentID, onEnd(swing));
}

void ShotPictures::repair(const Shot&, const Line& line) {
    soundM->createSound("droneRepair");
    // The beam goes from the muzzle to the attacker's own torso, so there is no hit to report,
    // only the end of the action.
    effectsM->createRepairBeam(*battle.holder_effects, line.first(), battle.mechViews->torsoPosition(*line.attacker.mechView),
                               onEnd([this] { battle.hits->attackEnded(true); }));
}
