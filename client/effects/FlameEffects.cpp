/*
 * Draws fire: single flames, the bed under them, muzzle flashes, waves on the floor, and the flame
 * thrower, which combines the first two. activateFlameThrower stores a Run, and
 * flameThrowerHandler advances it tick by tick, lays the base, throws flames, reports hits and
 * finally drops it. The base has to come before the first flame, because layBase may shorten the
 * distance that throwFlame reads. Flames are handed to effectsM and live on their own, so stopping
 * the thrower alone leaves them burning.
 */
#include "client/effects/FlameEffects.h"

#include "client/effects/KrEffecstManager.h"
#include "client/effects/ScheduledEffect.h"
#include "client/game/GameOptions.h"
#include "client/game/KrDataManager.h"
#include "runtime/base/Chance.h"
#include "runtime/base/Turn.h"

namespace {
constexpr int FLAME_IMAGES = 13, DRAWN_IMAGES = 11;
constexpr double NEAREST_FLAME = 150; // pixels from the nozzle; the base hides what is nearer

/// What each kind of thrower burns with.
struct FlameLook {
    std::string_view fireEffect, flame, colour; ///< the colour ends the names of newer effects
};
constexpr FlameLook FLAMES[]{{"flameFire1", "flame1", ""},
                             {"flameFireB1", "flameB1", "_blue"},
                             {"flameFireC1", "flameC1", "_green"},
                             {"flameFireD1", "flameD1", "_purple"}};
// kind chooses the column to search: a thrower is found by its fireEffect, a flame by its flame
// name, so "flameB1" leads to "_blue". An unknown name gets the first entry. The reference points
// into a constant table, so it can be kept, as Run does.
const FlameLook& lookOf(std::string_view name, std::string_view FlameLook::*kind = &FlameLook::fireEffect) {
    const auto* look = std::ranges::find(FLAMES, name, kind);
    return look != std::end(FLAMES) ? *look : FLAMES[0];
}

/// One flame of the stream, picture after picture.
class KrEffectFlame final : public ScheduledEffect {
public:
    // ticksPerImage is raised to at least 1, because step divides by it. All pictures start
    // hidden, so nothing shows before tick 1.
    KrEffectFlame(std::string_view clipName, Point at, double size, bool flipped, uint32_t ticksPerImage, uint32_t images)
        : ScheduledEffect(clipName, at, flipped), _ticksPerImage(std::max(1, int(ticksPerImage))), _images(int(images)) {
        clip->setSize(std::trunc(size), std::trunc(size));
        for (int image = 1; image <= DRAWN_IMAGES; ++image) show(numbered("mcGrp", image), false);
    }

private:
    void step(int tick) override {
        if (tick == 0 || (tick - 1) % _ticksPerImage != 0) return;
        // With 2 ticks a picture, ticks 1, 3 and 5 bring pictures 1, 2 and 3. A flame of 13
        // pictures ends in tick 27, when the 14th would be due.
        const int image = (tick - 1) / _ticksPerImage + 1;
        if (image > _images) return end();
        show(numbered("mcGrp", image - 1), false);
        show(numbered("mcGrp", image));
    }
    int _ticksPerImage, _images;
};

/// A bed of fire under the stream. It grows out of the nozzle, and leaves it.
class KrEffectFlameBaseLine final : public ScheduledEffect {
public:
    KrEffectFlameBaseLine(std::string_view clipName, Point at, double width, bool flipped, bool fast)
        : ScheduledEffect(clipName, at, flipped), _width(std::trunc(width)), _isFast(fast) {
        clip->setWidth(0);
    }

private:
    void step(int tick) override {
        // The bed lasts 25 ticks when fast and 45 otherwise. A fast one of width 200 gains 25
        // pixels in each of 8 ticks, stays for 12, then loses 40 in each of 5 while its alpha
        // falls by 0.2 a tick.
        const int grows = _isFast ? 8 : 15, holds = _isFast ? 12 : 20, shrinks = _isFast ? 5 : 10;
        if (tick < grows) return stretch(_width / grows);
        if (tick < grows + holds) return;
        if (tick >= grows + holds + shrinks) return end();
        stretch(-_width / shrinks);
        clip->setAlpha(std::max(0.0, clip->alpha() - 1.0 / shrinks));
    }
    void stretch(double pixels) {
        clip->setWidth(std::max(0.0, clip->width() + pixels));
        // The clip moves forwards by half the change in width, also when it shrinks. With its
        // origin in the middle, the near edge thus stays at the nozzle during growth, and the far
        // edge stays in place while the near one leaves.
        clip->moveBy(std::abs(pixels) / 2, 0);
    }
    double _width;
    bool _isFast;
};

/// The flash at a muzzle.
class KrEffectFireEffect final : public ScheduledEffect {
public:
    // The end of the clip's name sets the speed: 9 pixels a tick for "3", 7 for "2", else 5. The
    // rotation is ignored when flipped. The scales are read here, before step changes them, so
    // that equal steps use up the flash in 7 ticks and the glow in 4.
    KrEffectFireEffect(std::string_view clipName, Point at, bool flipped, double rotation)
        : ScheduledEffect(clipName, at, flipped), _speed(clipName.ends_with('3')   ? 9
                                                         : clipName.ends_with('2') ? 7
                                                                                   : 5) {
        if (!flipped) setRotation(rotation);
        change("mcEffect1", [&](Node& flash) { _flashShrinking = flash.scaleX() / FLASH_TICKS; });
        change("mcEffect2", [&](Node& glow) { _glowShrinking = glow.scaleX() / GLOW_TICKS; });
    }

private:
    static constexpr int FLASH_TICKS = 7, GLOW_TICKS = 4;

    void step(int tick) override {
        if (tick >= FLASH_TICKS) return end();
        change("mcEffect1", [&](Node& flash) { flash.moveBy(_speed, 0); });
        shrink("mcEffect1", _flashShrinking);
        if (tick >= GLOW_TICKS) fade("mcEffect1", 0.25);
        if (tick < GLOW_TICKS) shrink("mcEffect2", _glowShrinking);
        if (tick == GLOW_TICKS) show("mcEffect2", false);
    }
    double _speed, _flashShrinking = 0, _glowShrinking = 0;
};

/// A wave of fire that runs away over the floor.
class KrEffectStompFire final : public ScheduledEffect {
public:
    KrEffectStompFire(std::string_view clipName, Point at, bool flipped, const FlameEffects::StompFire& fire)
        : ScheduledEffect(clipName, at, flipped), _speed(fire.speed), _deceleration(fire.deceleration), _shrinkStart(int(fire.shrinkStart)),
          _direction(flipped ? -1 : 1) {}

private:
    // With the defaults the wave moves 60, 54, 48 and so on down to 0 pixels, 330 in all. It loses
    // 0.1 of its scale in each of ticks 1 to 10, so a scale of 1 is used up when it ends in tick
    // 11.
    void step(int tick) override {
        constexpr int TICKS_SHRINKING = 10;
        if (tick >= _shrinkStart + TICKS_SHRINKING) return end();
        if (tick >= _shrinkStart) clip->setScale(std::max(0.0, clip->scaleX() - 0.1), std::max(0.0, clip->scaleY() - 0.1));
        moveBy(_speed * _direction, 0);
        _speed -= _deceleration;
    }
    double _speed, _deceleration;
    int _shrinkStart;
    double _direction;
};
}

// With newVisualEffects, clipName only gives the colour, while size, flipped, ticksPerImage and
// images are ignored; chance picks one of two designed clips. These are left out when particle
// effects aren't allowed, a condition that the older flames don't have.
void FlameEffects::createFlame(Container& holder, std::string_view clipName, Point at, double size, bool flipped, uint32_t ticksPerImage,
                               uint32_t images) {
    if (!dataM->newVisualEffects())
        return effectsM->showEffect(holder, make<KrEffectFlame>(clipName, at, size, flipped, ticksPerImage, images));
    if (!effectsM->areParticleEffectsAllowed()) return;
    const std::string colour(lookOf(clipName, &FlameLook::flame).colour);
    if (chance() <= 0.5)
        effectsM->addAnimatedEffect("effect_flame2" + colour, holder, at, {.scale = 1.5});
    else
        effectsM->addAnimatedEffect("effect_flame3" + colour, holder, at, {.rotation = -90});
}

void FlameEffects::createFlameBaseLine(Container& holder, std::string_view clipName, Point at, double width, bool flipped, bool fast) {
    effectsM->showEffect(holder, make<KrEffectFlameBaseLine>(clipName, at, width, flipped, fast));
}

void FlameEffects::createFireEffect(std::string_view clipName, Point at, bool flipped, double rotation, Container& holder) {
    effectsM->showEffect(holder, make<KrEffectFireEffect>(clipName, at, flipped, rotation));
}

void FlameEffects::createStompFire(Container& holder, std::string_view clipName, Point at, bool flipped, const StompFire& fire) {
    effectsM->showEffect(holder, make<KrEffectStompFire>(clipName, at, flipped, fire));
}

// Any colour but red and blue gets "stompFire1".
std::string_view FlameEffects::getStompFireNameByColor(std::string_view colour) {
    return colour == "red" ? "stompFire2" : colour == "blue" ? "stompFire3" : "stompFire1";
}

// The flame thrower: the stream reaches out, burns for a while, and leaves the nozzle.

struct FlameEffects::Run {
    Ref<Container> holder;
    FlameThrower thrower;
    // Points into the table above, which outlives every Run. Names are taken from here later on,
    // so the view in thrower.fireEffect is read only during activation.
    const FlameLook& look;
    ShotCallbacks callbacks;
    int ramp, hold; // ticks
    int tick = 0;
    // The stream reaches out, holds and recedes: 15 + 20 + 15 = 50 ticks, or 8 + 10 + 8 = 26 when
    // fast.
    int ticks() const { return hold + 2 * ramp; }
};

// Defined here because the unique_ptr needs the complete Run to delete it.
FlameEffects::FlameEffects() = default;
FlameEffects::~FlameEffects() = default;

// A Run that still burns is replaced, and its callbacks aren't called any more.
void FlameEffects::activateFlameThrower(Container& holder, const FlameThrower& thrower, ShotCallbacks callbacks) {
    const bool isFast = dataM->gameOptions->generalSpeedRatio() == GameOptions::GENERAL_SPEED_RATIO_DOUBLE;
    _run = std::make_unique<Run>(Run{.holder = Ref<Container>(&holder),
                                     .thrower = thrower,
                                     .look = lookOf(thrower.fireEffect),
                                     .callbacks = std::move(callbacks),
                                     .ramp = isFast ? 8 : 15,
                                     .hold = isFast ? 10 : 20});
}

// Drops the Run without calling ended or the last hit.
void FlameEffects::stopFlameThrower() { _run.reset(); }

void FlameEffects::flameThrowerHandler() {
    constexpr int TICKS_BETWEEN_HITS = 30;
    if (!_run) return;
    const int tick = ++_run->tick;
    // Copies the callback and the ID out of the Run, so that the call doesn't depend on _run,
    // which is given up below and may also be reset by what the callback does.
    const auto hit = [defender = _run->thrower.defenderID, hit = _run->callbacks.hit] { hit(defender, "xAxisFront", false, true); };
    if (tick < _run->ticks()) {
        if (tick == 1) layBase();
        // Ticks count from 1, so designed flames come in ticks 1, 3, 5 and so on, and the older
        // ones in each tick.
        if (tick % 2 == 1 || !dataM->newVisualEffects()) throwFlame();
        // A run of 50 ticks hits in tick 30 and at its end; a fast one of 26 ticks hits only at
        // its end.
        if (tick % TICKS_BETWEEN_HITS == 0) hit();
        return;
    }
    // _run is emptied before the callbacks, so that ended may activate another thrower without
    // losing it here. The local pointer keeps the callbacks alive, and an error in ended doesn't
    // prevent the last hit.
    const auto run = std::exchange(_run, nullptr);
    guarded([&] { run->callbacks.ended(); });
    hit();
}

void FlameEffects::layBase() {
    const FlameThrower& thrower = _run->thrower;
    const bool isLeft = thrower.direction < 0;
    if (!dataM->newVisualEffects())
        return createFlameBaseLine(*_run->holder, _run->look.fireEffect, thrower.from, thrower.distance, isLeft, _run->ramp < 15);

    // throwFlame adds these 150 pixels again, so a distance of 200 spreads the designed flames
    // from 150 to 200. This must happen once per Run, hence the call in tick 1 only; a repeat
    // would shorten the stream again.
    _run->thrower.distance -= NEAREST_FLAME;
    const bool isFull = effectsM->areParticleEffectsAllowed() && dataM->gameOptions->clipParticleEffects;
    const double side = isLeft ? -1 : 1;
    const uint32_t clips = isFull ? 8 : 4, places = isFull ? 4 : 2;
    const std::string jet = "effect_flame4" + std::string(_run->look.colour);
    // The jets go over the places twice: either 8 jets at 0, 60, 120 and 180 pixels, started 4
    // frames apart, or 4 jets at 0 and 120, started 8 frames apart. To the left the negative scale
    // mirrors them.
    for (uint32_t number = 0; number < clips; ++number)
        effectsM->addAnimatedEffect(jet, *_run->holder, {thrower.from.x + side * (isFull ? 60 : 120) * (number % places), thrower.from.y},
                                    {.scale = 2 * side, .rotation = 20 * side, .delayFrames = number * (isFull ? 4 : 8)});
}

void FlameEffects::throwFlame() {
    const FlameThrower& thrower = _run->thrower;
    const int tick = _run->tick, ramp = _run->ramp, recedes = _run->hold + ramp;
    const double reach = thrower.distance;
    const double mirrored = chance(), along = chance(), height = chance();
    // At the end the near limit moves away from the nozzle. In a normal run this starts after tick
    // 35: in tick 40, with a reach of 200, it is 5 / 15 * 200, about 67 pixels.
    const double nearest = tick <= recedes ? 0 : double(tick - recedes) / ramp * reach;
    double way = (dataM->newVisualEffects() ? NEAREST_FLAME : 0) + nearest + along * (reach - nearest);
    double y = thrower.from.y + height * 10 - 5;
    // While the stream reaches out, ticks divisible by 3 put a flame at its tip instead of a
    // random place: with a ramp of 15 and a reach of 200, tick 6 gives 80 pixels.
    if (tick < ramp && tick % 3 == 0) { // the front of the stream
        way = double(tick) / ramp * reach;
        y = thrower.from.y;
    }
    // Flames grow with the way, from 64 pixels at the nozzle to 234 at the full reach of the older
    // look. The reach can be 0 or less once layBase has taken off its 150, hence the check before
    // the division.
    const double size = reach > 0 ? 64 + 170 * way / reach : 64;
    createFlame(*_run->holder, _run->look.flame, {thrower.from.x + thrower.direction * way, y}, size, mirrored > 0.5, ramp < 15 ? 1 : 2,
                FLAME_IMAGES);
}
