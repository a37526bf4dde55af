/*
 * Flies orbs and shock waves across the battlefield and shows how orbs and bombs burst. The create
 * methods turn one description into a Volley, which all its shots share, and hand a flying effect
 * per shot to the effects manager, which steps them from then on. In flight a shot first checks
 * whether it reaches its distance in this tick. Until then it moves on; once there it shows an
 * explosion, reports the hit to the volley and, last of all, arrives. The shots call back into the
 * manager for their tails and blasts, so some public methods below serve them.
 */
#include "client/effects/OrbEffects.h"

#include "client/battle/KrScreenBattle.h"
#include "client/battle/field/BattleMechViews.h"
#include "client/effects/FlyingShot.h"
#include "client/effects/KrEffecstManager.h"
#include "client/effects/ScheduledEffect.h"
#include "client/game/GameOptions.h"
#include "client/game/KrDataManager.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/sound/KrSoundManager.h"
#include "runtime/base/Chance.h"

namespace {
constexpr uint32_t TICKS_BETWEEN_WAVES = 10;
constexpr double WAVE_SPEED = 35;
constexpr double TAIL_DISTANCE = 10;
// The floor is at y 0 of the holder and heights above it are negative, so an orb rolls at y -10.
constexpr double FLOOR_DISTANCE = 10; // of what rolls

// The limits are exclusive: 249 pixels give 10 a tick, 250 give 15, and 1000 or more give 35,
// which keeps long flights short.
uint32_t setOrbSpeedByDistance(double distance) { return distance < 250 ? 10 : distance < 500 ? 15 : distance < 1000 ? 20 : 35; }

/// An orb or a wave: its tail follows it, one piece every other tick.
class TailedShot : public FlyingShot {
protected:
    // Speed and distance take the sign of the volley's direction here, so subclasses add and
    // compare them without asking which way the shot goes. The tail's name is copied because the
    // shot holds only a view, which need not last as long as the flight.
    TailedShot(const Ref<Volley>& volley, Container& holder, const OrbEffects::Orb& shot, Point from, uint32_t delay, double speed)
        : FlyingShot(volley, holder, KrExternalAssetsManager::gi()->getAsset("general", shot.clip), from, delay),
          speed(speed * volley->direction()), distance(shot.distance * volley->direction()), tailClip(shot.tailClip) {
        // Negating keeps whatever size the clip already has.
        if (shot.flipped) clip->setScaleX(-clip->scaleX());
    }
    void launch() override {
        leaveWeapon("xAxisBack", volley->look.flipped, 0);
        if (auto* fire = clip->find<Clip>("mcFire"); fire && fire->hasLabel("animOn")) fire->playFrom("animOn");
    }
    // Meant to be called once a tick: the cooldown alternates between 0 and 1, so the first call
    // lays a piece and the second only counts down. Without a tail clip nothing is laid.
    void leaveTail() {
        if (_tailEffectCooldown > 0) return void(--_tailEffectCooldown);
        _tailEffectCooldown = 1;
        // Ten pixels behind the shot: at x 300 the piece lies at 290 for direction 1, and at 310
        // for -1.
        if (!tailClip.empty()) createTail({place().x - TAIL_DISTANCE * volley->direction(), place().y});
    }
    virtual void createTail(Point at) = 0;

    const double speed, distance;
    const std::string tailClip;

private:
    int _tailEffectCooldown = 0;
};

// One piece of an orb's tail, which shrinks where it was dropped while the orb rolls on.
class KrEffectOrbTail final : public ScheduledEffect {
public:
    KrEffectOrbTail(std::string_view clipName, Point at) : ScheduledEffect(clipName, at) {}

private:
    void step(int tick) override {
        constexpr int TICKS = 8;
        // From a scale of 1, eight steps leave 0.04. A ninth would go below zero and mirror the
        // clip, so the effect ends instead.
        constexpr double SHRINKING = 0.12;
        tick < TICKS ? setScale(scaleX() - SHRINKING) : end();
    }
};

/// Falls from the weapon, rolls on over the floor, and grows.
class KrEffectOrb final : public TailedShot {
public:
    // The clip's y counts from its start, so the height of the start is also the drop: from.y -100
    // gives a target of 90, ten pixels above the floor.
    KrEffectOrb(const Ref<Volley>& volley, Container& holder, const OrbEffects::Orb& orb, OrbEffects::Blast blast, Point from)
        : TailedShot(volley, holder, orb, from, 0, setOrbSpeedByDistance(orb.distance)), _blast(blast), _colour(orb.colour),
          _targetYPos(std::abs(from.y) - FLOOR_DISTANCE) {
        showRolling(false);
    }

private:
    static constexpr double GROWTH = 0.03;

    void fly(int) override {
        const bool hits = reaches(distance, speed);
        // Snaps to the exact distance, so that the blast is not up to one step off.
        if (hits) clip->setX(distance);
        if (_tailActive) {
            // A mirrored clip has a negative scaleX and needs a negative step to grow wider, hence
            // the direction on the x axis only.
            clip->setScale(clip->scaleX() + GROWTH * volley->direction(), clip->scaleY() + GROWTH);
            leaveTail();
        }
        if (hits) return burst();
        clip->moveBy(speed, 0);
        if (clip->y() >= _targetYPos) return;
        // The first step is 0, then 1, 2 and so on. A drop of 90 takes 14 ticks: 0 to 13 add up to
        // 91, and min cuts off the surplus pixel.
        clip->setY(std::min(clip->y() + _ySpeed++, _targetYPos));
        if (clip->y() < _targetYPos) return;
        // Runs only in the tick of landing, since the orb is at its target height from then on and
        // the check above returns early.
        _tailActive = true;
        showRolling(true);
    }
    void burst() {
        const auto effects = KrEffecstManager::gi();
        if (_blast == OrbEffects::Blast::Heat)
            effects->createHeatBombExplosion(place(), _colour, *holder);
        else if (_blast == OrbEffects::Blast::Energy)
            effects->createEnergyBombExplosion(place(), _colour, *holder);
        else
            effects->createOrbExplosion(place(), _colour, *holder);
        volley->hit("xAxisBack", false, true);
        arrive();
    }
    void createTail(Point at) override { KrEffecstManager::gi()->createOrbTail(at, tailClip, *holder); }
    // Swaps the falling picture for the rolling one. A clip that lacks either part is left as it
    // is.
    void showRolling(bool rolls) {
        if (Node* flying = clip->find("mcEffect1")) flying->setVisible(!rolls);
        if (Node* rolling = clip->find("mcEffect2")) rolling->setVisible(rolls);
    }

    OrbEffects::Blast _blast;
    std::string _colour;
    double _targetYPos, _ySpeed = 0;
    bool _tailActive = false;
};

/// Runs straight to the target.
class KrEffectShockWave final : public TailedShot {
public:
    KrEffectShockWave(const Ref<Volley>& volley, Container& holder, const OrbEffects::Orb& wave, Point from, uint32_t delay)
        : TailedShot(volley, holder, wave, from, delay, WAVE_SPEED), _offset(wave.offset) {}

private:
    void fly(int) override {
        const bool hits = reaches(distance, speed);
        if (hits) clip->setX(distance);
        leaveTail();
        // Height follows the share of the way covered: with distance 700 and offset -35, y is
        // -17.5 at x 350. To the other side x and distance are both negative, so the share stays
        // positive.
        if (!hits) return clip->setPosition(clip->x() + speed, _offset * (clip->x() + speed) / distance);
        volley->hit("xAxisFront", true, true);
        KrEffecstManager::gi()->createExplosion(place(), *holder, {.count = 1, .spread = 3, .size = 30, .growth = 15, .growthTicks = 6});
        arrive();
    }
    void createTail(Point at) override {
        // Scatters the pieces by up to 5 pixels on either axis, so that the tail does not look
        // like a ruled line.
        const auto jitter = [] { return chance() * 10 - 5; };
        KrEffecstManager::gi()->createGeneralEffect(*holder, tailClip, {at.x + jitter(), at.y + jitter()},
                                                    {.flipped = volley->look.flipped});
    }

    double _offset;
};

// The names are copied into strings because the volley stays in use after the caller's views may
// be gone.
Ref<Volley> volleyOf(const OrbEffects::Orb& shot, size_t shots, ShotCallbacks callbacks) {
    return make<Volley>(Volley::Look{.attackerID = shot.attackerID,
                                     .defenderID = shot.defenderID,
                                     .sound = std::string(shot.sound),
                                     .muzzleEffect = std::string(shot.muzzleEffect),
                                     .flipped = shot.flipped},
                        shots, std::move(callbacks));
}
}

void OrbEffects::createOrb(Container& holder, const Orb& orb, Blast blast, Point from, ShotCallbacks callbacks) {
    effectsM->addEffect(make<KrEffectOrb>(volleyOf(orb, 1, std::move(callbacks)), holder, orb, blast, from));
}

void OrbEffects::createOrbTail(Point at, std::string_view clipName, Container& holder) {
    if (effectsM->areParticleEffectsAllowed()) effectsM->showEffect(holder, make<KrEffectOrbTail>(clipName, at));
}

void OrbEffects::createShockWave(Container& holder, const Orb& wave, const std::vector<Point>& from, ShotCallbacks callbacks) {
    const auto volley = volleyOf(wave, from.size(), std::move(callbacks));
    // Waves leave one after another: the third waits 20 ticks.
    for (uint32_t shot = 0; shot < from.size(); ++shot)
        effectsM->addEffect(make<KrEffectShockWave>(volley, holder, wave, from[shot], shot * TICKS_BETWEEN_WAVES));
}

// How they burst.

void OrbEffects::playBlast(std::string_view sound) {
    // The mech views belong to the battle screen, so their sound is added only while that screen
    // is open.
    if (screensM->isScreenOpened(SCR_BATTLE)) screensM->getScreen<KrScreenBattle>(SCR_BATTLE)->mechViews->createGetHitSound();
    soundM->createSound(sound);
}

void OrbEffects::createOrbExplosion(Point at, std::string_view colour, Container& holder) {
    if (dataM->newVisualEffects()) {
        effectsM->addAnimatedEffect(colour == "blue" ? "effect_energyColumn1" : "effect_fireColumn1", holder, at, {.scale = 2});
    } else {
        for (const bool isLeft : {false, true}) effectsM->createStompFire(holder, effectsM->getStompFireNameByColor(colour), at, isLeft);
        effectsM->createOrbExplosionSub(holder, at);
    }
    playBlast("fireBullet2");
}

/// A column of fire rises step by step from the floor, and ends in a ball high above it.
void OrbEffects::createHeatBombExplosion(Point at, std::string_view colour, Container& holder) {
    if (!dataM->newVisualEffects()) return createBombExplosion(Blast::Heat, at, colour, holder);
    struct Step {
        std::string_view clip;
        double y, scale;
        uint32_t delayFrames;
        bool always;
    };
    // Heights are absolute, from the floor up, and only at.x is taken from the hit. The reduced
    // version keeps the steps at 0, 12 and 21 frames, so the column still rises and ends in the
    // ball.
    constexpr Step STEPS[]{{"effect_fireColumn1", 0, 1.2, 0, true},
                           {"effect_fireColumn1", 0, 1.7, 6, false},
                           {"effect_fireColumn1", 0, 1.9, 12, true},
                           {"effect_fireColumn1", 0, 2, 18, false},
                           {"effect_explosionBig1", -300, 4, 21, true}};
    // Needs both a device that is fast enough and the player's option.
    const bool isFull = effectsM->areParticleEffectsAllowed() && dataM->gameOptions->clipParticleEffects;
    for (const Step& step : STEPS)
        if (isFull || step.always)
            effectsM->addAnimatedEffect(step.clip, holder, {at.x, step.y}, {.scale = step.scale, .delayFrames = step.delayFrames});
    if (isFull) effectsM->createFallout(holder, {at.x, 0});
    soundM->createSound("heatBombBlast");
}

void OrbEffects::createEnergyBombExplosion(Point at, std::string_view colour, Container& holder) {
    createBombExplosion(Blast::Energy, at, colour, holder);
}

// Ignores at.y: the stomp fires run to both sides just above the floor, and the explosion stands
// 160 pixels up. Whatever kind is not Heat gets the energy explosion.
void OrbEffects::createBombExplosion(Blast kind, Point at, std::string_view colour, Container& holder) {
    constexpr double HEIGHT = -160;
    for (const bool isLeft : {false, true})
        effectsM->createStompFire(holder, effectsM->getStompFireNameByColor(colour), {at.x, -FLOOR_DISTANCE}, isLeft,
                                  {.speed = 15, .deceleration = 0.5, .shrinkStart = 20});
    if (kind == Blast::Heat)
        effectsM->createMegaExplosion(holder, {at.x, HEIGHT}, false, true);
    else
        effectsM->createEnergyExplosion(holder, {at.x, HEIGHT}, false, true);
    playBlast("heatBombBlast");
}
