/*
 * Shows fire beams, shields and repair beams, each as an effect that runs through a fixed plan of
 * ticks and then ends itself. The create methods build one and hand it to the effects manager
 * together with its holder. Callers learn of the course through answers: a full fire beam tells
 * when it shoots and when it hits, a repair beam when its last ball has arrived; the shield tells
 * nothing.
 */
#include "client/effects/BeamEffects.h"

#include "client/effects/KrEffecstManager.h"
#include "client/effects/ScheduledEffect.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "runtime/base/Turn.h"

#include <numbers>

namespace {
Ref<Clip> makePart(const std::string& name) { return KrExternalAssetsManager::gi()->getAsset("general", name); }

/// A glow swells at the muzzle, the beam shoots out of it, stays, and thins out.
class KrEffectFireBeam final : public KrEffect {
public:
    KrEffectFireBeam(const BeamEffects::Beam& beam, Point at, Answer<> started, Answer<> hit)
        : _isFast(beam.fast), _isFull(!beam.chargeOnly), _started(std::move(started)), _hit(std::move(hit)) {
        const std::string colour = beam.colour == "blue"    ? "Blue"
                                   : beam.colour == "red"   ? "Red"
                                   : beam.colour == "white" ? "Snow"
                                                            : "Yellow";
        const std::string charge = beam.shape == "round" ? "grpBeamChargeRound" : "grpBeamChargeStraight";
        const double size = beam.size == 1 ? 0.6 : 1;
        // A charge-only beam keeps _beam, _wave and _topGlow null, which the frames below have to
        // allow for; it calls neither answer.
        _bottomGlow = hold(charge + colour, size, size);
        if (_isFull) {
            _beam = hold("grpBeamSub" + colour, 1, size);
            _wave = hold("grpBeamWave" + colour, size, size);
            _topGlow = hold(charge + "Sub", size, size);
        }
        setPosition(at);
        // Mirrored left to right: 30 degrees become 150.
        setRotation(beam.flipped ? 180 - beam.angle : beam.angle);
    }

    void runFrame() override {
        // Ticks at which something begins.
        const int shoots = _isFast ? 5 : 10, stands = shoots + (_isFast ? 6 : 11), thins = stands + (_isFast ? 3 : 6);
        // Slow beams shoot at tick 10, hit at 26 and end at 38; fast ones at 5, 13 and 19.
        const int glows = thins + (_isFast ? 3 : 6), ends = glows + (_isFast ? 3 : 6);
        const int speed = _isFast ? 2 : 1;
        const double shrinking = SHRINKING * speed;
        const int tick = _tick++;
        if (tick == 0) {
            addChild(_bottomGlow);
            _bottomGlow->setScale(FIRST_SCALE);
        } else if (tick < shoots) {
            // Slow glows reach 1 in nine steps of 0.1; fast ones get to 0.9 in four of 0.2, and
            // shoot sets the rest.
            _bottomGlow->setScale(_bottomGlow->scaleX() + FIRST_SCALE * speed);
        } else if (tick == shoots) {
            shoot();
        } else if (tick < stands) {
            // Ten slow steps of 240 or five fast ones of 480 add the same 2400 pixels, so both
            // beams end up 2483 long.
            extend(EXTENSION * speed);
            if (tick == stands - 1 && _wave) _wave->removeFromParent();
        } else if (tick < thins) {
            if (tick == thins - 1 && _isFull) _hit();
        } else if (tick < glows) {
            // Six steps of 0.15 or three of 0.3 leave a tenth of the thickness, which then goes
            // with the beam.
            if (_beam) _beam->setScaleY(std::max(0.0, _beam->scaleY() - shrinking));
            if (tick == glows - 1 && _beam) _beam->removeFromParent();
        } else {
            for (const auto& glow : {_bottomGlow, _topGlow})
                if (glow) glow->setScale(std::max(0.0, glow->scaleX() - shrinking));
            if (tick == ends - 1) end();
        }
    }

private:
    static constexpr double FIRST_SCALE = 0.1, FIRST_LENGTH = 83, WAVE_DISTANCE = 80, EXTENSION = 240, SHRINKING = 0.15;

    /// A part is scaled as a whole, whatever its own size.
    static Ref<Container> hold(const std::string& name, double width, double height) {
        const auto clip = makePart(name);
        clip->setScale(width, height);
        const auto holder = make<Container>();
        holder->addChild(clip);
        return holder;
    }
    void shoot() {
        _bottomGlow->setScale(1);
        if (!_isFull) return;
        for (const auto& part : {_beam, _wave, _topGlow}) addChild(part);
        _beam->setWidth(FIRST_LENGTH);
        _wave->setX(WAVE_DISTANCE);
        guarded([&] { _started(); });
    }
    void extend(double pixels) {
        if (!_isFull) return;
        _beam->setWidth(_beam->width() + pixels);
        _wave->moveBy(pixels, 0);
    }

    bool _isFast, _isFull;
    Answer<> _started, _hit;
    Ref<Container> _bottomGlow, _beam, _wave, _topGlow;
    int _tick = 0;
};

/// Where a shield takes a blow.
class KrEffectShield final : public ScheduledEffect {
public:
    KrEffectShield(std::string_view clipName, Point at, bool flipped, bool fast)
        : ScheduledEffect(clipName, at, flipped), _staticTicks(fast ? 15 : 35) {}

private:
    void step(int tick) override {
        if (tick < _staticTicks) return;
        // From full alpha the fourth step falls below 0, so a fast shield ends at tick 18 and a
        // slow one at 38.
        clip->setAlpha(clip->alpha() - 0.3);
        if (clip->alpha() <= 0) end();
    }
    int _staticTicks;
};

/// A line grows out of the drone towards its mech, three balls run down it, and it follows them.
class KrEffectRepairBeam final : public ScheduledEffect {
public:
    KrEffectRepairBeam(Point at, Point mech, Answer<> ended) : ScheduledEffect("repair1", at), _ended(std::move(ended)) {
        // The clip is drawn along the diagonal, so its 45 degrees are taken off: a mech straight
        // to the right gives -45.
        const double turned = std::atan2(mech.y - at.y, mech.x - at.x) * 180 / std::numbers::pi - DESIGNED_ANGLE;
        clip->setRotation(turned);
        // Unscaled, the line grows to 6 * 20 * sqrt 2, about 170 pixels; a mech 340 away doubles
        // the clip.
        clip->setScale(std::hypot(mech.x - at.x, mech.y - at.y) / (GROWS * LINE_SPEED * std::numbers::sqrt2)); // a dwarf's drone is near
        turn("mcBall", -turned);
        show("mcBall", false);
        change("mcLine", [&](Node& line) {
            line.setScaleX(0);
            clip->addChildAt(Ref<Node>(&line), 0);
        });
    }

private:
    static constexpr double DESIGNED_ANGLE = 45;
    static constexpr int GROWS = 6, BALL = 8, BALLS = 3, LEAVES = 7; // ticks

    void step(int tick) override {
        const int run = tick - GROWS, exit = run - BALLS * BALL;
        if (run < 0) return stretch(LINE_SPEED);
        if (exit < 0) {
            show("mcBall", true);
            // One member plays all three balls: way runs from 14 to 112 in eight ticks and jumps
            // back for the next.
            const double way = (run % BALL + 1) * BALL_SPEED;
            change("mcBall", [&](Node& ball) { ball.setPosition(way, way); });
            if (exit == -1) {
                show("mcBall", false);
                // Called at tick 29, while the line still has seven ticks to go.
                _ended();
            }
            return;
        }
        // The line shrinks by 20 a tick along both axes and moves on by 19, so its far end nearly
        // stays and the near end follows the balls. The seventh step finds it at 0 already.
        stretch(-LINE_SPEED);
        change("mcLine", [](Node& line) { line.moveBy(LEAVING_SPEED, LEAVING_SPEED); });
        if (exit == LEAVES - 1) end();
    }
    /// The line is drawn along its own x axis, and turned by 45 degrees.
    void stretch(double pixels) {
        change("mcLine", [&](Node& line) {
            const double designed = line.ownBounds().width;
            if (designed > 0) line.setScaleX(std::max(0.0, line.scaleX() + pixels * std::numbers::sqrt2 / designed));
        });
    }
    static constexpr double LINE_SPEED = 20, BALL_SPEED = 14, LEAVING_SPEED = 19;

    Answer<> _ended;
};
}

void BeamEffects::createFireBeam(Container& holder, const Beam& beam, Point at, Answer<> started, Answer<> hit) {
    effectsM->showEffect(holder, make<KrEffectFireBeam>(beam, at, std::move(started), std::move(hit)));
}

KrEffect& BeamEffects::createShield(Container& holder, Point at, std::string_view colour, std::string_view placement, bool flipped,
                                    bool fast) {
    const std::string clip = std::string(placement == "top" ? "shieldAbsorbDamageTop_" : "shieldAbsorbDamage_") + std::string(colour);
    // The back uses the front's clip mirrored, so for a flipped mech hit from behind the two
    // cancel out.
    const auto shield = make<KrEffectShield>(clip, at, flipped != (placement == "back"), fast);
    effectsM->showEffect(holder, shield);
    // The local Ref ends here; the reference is good for as long as the effect is held elsewhere.
    return *shield;
}

void BeamEffects::createRepairBeam(Container& holder, Point at, Point mech, Answer<> ended) {
    effectsM->showEffect(holder, make<KrEffectRepairBeam>(at, mech, std::move(ended)));
}
