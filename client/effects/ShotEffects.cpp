/*
 * Launches bullets, grenades, rockets and artillery shells and flies them to their targets. Each
 * create method works out the starting places, makes one Volley for all shots and adds an effect
 * per place, with delays that set the shots apart. In flight a shot tells the volley of its hit,
 * shows its impact and then arrives. Projectiles follow a straight line, with an arc on top for
 * grenades, while artillery climbs to a ceiling and comes down on its target. The mega projectile
 * reuses the projectiles and schedules its trail ahead through the manager.
 */
#include "client/effects/ShotEffects.h"

#include "client/effects/FlyingShot.h"
#include "client/effects/KrEffecstManager.h"
#include "client/game/KrDataManager.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "runtime/base/Chance.h"

#include <numbers>

namespace {
constexpr double DEGREES = 180 / std::numbers::pi;
constexpr ExplosionEffects::Explosion IMPACT{.count = 1, .spread = 3, .size = 30, .growth = 15, .growthTicks = 6};
constexpr ExplosionEffects::Explosion SHELL_IMPACT{.count = 4, .spread = 3, .size = 30, .growth = 15, .growthTicks = 6};

Ref<Clip> makeShot(std::string_view clip) { return KrExternalAssetsManager::gi()->getAsset("general", clip); }

// Copies the names, since the volley is still in use when the caller's views may be gone.
Ref<Volley> volleyOf(const ShotEffects::Flight& flight, size_t shots, ShotCallbacks callbacks) {
    return make<Volley>(Volley::Look{.attackerID = flight.attackerID,
                                     .defenderID = flight.defenderID,
                                     .sound = std::string(flight.sound),
                                     .muzzleEffect = std::string(flight.muzzleEffect),
                                     .flipped = flight.flipped},
                        shots, std::move(callbacks));
}

/// A bullet, bolt, grenade or rocket. It keeps to the straight line to its target; a grenade rises above it and comes back.
class KrEffectProjectile final : public FlyingShot {
public:
    KrEffectProjectile(const Ref<Volley>& volley, Container& holder, const ShotEffects::Flight& flight, Point from, uint32_t delay)
        : FlyingShot(volley, holder, makeShot(flight.clip), from, delay), _impactEffect(flight.impactEffect),
          _speed(flight.speed * volley->direction()), _acceleration(flight.acceleration * volley->direction()),
          _distance(flight.distance * volley->direction()), _offset(flight.offset), _grenade(clip->find("mcGrenade")) {
        // Distance is unsigned here, so the slope is worked out as if shooting to the right and
        // then turned over by the direction: offset 100 at distance 100 gives 45 degrees, or -45
        // the other way.
        const double slope = std::atan2(flight.offset, flight.distance) * DEGREES;
        clip->setRotation(slope * volley->direction());
        if (flight.flipped) clip->setScaleX(-clip->scaleX());
        // Estimated from the starting speed. At least one tick, which also keeps the divisions
        // below from dividing by zero.
        const double ticks = flight.speed > 0 ? std::max(1.0, flight.distance / flight.speed) : 1;
        // The grenade is level halfway and ends at the opposite angle: from -45 over 30 ticks it
        // turns by 3 a tick and reaches 45.
        if (_grenade) _turnChange = -_grenade->rotation() / (ticks / 2);
        // The rise is used up after half the flight. Over 30 ticks it changes by 1 a tick, so the
        // height peaks at -105 and is back at 0 after 29.
        _riseChange = -FIRST_RISE / (ticks / 2);
    }

private:
    static constexpr double FIRST_RISE = -15; // pixels a tick

    void launch() override { leaveWeapon("xAxisFront", volley->look.flipped, 0); }
    void fly(int tick) override {
        burn(tick);
        if (reaches(_distance, _speed)) return hit();
        clip->setX(clip->x() + _speed);
        _speed += _acceleration;
        // Sets y anew from x, so x has to move first. The grenade's height is then added to the
        // fresh line in full and does not pile up from tick to tick.
        clip->setY(_offset * clip->x() / _distance);
        if (!_grenade) return;
        _rise += _riseChange;
        _height += _rise;
        clip->moveBy(0, _height);
        _grenade->setRotation(_grenade->rotation() + _turnChange);
    }
    void hit() {
        clip->setX(_distance);
        // Only the last shot of the volley asks for the hit sound, so that a salvo does not play
        // it many times over.
        volley->hit("xAxisFront", false, volley->isLast());
        const auto effects = KrEffecstManager::gi();
        // Random size, from 0.9 to 1.3, and random angle keep repeated hits from looking alike.
        if (KrDataManager::gi()->newVisualEffects() && !_impactEffect.empty())
            effects->addAnimatedEffect(_impactEffect, *holder, place(), {.scale = 0.9 + 0.4 * chance(), .rotation = 360 * chance()});
        else
            effects->createExplosion(place(), *holder, IMPACT);
        arrive();
    }

    std::string _impactEffect;
    double _speed, _acceleration, _distance, _offset;
    // Points into the clip, which owns it; null for shots that are not grenades.
    Node* _grenade;
    double _rise = FIRST_RISE, _height = 0, _riseChange = 0, _turnChange = 0;
};

/// Climbs out of sight and falls on its target; a diagonal one strikes from behind.
class KrEffectArtillery final : public FlyingShot {
public:
    // The speed must be above 0, or the shell never gets to its ceiling. A diagonal one moves by
    // 0.66 of it on both axes: 30 becomes 19.8 each way, about 28 along its path.
    KrEffectArtillery(const Ref<Volley>& volley, Container& holder, const ShotEffects::Flight& flight, Point from, Point target,
                      bool diagonal, uint32_t delay)
        : FlyingShot(volley, holder, makeShot(flight.clip), from, delay), _impactEffect(flight.impactEffect), _target(target),
          _diagonal(diagonal), _speed(flight.speed * (diagonal ? 0.66 : 1)) {
        clip->setRotation(!diagonal ? -90 : flight.flipped ? -135 : -45);
    }

private:
    static constexpr double CEILING_Y_POS_REGULAR = 1200, CEILING_Y_POS_DIAGONAL = 850; // above its start

    void launch() override { leaveWeapon("yAxis", false, clip->rotation()); }
    void fly(int tick) override {
        burn(tick);
        _falls ? fall() : climb();
    }
    void climb() {
        const double side = volley->direction();
        clip->moveBy(_diagonal ? _speed * side : 0, -_speed);
        // Heights are negative and count from the shell's own start, not from the floor.
        if (clip->y() >= -(_diagonal ? CEILING_Y_POS_DIAGONAL : CEILING_Y_POS_REGULAR)) return;
        _falls = true;
        if (!_diagonal) {
            // Out of sight it can jump: it keeps its height, moves straight above the target and
            // points down.
            clip->setX(_target.x);
            clip->setRotation(90);
            return;
        }
        // Counts the ticks of the fall, then starts as many steps beyond the target, since the
        // shell moves equally on both axes. With speed 20 and target.y 50 that is 900 / 20 = 45
        // ticks, so it starts 900 pixels past target.x and comes back.
        const double ticks = std::ceil((CEILING_Y_POS_DIAGONAL + _target.y) / _speed);
        clip->setPosition(_target.x + ticks * _speed * side, -CEILING_Y_POS_DIAGONAL);
        clip->setRotation(side > 0 ? 135 : 45);
    }
    void fall() {
        // Looks one step ahead, so the shell strikes before it would pass the target's height.
        if (clip->y() + _speed < _target.y - INEXACTNESS) return clip->moveBy(_diagonal ? -_speed * volley->direction() : 0, _speed);
        volley->hit(_diagonal ? "xAxisBack" : "yAxis", false, true);
        const auto effects = KrEffecstManager::gi();
        // The target counts from the start, so adding the effect's own position gives the place in
        // the holder. The impact is exactly there, even if the clip is still a step away.
        const Point at{x() + _target.x, y() + _target.y};
        if (!_impactEffect.empty())
            effects->addAnimatedEffect(_impactEffect, *holder, at, {.rotation = 360 * chance()});
        else
            effects->createExplosion(at, *holder, SHELL_IMPACT);
        arrive();
    }

    std::string _impactEffect;
    Point _target; // from where it starts
    bool _diagonal, _falls = false;
    double _speed;
};

/// Row by row, side by side.
std::vector<Point> placesOf(const ShotEffects::Barrage& barrage) {
    std::vector<Point> from;
    for (uint32_t row = 0; row < barrage.rows; ++row)
        for (uint32_t column = 0; column < barrage.columns; ++column) {
            // Three columns give -1.5, -0.5 and 0.5 spacings. Rows repeat the same places, and
            // differ only in the delay that their later index brings.
            const double place = column - barrage.columns / 2.0;
            from.push_back({barrage.from.x + place * barrage.spacing.x, barrage.from.y + place * barrage.spacing.y});
        }
    return from;
}
}

void ShotEffects::createProjectileShots(Container& holder, const Flight& flight, uint32_t firstDelay, const std::vector<Point>& from,
                                        ShotCallbacks callbacks) {
    const auto volley = volleyOf(flight, from.size(), std::move(callbacks));
    // With a first delay of 5 and a step of 3, the third shot waits 11 ticks.
    for (uint32_t shot = 0; shot < from.size(); ++shot)
        effectsM->addEffect(make<KrEffectProjectile>(volley, holder, flight, from[shot], firstDelay + shot * flight.delayStep));
}

void ShotEffects::createRocketBarrage(Container& holder, const Flight& flight, const Barrage& barrage, ShotCallbacks callbacks) {
    createProjectileShots(holder, flight, 0, placesOf(barrage), std::move(callbacks));
}

void ShotEffects::createArtilleryBarrage(Container& holder, const Flight& flight, const Barrage& barrage, Point target, bool diagonal,
                                         ShotCallbacks callbacks) {
    const auto from = placesOf(barrage);
    const auto volley = volleyOf(flight, from.size(), std::move(callbacks));
    // The way from the barrage's middle is the same for all shells, so their impacts are spread
    // just like their starts.
    const Point way{target.x - barrage.from.x, target.y - barrage.from.y};
    for (uint32_t shell = 0; shell < from.size(); ++shell)
        effectsM->addEffect(make<KrEffectArtillery>(volley, holder, flight, from[shell], way, diagonal, shell * flight.delayStep));
}

/// The trail is as fast as the shot.
void ShotEffects::createMegaProjectile(Container& holder, const Flight& flight, std::string_view trailEffect,
                                       const std::vector<Point>& from, ShotCallbacks callbacks) {
    constexpr double SPEED = 40;
    // Works on a copy. Steady speed and no delays let the trail be computed ahead without watching
    // the shots.
    auto mega = flight;
    mega.speed = SPEED;
    mega.acceleration = 0;
    mega.delayStep = 0;
    mega.impactEffect = "";
    createProjectileShots(holder, mega, 0, from, std::move(callbacks));
    // The trail follows the first shot, so there must be one.
    if (from.empty() || trailEffect.empty()) return;
    const auto jitter = [] { return chance() * 20 - 10; };
    // Rounded up: 500 pixels give 13 pieces, the last at 520. Each is due in the tick of its own
    // number, 40 pixels further on, and the height is shared out evenly over the pieces.
    const auto steps = size_t(std::ceil(flight.distance / SPEED));
    for (size_t step = 1; step <= steps; ++step)
        effectsM->addCreateOnNextFrameData(step, {.effectName = std::string(trailEffect),
                                                  .holder = Ref<Container>(&holder),
                                                  .at = {from[0].x + double(step) * SPEED * (flight.flipped ? -1 : 1) + jitter(),
                                                         from[0].y + flight.offset * double(step) / double(steps) + jitter()},
                                                  .rotation = std::ceil(360 * chance())});
}
