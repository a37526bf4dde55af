/*
 * Throws sparks and debris, and gathers energy charges. A fresh spark is computed tick by tick and
 * leaves its path in the shared Recordings when it finishes; once 13 paths fit, createSparksMC and
 * createEnergyChargeMC let new sparks follow those instead. Recordings belongs to SparkEffects and
 * must outlive the particles, which hold references into it. Particles move a picture that lies
 * directly in the holder and are started with addEffect, while debris and the ball of a charge are
 * shown through showEffect. The number of a wave serves as its start delay in frames.
 */
#include "client/effects/SparkEffects.h"

#include "client/effects/KrEffecstManager.h"
#include "client/effects/ScheduledEffect.h"
#include "client/game/GameOptions.h"
#include "client/game/KrDataManager.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/utils/IsOneOf.h"
#include "runtime/base/Chance.h"

#include <deque>
#include <numbers>

namespace {
using Way = std::vector<Point>; // from the origin, tick by tick
struct ChargeStep {
    Point fromCentre;
    double scale;
};
using ChargeWay = std::vector<ChargeStep>;
}

/// Sparks of one kind look alike: when enough of them have flown, the next ones follow their ways, which costs next to nothing.
struct SparkEffects::Recordings final : Object {
    // Sparks share ways only when all of this agrees. The height belongs to it because a way is
    // stored relative to its start, while the floor may lie at a fixed height.
    struct Key {
        std::string type, direction;
        bool reactsToFloor;
        int band; // of heights
        auto operator<=>(const Key&) const = default;
    };
    static constexpr size_t MIN_SAVED_DATA_FOR_SPARK_AUTO = 13;
    // Rounding down keeps the bands even below 0: -5 falls in band -1 and 5 in band 0, where a
    // plain cast would put both in 0.
    static Key keyOf(const Sparks& sparks, double y) {
        return {std::string(sparks.type), std::string(sparks.direction), sparks.reactsToFloor, int(std::floor(y / 10))};
    }

    // Adding to a std::map, or to the end of a std::deque, leaves references to older elements
    // valid, and followers hold such references. A std::vector of ways would move them as it
    // grows.
    std::map<Key, std::deque<Way>> sparks; // they only grow: who follows one may keep it
    std::deque<ChargeWay> charges;
};

namespace {
constexpr double GRAVITY = 1, BOUNCE = -0.4, FRICTION = 0.6;
constexpr double GROUND_DEPTH = 3; // things lie before and behind each other
constexpr size_t TICKS_GOING_OUT = 8;

double spread(double width) { return (chance() - 0.5) * width; }

/// Only these colours are drawn.
std::string sparkClip(std::string_view colour) {
    const bool isKnown = isOneOf(colour, {"blue", "red", "green", "purple", "brown"});
    return "Grp_energySpark_" + std::string(isKnown ? colour : "orange") + (KrDataManager::gi()->newVisualEffects() ? "_new" : "");
}

Ref<Clip> makePicture(std::string_view clip, Point at, Container& holder) {
    const auto picture = KrExternalAssetsManager::gi()->getAsset("general", clip, 0, 0, true);
    // Has to be set before a Particle is made from the picture, because that takes its origin from
    // here.
    picture->setPosition(at);
    holder.addChild(picture);
    return picture;
}

/// Moves a picture that lies in the holder itself: there are many of them.
class Particle : public KrEffect {
public:
    Particle(const Ref<Clip>& picture, uint32_t framesToStart)
        : picture(picture), origin(picture->position()), _framesToStart(framesToStart) {}
    // With a delay of 2 the first frame counts down to 1, the second reaches 0 and makes the
    // picture visible, and the third is the first to fly.
    void runFrame() final {
        if (_framesToStart == 0) return fly();
        if (--_framesToStart == 0) picture->setVisible(true);
    }
    // The picture is a child of the holder, not of this effect, so it must be taken out
    // separately.
    void removeMe() final { picture->removeFromParent(); }
    Kind kind() const final { return Kind::Particle; }

protected:
    virtual void fly() = 0;
    // The factors multiply to a straight line: with 7 ticks left the scale is 7/8 of the original,
    // with 6 it is 7/8 * 6/7 = 6/8, and with 0 it is 0. That needs one call for each tick, without
    // gaps.
    void goOut(size_t ticksLeft) { // at the end of its life
        if (ticksLeft < TICKS_GOING_OUT) picture->setScale(picture->scaleX() * double(ticksLeft) / double(ticksLeft + 1));
    }
    const Ref<Clip> picture;
    const Point origin;

private:
    uint32_t _framesToStart;
};

struct Flight {
    Point speed;
    uint32_t ticks;
    std::optional<double> floorY;
};

/// Where a burst goes.
Flight flightOf(const SparkEffects::Sparks& sparks) {
    const double aside = spread(5), up = spread(20);
    const std::string_view direction = sparks.direction;
    Flight flight{.speed = {aside, -10 - up}}; // also for a direction that nobody knows
    if (direction == "left" || direction == "right")
        flight.speed = {(7 + aside) * (direction == "left" ? -1 : 1), up};
    else if (direction == "down")
        flight.speed = {0, -1};
    else if (direction == "horizontal")
        flight.speed = {spread(14), up};
    else if (direction == "horizontalWider")
        flight.speed = {spread(28), 1.5 * up};
    flight.ticks = sparks.lifeTicks + uint32_t(std::ceil(sparks.lifeTicks * chance() / 2));
    // Each spark draws a floor of its own, so that they don't all land on one line. It is counted
    // from the burst's point if there is a floorDepth, else from the holder's 0.
    if (sparks.reactsToFloor)
        flight.floorY = sparks.floorDepth > 0 ? sparks.at.y + std::ceil(sparks.floorDepth * chance()) : std::ceil(GROUND_DEPTH * chance());
    return flight;
}

/// A step under gravity. What falls on the floor bounces.
void fall(Node& node, Point& speed, std::optional<double> floorY) {
    // Looks ahead by one step, so nothing sinks through. At 95 with speed 10 and a floor at 100
    // the node is put on 100, the speed turns to -4, and the move below takes it to 96.
    if (floorY && node.y() + speed.y >= *floorY) {
        node.setY(*floorY);
        speed = {speed.x * FRICTION, speed.y * BOUNCE};
    }
    node.moveBy(speed.x, speed.y);
    speed.y += GRAVITY;
}

class KrEffectSparkMC final : public Particle {
public:
    KrEffectSparkMC(const Ref<Clip>& picture, uint32_t framesToStart, const Flight& flight, std::deque<Way>& recordings)
        : Particle(picture, framesToStart), _flight(flight), _recordings(recordings) {
        picture->setVisible(framesToStart == 0);
        _way.reserve(flight.ticks + 1);
    }

private:
    void fly() override {
        fall(*picture, _flight.speed, _flight.floorY);
        _way.push_back({picture->x() - origin.x, picture->y() - origin.y});
        goOut(_flight.ticks);
        if (_flight.ticks-- > 0) return;
        // A way is handed over only when it is complete, so a follower never reads one that still
        // grows. It has one point more than the ticks of the flight, as the run with 0 left counts
        // too.
        _recordings.push_back(std::move(_way));
        end();
    }
    Flight _flight;
    Way _way;
    std::deque<Way>& _recordings;
};

class KrEffectSparkAutoMC final : public Particle {
public:
    KrEffectSparkAutoMC(const Ref<Clip>& picture, uint32_t framesToStart, const Way& way) : Particle(picture, framesToStart), _way(way) {}

private:
    // Sizes aren't recorded for these sparks: goOut derives them from the steps left, which suits
    // a picture of any scale. The lifetime is that of the recorded way.
    void fly() override {
        if (_step == _way.size()) return end();
        const Point step = _way[_step++];
        picture->setPosition(origin.x + step.x, origin.y + step.y);
        goOut(_way.size() - _step);
    }
    const Way& _way;
    size_t _step = 0;
};
}

// Defined here because Recordings is an incomplete type in the header.
SparkEffects::SparkEffects() : _recordings(make<Recordings>()) {}
SparkEffects::~SparkEffects() = default;

void SparkEffects::createSparksMC(Container& holder, const Sparks& sparks) {
    if (!dataM->gameOptions->clipParticleEffects || !effectsM->areParticleEffectsAllowed()) return;
    // Rounded up, so that a small ratio above 0 still leaves one spark in a wave.
    const auto count = uint32_t(std::ceil(dataM->gameOptions->clipParticleEffectsRatio * sparks.countPerWave));
    // Looked up by the height of the burst, while a new spark is recorded below under its own
    // height: a burst at 105 with a jitter of 20 fills bands 9 to 11. The number of ways is read
    // once, so a burst is either followed or computed as a whole.
    const auto& known = _recordings->sparks[Recordings::keyOf(sparks, sparks.at.y)];
    const size_t ways = known.size() >= Recordings::MIN_SAVED_DATA_FOR_SPARK_AUTO ? known.size() : 0;
    const bool isDebris = sparks.type == "debrie", isSpark = sparks.type == "spark";
    const double jitter = sparks.direction == "horizontalWider" ? 60 : 20;
    size_t number = 0;
    for (uint32_t wave = 0; wave < sparks.waves; ++wave)
        for (uint32_t particle = 0; particle < count; ++particle) {
            const std::string clip = isSpark    ? sparkClip(sparks.colour)
                                     : isDebris ? numbered("debrie_general", 1 + chance(5))
                                                : std::string(sparks.type);
            const auto picture = makePicture(clip, {sparks.at.x + spread(jitter), sparks.at.y + spread(jitter)}, holder);
            if (!isSpark) picture->setRotation(360 * chance());
            if (sparks.scale != 1) picture->setScale(sparks.scale);
            if (ways > 0)
                effectsM->addEffect(make<KrEffectSparkAutoMC>(picture, wave, known[number++ % ways]));
            else
                effectsM->addEffect(
                    make<KrEffectSparkMC>(picture, wave, flightOf(sparks), _recordings->sparks[Recordings::keyOf(sparks, picture->y())]));
        }
}

// Debris.

namespace {
class KrEffectDebrie final : public KrEffect {
public:
    KrEffectDebrie(Point at, uint32_t framesToStart, bool goesUp)
        : _framesToStart(framesToStart), _ticks(40 + uint32_t(std::ceil(20 * chance()))),
          _speed(goesUp ? Point{spread(5), -10 - spread(20)} : Point{spread(14), spread(20)}) {
        const double size = 10 + 10 * chance();
        _piece = KrExternalAssetsManager::gi()->getAsset("general", numbered("debrie_general", 1 + chance(5)), size, size);
        _piece->setRotation(360 * chance());
        setPosition(at);
        // The piece moves inside this effect, which lies at the given point, so the holder's 0 is
        // found at -at.y: a start at -50 has its floor at 50. A start at 0 or more has none.
        if (at.y < 0) _floorY = -at.y;
    }
    void runFrame() override {
        if (_framesToStart > 0) return void(--_framesToStart);
        if (!_piece->parent()) addChild(_piece);
        if (!_floorY) _piece->moveBy(0, _speed.y); // without a floor it falls twice as fast
        fall(*_piece, _speed, _floorY);
        if (_ticks-- == 0) end();
    }
    Kind kind() const override { return Kind::Debris; }

private:
    uint32_t _framesToStart, _ticks;
    Point _speed;
    std::optional<double> _floorY;
    Ref<Clip> _piece;
};
}

void SparkEffects::createDebries(Point at, uint32_t count, std::string_view direction, Container& holder) {
    constexpr uint32_t PIECES_A_TICK = 5;
    if (!effectsM->areParticleEffectsAllowed()) return;
    const auto pieces = uint32_t(std::ceil(dataM->gameOptions->clipParticleEffectsRatio * count));
    // The first piece starts without delay, pieces 1 to 5 wait one frame, 6 to 10 wait two, and so
    // on.
    for (uint32_t piece = 0; piece < pieces; ++piece)
        effectsM->showEffect(holder, make<KrEffectDebrie>(Point{at.x + spread(20), at.y + spread(20)},
                                                          (piece + PIECES_A_TICK - 1) / PIECES_A_TICK, direction == "up"));
}

void SparkEffects::createGetHitSparks(Point at, Container& holder, uint32_t count, double scale) {
    constexpr double WIDTH = 60;
    // Half the count, rounded up: 5 gives three sparks, starting two frames apart.
    for (uint32_t spark = 0; spark < (count + 1) / 2; ++spark)
        effectsM->addAnimatedEffect(
            "effect_getHitSpark1", holder, {at.x + spread(WIDTH), at.y + spread(WIDTH)},
            {.scale = (1 + 0.4 * chance()) * scale, .rotation = std::ceil(360 * chance()), .delayFrames = 2 * spark});
}

// Charges: sparks gather in a ball that swells, and then shrinks.

namespace {
class KrEffectEnergyChargeSparkMC final : public Particle {
public:
    KrEffectEnergyChargeSparkMC(const Ref<Clip>& picture, uint32_t framesToStart, Point centre, double speed,
                                std::deque<ChargeWay>& recordings)
        : Particle(picture, framesToStart), _centre(centre), _speed(speed), _recordings(recordings),
          _left(std::hypot(origin.x - centre.x, origin.y - centre.y)), _direction{(origin.x - centre.x) / std::max(1.0, _left),
                                                                                  (origin.y - centre.y) / std::max(1.0, _left)} {
        picture->setScale(0.1);
    }

private:
    // Brings _left from the starting distance down to 0 and records place and scale on the way.
    // The speed must be above 0, or the spark never arrives. The scale goes 0.3, 0.5, 0.7, 0.9 and
    // then stays at 1.
    void fly() override {
        constexpr double GROWTH = 0.2;
        if (_left <= 0) {
            _recordings.push_back(std::move(_way));
            return end();
        }
        const Point place{-_left * _direction.x, -_left * _direction.y}; // from the other side
        picture->setPosition(_centre.x + place.x, _centre.y + place.y);
        picture->setScale(std::min(1.0, picture->scaleX() + GROWTH));
        _left = std::max(0.0, _left - _speed);
        _way.push_back({place, picture->scaleX()});
    }
    Point _centre;
    double _speed;
    std::deque<ChargeWay>& _recordings;
    // Must stay declared before _direction, whose initializer divides by it. The std::max there
    // covers a spark that starts in the centre, where the distance is 0.
    double _left;
    Point _direction;
    ChargeWay _way;
};

class KrEffectEnergyChargeSparkAutoMC final : public Particle {
public:
    // The picture has to be made at the centre of the charge, unlike that of a computed spark,
    // because origin serves as the centre here.
    KrEffectEnergyChargeSparkAutoMC(const Ref<Clip>& picture, uint32_t framesToStart, const ChargeWay& way)
        : Particle(picture, framesToStart), _way(way) {
        picture->setScale(0.1);
    }

private:
    void fly() override {
        if (_step == _way.size()) return end();
        const auto& [fromCentre, scale] = _way[_step++];
        picture->setPosition(origin.x - fromCentre.x, origin.y - fromCentre.y); // mirrored through the centre
        picture->setScale(scale);
    }
    const ChargeWay& _way;
    size_t _step = 0;
};

class KrEffectEnergyChargeCenter final : public ScheduledEffect {
public:
    // With an arrival of 10 and 20 waves the ball grows on ticks 10 to 29, shrinks to nothing on
    // 30 to 33, as _shrinks is (10 + 2) / 3 = 4, and ends on 34.
    KrEffectEnergyChargeCenter(std::string_view clipName, Point at, double size, uint32_t arrival, uint32_t waves, Answer<> ended)
        : ScheduledEffect(clipName, at), _size(size), _starts(int(arrival)), _grows(int(waves)), _shrinks((int(arrival) + 2) / 3),
          _ended(std::move(ended)) {
        clip->setSize(0, 0);
    }

private:
    void step(int tick) override {
        const int growing = tick - _starts + 1, shrinking = growing - _grows;
        if (growing <= 0) return;
        if (shrinking > _shrinks) {
            end();
            return _ended();
        }
        // Neither divisor can be 0 here: without waves shrinking is above 0 from the start, and
        // with _shrinks at 0 the effect has already ended above.
        const double size = _size * (shrinking <= 0 ? double(growing) / _grows : 1 - double(shrinking) / _shrinks);
        clip->setSize(size, size);
    }
    double _size;
    int _starts, _grows, _shrinks;
    Answer<> _ended;
};
}

void SparkEffects::createEnergyChargeMC(Container& holder, const EnergyCharge& charge, Answer<> ended) {
    const auto& options = *dataM->gameOptions;
    const bool isRecorded = _recordings->charges.size() >= Recordings::MIN_SAVED_DATA_FOR_SPARK_AUTO;
    if (options.clipParticleEffects && effectsM->areParticleEffectsAllowed()) {
        const auto count = uint32_t(std::ceil(options.clipParticleEffectsRatio * charge.countPerWave));
        for (uint32_t spark = 0; spark < charge.waves * count; ++spark) {
            // A count of 0 can't reach this division, since the loop then has no turns.
            const uint32_t wave = spark / count;
            if (isRecorded) {
                const auto& way = _recordings->charges[size_t(chance(int(_recordings->charges.size())))];
                effectsM->addEffect(
                    make<KrEffectEnergyChargeSparkAutoMC>(makePicture(sparkClip(charge.colour), charge.at, holder), wave, way));
                continue;
            }
            const double angle = 2 * std::numbers::pi * chance();
            // At most a fifth of the radius nearer or farther: 70 gives 56 to 84.
            const double distance = charge.radius + std::ceil(charge.radius * spread(0.4));
            const Point from{charge.at.x + distance * std::cos(angle), charge.at.y + distance * std::sin(angle)};
            effectsM->addEffect(make<KrEffectEnergyChargeSparkMC>(makePicture(sparkClip(charge.colour), from, holder), wave, charge.at,
                                                                  charge.speed, _recordings->charges));
        }
    }
    // The ball is shown even when the particles are switched off, and the callback depends on it
    // alone.
    const std::string colour(charge.colour.empty() || charge.colour == "yellow" ? "orange" : charge.colour);
    effectsM->showEffect(holder, make<KrEffectEnergyChargeCenter>("Grp_energyCharge_" + colour, charge.at, charge.centreSize,
                                                                  uint32_t(std::ceil(charge.radius / charge.speed)), charge.waves,
                                                                  std::move(ended)));
}
