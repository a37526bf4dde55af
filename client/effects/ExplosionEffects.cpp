/*
 * Plays explosions as effects that run tick by tick until they call end(). The create methods at
 * the bottom choose a class and pass the new effect to effectsM->showEffect, which puts it into
 * the holder and the list of running effects; with newVisualEffects a mega explosion is a designed
 * clip instead. Two of the classes share one timetable, which a single ratio stretches for the
 * slow form. The feathers move by tweens, and their ticks only watch for the last one to go.
 */
#include "client/effects/ExplosionEffects.h"

#include "client/effects/KrEffecstManager.h"
#include "client/effects/ScheduledEffect.h"
#include "client/game/KrDataManager.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "runtime/base/Chance.h"
#include "runtime/time/Tween.h"

#include <numbers>

namespace {
/// One puff of an explosion: it grows, then shrinks.
class KrEffectExplosion final : public KrEffect {
public:
    struct Look {
        uint32_t delayTicks, growthTicks, shrinkTicks;
        double size, growth;
    };
    KrEffectExplosion(const Look& look, Point at) : _look(look), _rotationPerTick(chance() - 0.5) {
        setPosition(at);
        setRotation(360 * chance());
    }
    void runFrame() override {
        // Counts from the end of the delay: with delayTicks 2 the first two calls give -2 and -1
        // and show nothing, and the third gives 0 and fetches the picture.
        const int tick = _tick++ - int(_look.delayTicks);
        if (tick < 0) return;
        if (tick == 0) {
            _puff = KrExternalAssetsManager::gi()->getAsset("general", numbered("explosion_orange", 1 + chance(3)), _look.size, _look.size);
            addChild(_puff);
        }
        const int shrinking = tick - int(_look.growthTicks);
        if (shrinking >= 0 && shrinking < int(_look.shrinkTicks)) {
            // The share is taken of the current size, so the shares compound. With shrinkTicks 2
            // they are 1 and 0.5; with 0 the block is never entered, so there is no division by
            // zero.
            const double share = 1 - double(shrinking) / _look.shrinkTicks;
            _puff->setSize(_puff->width() * share, _puff->height() * share);
        }
        if (shrinking >= int(_look.shrinkTicks)) end();
        // A growthTicks of 0 counts as 1, as it divides here. A growth of 28 over 7 ticks adds 4
        // pixels a tick.
        const double growth = _look.growth / std::max(1U, _look.growthTicks);
        _puff->setSize(_puff->width() + growth, _puff->height() + growth);
        setRotation(rotation() + _rotationPerTick);
    }

private:
    Look _look;
    double _rotationPerTick;
    int _tick = 0;
    Ref<Clip> _puff;
};

constexpr double BALL_TURNS[]{-0.5, 1.8, -1.2, 1, 0.9}; // degrees a tick
constexpr double BALLS_RISE = 4.5;

/// A flash, a cloud and the balls of fire that rise in it. A slow one takes twice as long.
class GreatExplosion : public ScheduledEffect {
protected:
    // ratio multiplies the lengths and divides the change per tick, so both speeds come to the
    // same result: the cloud loses 30 * 0.01 or 60 * 0.005 of its scale, 0.3 either way.
    GreatExplosion(std::string_view clipName, Point at, bool normalSpeed, bool fallout)
        : ScheduledEffect(clipName, at), ratio(normalSpeed ? 1 : 2) {
        show("mcFallout", fallout);
    }
    void step(int tick) final {
        if (tick >= TICKS * ratio) return end();
        // The flash shrinks in ticks 0 to 4 and is hidden in tick 5; in the slow form it shrinks
        // in ticks 0 to 10 and is hidden in tick 11.
        if (tick < FLASH_TICKS * ratio - 1)
            shrinkPixels("mcFlash", 111.0 / ratio);
        else if (tick == FLASH_TICKS * ratio - 1)
            show("mcFlash", false);
        burn(tick);
        change("mcFallout", [&](Node& cloud) {
            if (!cloud.isVisible()) return;
            cloud.setScale(cloud.scaleX() - 0.01 / ratio);
            // Six steps of 0.17, in ticks 24 to 29, make 1.02, just enough to use up an alpha of 1
            // before the end in tick 30; the last one would go below 0 without the limit. The slow
            // form takes 12 steps of 0.085.
            if (tick >= FADES_AT * ratio) cloud.setAlpha(std::max(0.0, cloud.alpha() - FADING / ratio));
        });
    }
    // The part that differs between the explosions. It is called in each tick before the end,
    // ahead of the change to the cloud, and has to apply ratio itself.
    virtual void burn(int tick) = 0;

    static constexpr int TICKS = 30, FLASH_TICKS = 6, FIRE_TICKS = 25, FADES_AT = 24;
    static constexpr double FADING = 0.17;
    const int ratio;
};

class KrEffectMegaExplosion final : public GreatExplosion {
public:
    KrEffectMegaExplosion(Point at, bool normalSpeed, bool fallout, bool falloutOnly = false)
        : GreatExplosion(falloutOnly ? "megaExplosionFalloutOnly" : "megaExplosion", at, normalSpeed, fallout), _isOnlyCloud(falloutOnly) {
        if (_isOnlyCloud) burn(0); // a frame may be drawn before the first tick
    }

private:
    void burn(int tick) override {
        // ratio plays no part here: the scale is 0.2 in tick 0 and reaches 1 in tick 24. As
        // createFallout asks for the slow form, the clip then keeps its full scale until the end
        // in tick 60, with the fading from tick 48.
        if (_isOnlyCloud) return clip->setScale(std::min(1.0, 0.2 + double(tick) / TICKS)); // it wells up from the ground
        // At normal speed the tail moves for 24 ticks, 79.2 pixels in all, and is hidden in tick
        // 24, just as the balls begin to fade.
        if (tick < FIRE_TICKS * ratio - 1) {
            lift("mcFireTail", 3.3 / ratio);
            shrink("mcFireTail", 0.033 / ratio);
        } else {
            show("mcFireTail", false);
        }
        for (int ball = 1; ball <= 5; ++ball) {
            const std::string name = numbered("mcFire", ball);
            if (tick >= FADES_AT * ratio) fade(name, FADING / ratio);
            turn(name, BALL_TURNS[ball - 1] / ratio);
            lift(name, BALLS_RISE / ratio);
        }
    }
    bool _isOnlyCloud;
};

/// Throws lightning around itself.
class KrEffectEnergyExplosion final : public GreatExplosion {
public:
    KrEffectEnergyExplosion(Point at, bool normalSpeed, bool fallout) : GreatExplosion("energyExplosion", at, normalSpeed, fallout) {}

private:
    void burn(int tick) override {
        constexpr double REACH = 130;
        // The bolts are put beside the explosion, into its parent and in the parent's coordinates,
        // so without a parent there is no place for them. They stop at tick 25, or 50 in the slow
        // form, while the cloud is still to be seen.
        if (tick >= FIRE_TICKS * ratio || !parent()) return;
        const double x = (2 * chance() - 1) * REACH;
        // Bolts get smaller towards the rim: at x = 65 the scale is 1 - 0.7 * 0.5 = 0.65, at 130
        // it is 0.3.
        const double scale = KrDataManager::gi()->newVisualEffects() ? 1 - 0.7 * std::abs(x) / REACH : 1;
        KrEffecstManager::gi()->createElectricity(*parent(), numbered("electricity", 1 + chance(3)), {this->x() + x, y() + 100 * chance()},
                                                  scale);
    }
};

class KrEffectOrbExplosion final : public ScheduledEffect {
public:
    explicit KrEffectOrbExplosion(Point at) : ScheduledEffect("orbExplosion", at) {}

private:
    void step(int tick) override {
        // There is no slow form, so nothing is scaled by a ratio. The balls lose 0.25 of alpha a
        // tick from tick 15, which uses up an alpha of 1 in tick 18, before the end in tick 20.
        constexpr int TICKS = 20, FLASH_TICKS = 5, FIRE_TICKS = 15;
        if (tick >= TICKS) return end();
        if (tick < FLASH_TICKS) {
            shrinkPixels("mcFlash", 50);
            lift("mcFlash", 16);
        } else {
            show("mcFlash", false);
        }
        if (tick < FIRE_TICKS) {
            lift("mcFireTail", 2);
            shrink("mcFireTail", 0.066);
        } else {
            show("mcFireTail", false);
        }
        for (int ball = 1; ball <= 3; ++ball) {
            const std::string name = numbered("mcFire", ball);
            if (tick >= FIRE_TICKS) fade(name, 0.25);
            turn(name, BALL_TURNS[ball - 1]);
            lift(name, BALLS_RISE);
        }
    }
};

/// Twenty feathers. They fly by the clock, not by ticks.
class KrEffectChickenExplosion final : public KrEffect {
public:
    explicit KrEffectChickenExplosion(Point at) {
        constexpr int FEATHERS = 20;
        constexpr double WIDTH = 125, HEIGHT = 80, LATEST = 0.4;
        setPosition(at);
        for (int number = 0; number < FEATHERS; ++number) {
            const auto feather = KrExternalAssetsManager::gi()->getAsset("general", "feather");
            if (chance() <= 0.5) feather->setScaleX(-feather->scaleX());
            addChild(feather);
            const double angle = 2 * std::numbers::pi * chance(), delay = LATEST * chance();
            // The first tween carries the feather to a point on an ellipse with half axes of 125
            // and 80, then takes it out; the second fades it in the last 0.2 seconds of the same
            // flight. Both are started for this effect, so that removeMe can stop them. The latest
            // possible feather is gone after 0.4 + 0.8 = 1.2 seconds.
            tween(*feather, this)
                .delay(delay)
                .seconds(FLIGHT)
                .to(X, WIDTH * std::cos(angle))
                .to(Y, HEIGHT * std::sin(angle))
                .then(feather.get(), &Clip::removeFromParent);
            tween(*feather, this).delay(delay + FLIGHT - FADING).seconds(FADING).to(ALPHA, 0);
        }
    }
    void runFrame() override {
        // All feathers are added in the constructor and each one leaves when its flight is over,
        // so having no children means that every flight is done.
        if (childCount() == 0) end();
    }
    // The effect can be cleared in mid-flight. Its tweens don't depend on runFrame, so they have
    // to be stopped here.
    void removeMe() override {
        stopTweensOf(this);
        removeFromParent();
    }

private:
    static constexpr double FLIGHT = 0.8, FADING = 0.2; // seconds
};
}

// Puff 0 lies on the point itself and is enlarged by firstFactor. The others scatter by up to half
// of spread each way, and each starts one tick after the one before. With the defaults the first
// begins 60 to 90 pixels wide and the others 30 to 45. A count of 0 shows nothing.
void ExplosionEffects::createExplosion(Point at, Container& holder, const Explosion& explosion) {
    for (uint32_t puff = 0; puff < explosion.count; ++puff) {
        const double factor = puff == 0 ? explosion.firstFactor : 1;
        // Called once for x and once for y, so the two offsets are independent.
        const auto offset = [&] { return puff == 0 ? 0 : (chance() - 0.5) * explosion.spread; };
        effectsM->showEffect(holder, make<KrEffectExplosion>(KrEffectExplosion::Look{.delayTicks = puff,
                                                                                     .growthTicks = explosion.growthTicks,
                                                                                     .shrinkTicks = explosion.shrinkTicks,
                                                                                     .size = (1 + chance() / 2) * explosion.size * factor,
                                                                                     .growth = (1 + chance()) * explosion.growth * factor},
                                                             Point{at.x + offset(), at.y + offset()}));
    }
}

// With newVisualEffects neither normalSpeed nor fallout has an effect.
void ExplosionEffects::createMegaExplosion(Container& holder, Point at, bool normalSpeed, bool fallout) {
    if (dataM->newVisualEffects())
        effectsM->addAnimatedEffect("effect_explosionBig1", holder, at, {.scale = 1.35});
    else
        effectsM->showEffect(holder, make<KrEffectMegaExplosion>(at, normalSpeed, fallout));
}

void ExplosionEffects::createFallout(Container& holder, Point at) {
    effectsM->showEffect(holder, make<KrEffectMegaExplosion>(at, false, true, true));
}

void ExplosionEffects::createEnergyExplosion(Container& holder, Point at, bool normalSpeed, bool fallout) {
    effectsM->showEffect(holder, make<KrEffectEnergyExplosion>(at, normalSpeed, fallout));
}

void ExplosionEffects::createOrbExplosionSub(Container& holder, Point at) { effectsM->showEffect(holder, make<KrEffectOrbExplosion>(at)); }

void ExplosionEffects::createChickenExplosion(Container& holder, Point at) {
    effectsM->showEffect(holder, make<KrEffectChickenExplosion>(at));
}
