/*
 * Checks how the effects manager steps its list when effects end, add others or clear everything
 * in the middle of a tick. Small test effects count down their ticks and run a given action in the
 * last one, and the holder's children show what the manager has removed. Pausing, frozen particles
 * and images that wait for each other are checked through the same tick call.
 */
#include "client/effects/KrEffecstManager.h"
#include "client/battle/BattleState.h"
#include "client/effects/KrEffect.h"
#include "client/game/GameOptions.h"
#include "tests/client/TestClient.h"

namespace {
/// Lives some ticks, and does something in its last.
struct Spark final : KrEffect {
    explicit Spark(int ticks, Kind kind = Kind::Ordinary, std::function<void()> last = {})
        : left(ticks), _kind(kind), last(std::move(last)) {}
    // The last tick is the one that brings left down to 0, so Spark(1) ends in its first. end()
    // comes before the action, so the action runs while the manager is still in its tick and this
    // effect already counts as ended.
    void runFrame() override {
        if (--left > 0) return;
        end();
        if (last) last();
    }
    Kind kind() const override { return _kind; }

    int left;
    Kind _kind;
    std::function<void()> last;
};

struct EffectsManager : testing::Test {
    // The effect needs both: the holder shows it, and the manager steps it and takes it off the
    // holder when it has ended.
    Ref<Spark> add(int ticks, KrEffect::Kind kind = KrEffect::Kind::Ordinary, std::function<void()> last = {}) {
        const auto spark = make<Spark>(ticks, kind, std::move(last));
        holder->addChild(spark);
        effects.addEffect(spark);
        return spark;
    }

    TestClient client;
    KrEffecstManager& effects = *KrEffecstManager::gi();
    KrDataManager& data = *KrDataManager::gi();
    const Ref<Container> holder = make<Container>();
};

TEST_F(EffectsManager, removesWhatHasEndedAndNothingElse) {
    const auto longest = add(5);
    add(1);
    Ref<Spark> young;
    // The effect made here joins the list while the manager walks it and is stepped in that same
    // tick, so it goes from 2 to 1. Of the four effects, the two with one tick are gone.
    add(1, KrEffect::Kind::Ordinary, [&] { young = add(2); });
    effects.onEnterFrameTrigger();
    EXPECT_EQ(holder->childCount(), 2);
    EXPECT_EQ(young->left, 1) << "stepped in the tick that made it";

    Ref<Spark> fresh;
    add(1, KrEffect::Kind::Ordinary, [&] {
        // Clearing marks only what is there at that moment. The five-tick effect goes although it
        // has time left, and the one added right afterwards stays.
        effects.clearAllEffects();
        fresh = add(9);
    });
    effects.onEnterFrameTrigger();
    effects.onEnterFrameTrigger();
    EXPECT_FALSE(longest->parent());
    EXPECT_TRUE(fresh->parent()) << "it came after the others had been cleared";
    data.battleState->battle_gamePaused = true;
    const int left = fresh->left;
    effects.onEnterFrameTrigger();
    EXPECT_EQ(fresh->left, left);
}

TEST_F(EffectsManager, freezesParticlesAndSweepsThemAway) {
    const auto particle = add(9, KrEffect::Kind::Particle), debris = add(9, KrEffect::Kind::Debris), other = add(9);
    // Turning particles off stops only the kind Particle: it stays at 9 while debris goes on to 8.
    // The sweep then takes both kinds, also the frozen one, and leaves the ordinary effect.
    data.gameOptions->clipParticleEffects = false;
    effects.onEnterFrameTrigger();
    EXPECT_EQ(particle->left, 9);
    EXPECT_EQ(debris->left, 8);
    effects.setAllSparksAndDebriesForDeletion();
    effects.onEnterFrameTrigger();
    EXPECT_EQ(holder->childCount(), 1);
    EXPECT_TRUE(other->parent());
}

TEST_F(EffectsManager, letsPicturesFlyTogether) {
    const auto source = make<Container>();
    int arrived = 0;
    // Only the first image passes true, and the single call with movingImageIDCounter below lets
    // both go. Until then 60 ticks bring none of them to its goal; afterwards 20 are enough for
    // both.
    for (int image = 0; image < 2; ++image)
        effects.createMovingImage(
            *source, {50, 50}, *holder, [&] { ++arrived; }, image == 0);
    for (int tick = 0; tick < 60; ++tick) effects.onEnterFrameTrigger();
    EXPECT_EQ(arrived, 0) << "until they are let go";
    effects.allowMovingImageMotion(effects.movingImageIDCounter);
    for (int tick = 0; tick < 20; ++tick) effects.onEnterFrameTrigger();
    EXPECT_EQ(arrived, 2);
    EXPECT_EQ(holder->childCount(), 0);
}
} // namespace
