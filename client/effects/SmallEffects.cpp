/*
 * Plays short effects as objects that count their own ticks and end themselves. All but the coin
 * are ScheduledEffects, whose step(tick) shows, hides, scales or fades named children of one clip;
 * the coin moves and scales itself in runFrame. The SmallEffects methods at the end build an
 * effect and pass it to effectsM->showEffect with its holder, except where the newer visuals play
 * a designed clip through addAnimatedEffect. Callbacks are called from inside step, so their
 * moment is set by the tick constants of each class.
 */
#include "client/effects/SmallEffects.h"

#include "client/effects/KrEffecstManager.h"
#include "client/effects/ScheduledEffect.h"
#include "client/game/KrDataManager.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/screens/KrBaseScreen.h"
#include "client/screens/KrScreensManager.h"
#include "runtime/base/Chance.h"

namespace {
constexpr int BALLS_IN_RING = 9;

/// Two rings of light around a ball, and a flash; or one designed clip in their place.
class Teleport : public ScheduledEffect {
protected:
    Teleport(std::string_view clipName, Point at, double size, double scale) : ScheduledEffect(clipName, at), _scale(scale) {
        // Scales the whole effect so that the clip becomes size wide. A clip without width keeps
        // its scale, as there is nothing to divide by.
        if (clip->width() > 0) setScale(size / clip->width());
        if (isDesigned) show("mcBallA1", false);
    }
    void showRings(bool visible) {
        for (int ball = 1; ball <= BALLS_IN_RING; ++ball)
            for (const std::string_view ring : {"mcBallB", "mcBallC"}) show(numbered(ring, ball), visible);
    }
    // The designed clip becomes a sibling of this effect, so a parent is needed. The constructor
    // has none yet, which is why the subclasses call this at tick 1.
    void playDesigned() const {
        if (isDesigned && parent()) KrEffecstManager::gi()->addAnimatedEffect("effect_teleport", *parent(), position(), {.scale = _scale});
    }
    // Stops at 0, because a negative scale would mirror the light and let it grow again.
    void scaleLight(double change_) {
        change("mcLight", [&](Node& light) { light.setScale(std::max(0.0, light.scaleX() + change_)); });
    }

    const bool isDesigned = KrDataManager::gi()->newVisualEffects();

private:
    double _scale;
};

class KrEffectTeleportDisappear final : public Teleport {
public:
    KrEffectTeleportDisappear(std::string_view clipName, Point at, double size, double scale, Answer<> gone)
        : Teleport(clipName, at, size, scale), _gone(std::move(gone)) {
        show("mcLight", false);
        showRings(false);
    }

private:
    // The first ring appears on ticks 1 to 9, the second on 10 to 18. The light grows by 0.17 on
    // ticks 19 to 24, about 1 in all, and shrinks by 0.1 on 25 to 34.
    static constexpr int LIGHT = 19, GONE = 25, TICKS = 35;

    void step(int tick) override {
        if (tick >= TICKS) return end();
        // Called when the light is at its largest, ten ticks before the effect ends.
        if (tick == GONE) _gone();
        if (tick == 1) playDesigned();
        if (!isDesigned && tick >= 1 && tick < LIGHT)
            show(tick <= BALLS_IN_RING ? numbered("mcBallB", tick) : numbered("mcBallC", tick - BALLS_IN_RING));
        if (tick == LIGHT) show("mcLight");
        if (tick >= LIGHT) scaleLight(tick < GONE ? 0.17 : -0.1);
    }
    Answer<> _gone;
};

class KrEffectTeleportReappear final : public Teleport {
public:
    KrEffectTeleportReappear(std::string_view clipName, Point at, double size, double scale) : Teleport(clipName, at, size, scale) {
        change("mcLight", [](Node& light) { light.setScale(1); });
        if (isDesigned) showRings(false);
    }

private:
    // Once the light is gone each tick hides one ball: the first ring on ticks 8 to 16, the second
    // on 17 to 25, mcBallA1 on 26. TICKS must leave room for these 19 steps.
    static constexpr int LIGHT_GONE = 7, TICKS = 27;

    void step(int tick) override {
        if (tick >= TICKS) return end();
        if (tick == 1) playDesigned();
        if (tick < LIGHT_GONE) return scaleLight(-0.15);
        if (tick == LIGHT_GONE) return show("mcLight", false);
        const int ball = tick - LIGHT_GONE;
        show(ball <= BALLS_IN_RING       ? numbered("mcBallB", ball)
             : ball <= 2 * BALLS_IN_RING ? numbered("mcBallC", ball - BALLS_IN_RING)
                                         : "mcBallA1",
             false);
    }
};

/// Three arrows slide down over a mech, one after the other.
class KrEffectShutDown final : public ScheduledEffect {
public:
    KrEffectShutDown(std::string_view clipName, Point at, Answer<> ended) : ScheduledEffect(clipName, at), _ended(std::move(ended)) {
        for (int arrow = 1; arrow <= ARROWS; ++arrow) change(numbered("mcArrow", arrow), [](Node& node) { node.setAlpha(0); });
    }

private:
    // An arrow takes 25 ticks: 5 to appear, 15 to slide and 5 to vanish. The next one starts 10
    // ticks after it, so their times overlap.
    static constexpr int ARROWS = 3, TICKS_BETWEEN = 10, FADING = 5, SLIDING = 15;

    void step(int tick) override {
        // The third arrow starts at tick 20 and has its last step at 44, so this is tick 20 + 10 +
        // 15 = 45. The callback comes after end() and finds the effect already ended.
        if (tick == (ARROWS - 1) * TICKS_BETWEEN + 2 * FADING + SLIDING) {
            end();
            return _ended();
        }
        for (int arrow = 1; arrow <= ARROWS; ++arrow) {
            const int own = tick - TICKS_BETWEEN * (arrow - 1);
            const std::string name = numbered("mcArrow", arrow);
            if (own < 0 || own >= 2 * FADING + SLIDING) continue;
            if (own < FADING)
                fade(name, -1.0 / FADING);
            else if (own < FADING + SLIDING)
                lift(name, -6.6);
            else
                fade(name, 1.0 / FADING);
        }
    }
    Answer<> _ended;
};

class KrEffectElectricity final : public ScheduledEffect {
public:
    KrEffectElectricity(std::string_view clipName, Point at) : ScheduledEffect(clipName, at) {
        setRotation(360 * chance());
        for (int picture = 2; picture <= PICTURES; ++picture) show(numbered("mc", picture), false);
    }

private:
    static constexpr int PICTURES = 4;

    // The first picture stands until tick 2. Ticks 2 to 4 each swap in the next one, and tick 5
    // ends the effect.
    void step(int tick) override {
        if (tick < 2) return;
        if (tick > PICTURES) return end();
        show(numbered("mc", tick - 1), false);
        show(numbered("mc", tick));
    }
};

/// The muzzle of a machine gun flickers.
class KrEffectMachineGunFire final : public ScheduledEffect {
public:
    KrEffectMachineGunFire(std::string_view clipName, Point at, uint32_t type, bool flipped, uint32_t ticks)
        : ScheduledEffect(clipName, at, flipped), _type(type), _left(ticks) {}

private:
    void step(int) override {
        if (_left == 0) return end();
        const uint32_t pictures = _type == 3 ? 4 : 2, beat = _type == 2 ? 3 : pictures; // the second kind pauses
        // The remainder of the ticks left picks the picture, so they run backwards: type 3 with 8
        // ticks left shows mcGrp1, then 4, 3 and 2. For type 2 the beat is 3, and remainder 2
        // matches neither picture, which gives the dark tick.
        for (uint32_t picture = 0; picture < pictures; ++picture) show(numbered("mcGrp", int(picture) + 1), _left % beat == picture);
        --_left;
    }
    uint32_t _type, _left;
};

/// Two flames under a foot: they grow, burn for a while, and die down.
class KrEffectJumpJet final : public ScheduledEffect {
public:
    KrEffectJumpJet(Point at, uint32_t ticks) : ScheduledEffect("jumpJetAnimManual", at), _left(ticks) {}

private:
    static constexpr double CHANGE = 0.15, SMALLEST = 0.2;

    // The scale of mcJet1 stands for both flames. While ticks remain they grow until it reaches 1
    // (0.95 becomes 1.1), and only then does _left count down. After that they shrink to SMALLEST,
    // and the effect ends. Without mcJet1 the scale counts as 0, which ends it at once.
    void step(int) override {
        const Node* jet = clip->find("mcJet1");
        const double scale = jet ? jet->scaleX() : 0;
        if (_left > 0 && jet) return scale < 1 ? scaleJets(CHANGE) : void(--_left);
        scale > SMALLEST ? scaleJets(-CHANGE) : end();
    }
    void scaleJets(double by) {
        for (const std::string_view name : {"mcJet1", "mcJet2"}) shrink(name, -by);
    }
    uint32_t _left;
};

class KrEffectFlyingGoldCoin final : public KrEffect {
public:
    KrEffectFlyingGoldCoin(Point from, Point to, double endSize, bool isToken) : _step{(to.x - from.x) / TICKS, (to.y - from.y) / TICKS} {
        const auto coin = KrExternalAssetsManager::gi()->getAsset("general", isToken ? "flyingCoin_token" : "flyingCoin_gold");
        coin->playFrom(1);
        addChild(coin);
        setPosition(from);
        setSize(FIRST_SIZE, FIRST_SIZE);
        // Relative to the scale that setSize has just left, so it must follow that call. With an
        // end size of 30 each of the six ticks takes off (1 - 30 / 66) / 6, about 9% of the first
        // scale.
        _scaleStep = scaleX() * (endSize / FIRST_SIZE - 1) / TICKS;
    }
    void runFrame() override {
        if (_tick++ == TICKS) return end();
        moveBy(_step.x, _step.y);
        setScale(scaleX() + _scaleStep);
    }

private:
    static constexpr int TICKS = 6;
    static constexpr double FIRST_SIZE = 66;
    Point _step;
    double _scaleStep;
    int _tick = 0;
};
}

void SmallEffects::createTeleportDisappear(Container& holder, std::string_view clipName, Point at, double size, double scale,
                                           Answer<> gone) {
    effectsM->showEffect(holder, make<KrEffectTeleportDisappear>(clipName, at, size, scale, std::move(gone)));
}

void SmallEffects::createTeleportReappear(Container& holder, std::string_view clipName, Point at, double size, double scale) {
    effectsM->showEffect(holder, make<KrEffectTeleportReappear>(clipName, at, size, scale));
}

void SmallEffects::createShutDown(Container& holder, std::string_view clipName, Point at, Answer<> ended) {
    effectsM->showEffect(holder, make<KrEffectShutDown>(clipName, at, std::move(ended)));
}

void SmallEffects::createElectricity(Container& holder, std::string_view clipName, Point at, double scale) {
    if (!effectsM->areParticleEffectsAllowed()) return;
    if (!dataM->newVisualEffects()) return effectsM->showEffect(holder, make<KrEffectElectricity>(clipName, at));
    if (clipName.starts_with("electricityRed")) // a flame, which burns upwards
        effectsM->addAnimatedEffect("effect_flame2", holder, at, {.scale = scale, .rotation = 50 * chance() - 25});
    else
        effectsM->addAnimatedEffect("effect_electricity1", holder, at, {.scale = scale, .rotation = 360 * chance()});
}

void SmallEffects::createMachineGunFire(Container& holder, std::string_view clipName, Point at, uint32_t type, bool flipped,
                                        uint32_t ticks) {
    effectsM->showEffect(holder, make<KrEffectMachineGunFire>(clipName, at, type, flipped, ticks));
}

void SmallEffects::createJumpJet(Container& holder, Point at, uint32_t ticks) {
    effectsM->showEffect(holder, make<KrEffectJumpJet>(at, ticks));
}

/// To the counter in the top bar; without one it flies up.
void SmallEffects::createFlyingGoldCoinEffect(Point from, bool toTokens) {
    constexpr double WITHOUT_COUNTER = 250, SIZE = 30, SIZE_WITHOUT_COUNTER = 50;
    const bool isBase = screensM->isScreenOpened(SCR_BASE_BUILDING_MAIN);
    const auto screen = screensM->getScreen(isBase ? SCR_BASE_BUILDING_MAIN : SCR_DISPLAY_REWARD);
    auto* holder = screen ? screen->find<Container>(isBase ? "mcEffectsHolder1" : "mcGoldCoinsFlyingHolder") : nullptr;
    // The coin needs a layer in the base screen or else in the reward screen; without one nothing
    // is shown.
    if (!holder) return;
    Point to{from.x, from.y - WITHOUT_COUNTER};
    const auto topBar = screensM->isScreenOpened(SCR_TOP_BAR) ? screensM->getScreen(SCR_TOP_BAR) : nullptr;
    const Node* counter = topBar ? topBar->find(toTokens ? "mcTooltip_tokens" : "mcGold") : nullptr;
    // The counter lies in another screen than the holder, so the target is converted from the
    // counter's parent to the holder. The start is used as it is and must already be in the
    // holder's coordinates.
    if (counter) to = counter->parent()->matrixTo(holder).apply(Point{counter->x() + 80, counter->y() + (toTokens ? 40 : 20)});
    effectsM->showEffect(*holder, make<KrEffectFlyingGoldCoin>(from, to, counter ? SIZE : SIZE_WITHOUT_COUNTER, toTokens));
}
