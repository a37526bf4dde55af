/*
 * Runs what can hurt the player's mech on the mission map: turrets, the shots they fire, and
 * floors that flare up. A turret that is ready and has the mech in range adds a shot to the shared
 * shot list; the shot handler then moves that list on and drops whatever has hit or run out. Shots
 * and floors both end in damagePlayer, which takes the hit points off and shows the hit. Turrets
 * and floors keep only their square and read weapon and damage from the grid when they act, so
 * they have to be removed before their square is emptied.
 */
#include "client/missions/map/MapHazards.h"

#include "client/battle/WeaponAnimations.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/effects/KrEffecstManager.h"
#include "client/game/GameOptions.h"
#include "client/game/KrDataManager.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/missions/KrScreenMissionBaseMap.h"
#include "client/missions/MissionMapObjects.h"
#include "client/missions/map/MapMechValues.h"
#include "client/missions/map/MapObjects.h"
#include "client/missions/map/MapPlayer.h"
#include "client/sound/KrSoundManager.h"
#include "client/utils/VectorMath.h"
#include "runtime/base/Chance.h"

namespace {
constexpr double SHOT_SPEED = 5, SHOTS_HIT_DISTANCE = 30, SHOT_SCALE = 0.6;
constexpr int32_t SHOT_FRAMES = 100;
constexpr uint32_t PLAYER_DAMAGE_FROM_FLOORS_COOLDOWN_FRAMES = 3;

double distance(Point a, Point b) { return getVectorSize(a.x - b.x, a.y - b.y); }

/// A mech's body is hit wherever it stands, from its feet to its head.
bool hits(Point shot, Point feet) {
    constexpr double BODY_HEIGHT = 40;
    return distance(shot, {feet.x, std::clamp(shot.y, feet.y - BODY_HEIGHT, feet.y)}) <= SHOTS_HIT_DISTANCE;
}

/// Of a shot that flies into a turret's direction.
struct Course {
    Point speed;
    double rotation;
};
// Anything that is neither down nor left flies to the right.
Course courseOf(std::string_view direction) {
    if (direction == KrBaseMapTurret::DIRECTION_DOWN) return {{0, SHOT_SPEED}, 90};
    return direction == KrBaseMapTurret::DIRECTION_LEFT ? Course{{-SHOT_SPEED, 0}, 180} : Course{{SHOT_SPEED, 0}, 0};
}
}

void MapHazards::reset() {
    // Shot clips were put on the map here, so they are taken off here. The clips of turrets and
    // floors come from the caller, and only their records are dropped.
    for (const KrBaseMapShot& shot : _mapShots) shot.grp->removeFromParent();
    _mapShots.clear();
    _mapTurrets.clear();
    _mapDamageFloors.clear();
    _playerDamageFromFloorsCooldown = 0;
}

void MapHazards::addTurret(MapSquare square, const Ref<Clip>& grp) {
    _mapTurrets.push_back(make<KrBaseMapTurret>(square, grid.objectAt(square)->direction.value_or(KrBaseMapTurret::DIRECTION_DOWN), grp));
}

/// The floors of a map flare up in a wave that runs across it.
void MapHazards::addDamageFloor(MapSquare square, const Ref<Clip>& grp) {
    const MissionMapObject& floor = *grid.objectAt(square);
    // The delay makes the wave: row 2, column 3 starts after 20 frames, and the next square to the
    // right or below 4 frames later.
    const KrBaseMapDamageFloor::Cycle cycle{.cooldownFrames = uint32_t(floor.cooldown.value_or(0)),
                                            .damageFrames = uint32_t(floor.damageFrames.value_or(0)),
                                            .delayFrames = uint32_t(4 * (square.row + square.column))};
    _mapDamageFloors.push_back(make<KrBaseMapDamageFloor>(square, cycle, grp));
}

void MapHazards::removeTurret(MapSquare square) {
    std::erase_if(_mapTurrets, [=](const auto& turret) { return turret->square == square; });
}

// Shots.

void MapHazards::turretsHandler() {
    const auto mech = map.player->playerMech;
    for (const auto& turret : _mapTurrets) {
        turret->onEnterFrameTrigger();
        // Turrets tick even while there is no mech; only firing needs one.
        if (mech && turret->canFire() && turret->isInFiringRange(mech->position())) createTurretShot(*turret);
    }
}

void MapHazards::createTurretShot(KrBaseMapTurret& turret) {
    const MissionMapObject& object = *grid.objectAt(turret.square);
    const WeaponAnimation* weapon = animationDB(object.weaponAnimation.value_or(""));
    // Leaves before turretFired, so a turret without a known weapon is not marked as having fired.
    if (!weapon) return;
    const Point from = turret.muzzle();
    const auto [speed, rotation] = courseOf(turret.direction);
    turret.turretFired();
    // The addon grows with the mission's slot: damage 10 with an addon of 2 makes 16 in slot 3. A
    // negative addon counts as none.
    const double addon = object.damageAddonPerMission.value_or(0) * map.mission().currentMissionSlot();
    const KrBaseMapShot shot{.grp = externalAssetsM->getAsset("general", weapon->projectile.value_or("")),
                             .damage = uint32_t(object.damage.value_or(0)) + toUint32(std::max(addon, 0.0)),
                             .speed = speed,
                             .framesLeft = SHOT_FRAMES};
    shot.grp->setPosition(from);
    shot.grp->setRotation(rotation);
    shot.grp->setScale(SHOT_SCALE);
    map.mcMapEffectsHolder.addChild(shot.grp);
    _mapShots.push_back(shot);
    map.playSound(weapon->sound, 1);
    effectsM->createFireEffect("laserFire1", from, false, rotation, map.mcMapEffectsHolder);
}

/// At double speed a shot is twice as fast, and comes as far.
bool MapHazards::moveShot(KrBaseMapShot& shot) const {
    if (shot.framesLeft <= 0) return false;
    // The ratio scales step and lifetime alike: 100 moves of 5 pixels or 50 moves of 10 both cover
    // 500.
    const int32_t ratio = dataM->gameOptions->generalSpeedRatio() == GameOptions::GENERAL_SPEED_RATIO_DOUBLE ? 2 : 1;
    shot.grp->moveBy(shot.speed.x * ratio, shot.speed.y * ratio);
    shot.framesLeft -= ratio;
    return true;
}

void MapHazards::turretShotsHandler() {
    // The list is emptied first and the survivors are put back, so nothing is erased while the
    // loop runs over it.
    for (KrBaseMapShot& shot : std::exchange(_mapShots, {})) {
        const bool isFlying = moveShot(shot);
        // Tested after the move, and also for a shot whose frames have run out, which can still
        // hit on its last tick.
        const bool isHit = map.player->isOnMap() && hits(shot.grp->position(), map.player->playerMech->position());
        if (isHit) {
            map.objects->createExplosion(shot.grp->position());
            damagePlayer(shot.damage);
        }
        if (isFlying && !isHit)
            _mapShots.push_back(shot);
        else
            shot.grp->removeFromParent();
    }
}

// Floors.

void MapHazards::damageFloorsHandler() {
    // Floors and cooldown both stand still meanwhile, so the wave keeps its rhythm.
    if (!map.objects->isMapInteractable()) return;
    if (_playerDamageFromFloorsCooldown > 0) --_playerDamageFromFloorsCooldown;
    for (const auto& floor : _mapDamageFloors) {
        floor->onEnterFrameTrigger();
        if (!floor->isDealingDamage()) continue;
        if (floor->isFirstDamageFrame()) effectsM->createFlame(map.mcMapEffectsHolder, "flame1", floor->grp->position(), 100, false, 2, 13);
        const auto mech = map.player->playerMech;
        const bool isOnIt = mech && std::abs(mech->x() - floor->grp->x()) <= floor->grp->width() / 2 &&
                            std::abs(mech->y() - floor->grp->y()) <= floor->grp->height() / 2;
        // The cooldown is restarted only after the loop, so overlapping floors all hurt in the
        // same tick.
        if (isOnIt && _playerDamageFromFloorsCooldown == 0) damagePlayer(uint32_t(grid.objectAt(floor->square)->damage.value_or(0)));
    }
    // Restarts whether or not anyone was hurt. Set to 3, it falls to 2, 1 and 0 on the following
    // ticks, so floors can hurt on every third one.
    if (_playerDamageFromFloorsCooldown == 0) _playerDamageFromFloorsCooldown = PLAYER_DAMAGE_FROM_FLOORS_COOLDOWN_FRAMES;
}

void MapHazards::damagePlayer(uint32_t amount) {
    // Both the stats and the mech's position are needed below, so nothing happens without a mech
    // on the map.
    if (!map.player->isOnMap()) return;
    map.mechValues->damageCurrentMech(amount);
    const Point at = map.player->playerMech->position();
    if (dataM->getGeneralSetting("newVisualEffectsEnabled", 0).toInt() == 1)
        effectsM->createGetHitSparks(at, map.mcMapEffectsHolder, 1, 0.7);
    else
        map.objects->createSparks({.at = at, .countPerWave = 1, .waves = 4, .direction = "up", .colour = "orange"});
    map.playSound("getHit" + std::to_string(1 + chance(3)));
}
