/*
 * Pins down the timing of the battle effects, tick by tick. A test creates an effect on an empty
 * holder, and run() steps the manager until the holder has no children left, while callbacks write
 * the current tick into shared notes. Chance is fixed and particles are fully switched on, so the
 * expected ticks are exact numbers. Since the notes and the holder live as long as the fixture,
 * tests with several cases reset the notes or clear the effects in between.
 */
#include "client/battle/BattleState.h"
#include "client/effects/KrEffecstManager.h"
#include "client/game/GameOptions.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "runtime/base/Chance.h"
#include "tests/client/TestClient.h"

namespace {
/// Effects on a holder of their own, with all particles. Chance always gives the same, unless a test wants otherwise.
struct Effects : testing::Test {
    // With a constant chance an effect runs the same way each time, and a ratio of 1 keeps
    // particles from being thinned out, which would change the child counts.
    Effects() {
        setChance([] { return 0.5; });
        data.gameOptions->clipParticleEffects = true;
        data.gameOptions->clipParticleEffectsRatio = 1;
    }
    // The chance source is set outside the fixture, so it is handed back here; otherwise later
    // tests would go on with 0.5.
    ~Effects() override { setChance({}); }

    /// Notes in which ticks something happened, counted from 1.
    struct Times {
        std::vector<int> launches, hits, ends;
        std::vector<bool> withSound;
        std::string direction;
    };
    // Builds callbacks that write into times. They capture this and read tick at the moment of the
    // call, so they fit only effects that are stepped by a loop over the member tick.
    ShotCallbacks note() {
        return {.launched = {holder.get(), [this](uint32_t, std::string_view, std::string_view) { times.launches.push_back(tick); }},
                .hit = {holder.get(),
                        [this](uint32_t, std::string_view direction, bool, bool sound) {
                            times.hits.push_back(tick);
                            times.withSound.push_back(sound);
                            times.direction = direction;
                        }},
                .ended = [this] { times.ends.push_back(tick); }};
    }
    /// Until nothing is left; answers how many ticks that took.
    int run(int most = 400) {
        // The counter is the member, not a local, because the callbacks read it. It restarts at 1
        // with each run, so ticks noted in a second run are not added to those of the first. An
        // effect that does not go away gives the value of most, here 400 unless a test passes
        // less.
        for (tick = 1; tick <= most; ++tick) {
            const Turn turn;
            effects.onEnterFrameTrigger();
            if (holder->childCount() == 0) return tick;
        }
        return most;
    }
    void setNewEffects(bool on) { data.generalSettings.set("newVisualEffectsEnabled", int(on)); }

    TestClient client;
    KrEffecstManager& effects = *KrEffecstManager::gi();
    KrDataManager& data = *KrDataManager::gi();
    const Ref<Container> holder = make<Container>();
    Times times;
    int tick = 0;
};

using Ticks = std::vector<int>;

TEST_F(Effects, shotsHitOneAfterTheOtherAndTheLastEndsTheAttack) {
    // The way of 400 at speed 80 takes 5 ticks, and the tick of the launch is the first of them.
    // Shots start 6 ticks apart at 1, 7 and 13, so they hit at 5, 11 and 17. Only the last hit has
    // a sound, and the attack ends in its tick.
    const ShotEffects::Flight flight{.clip = "bullet1", .muzzleEffect = "bulletFire1", .distance = 400, .speed = 80, .delayStep = 6};
    effects.createProjectileShots(*holder, flight, 0, {{0, -100}, {0, -90}, {0, -80}}, note());
    run(17);
    EXPECT_EQ(times.launches, (Ticks{1, 7, 13}));
    EXPECT_EQ(times.hits, (Ticks{5, 11, 17}));
    EXPECT_EQ(times.withSound, (std::vector{false, false, true}));
    EXPECT_EQ(times.ends, (Ticks{17}));
}

TEST_F(Effects, aWeaponAndItsShotMayHaveTheSameName) {
    // Both libraries have a clip called "laser2", but only the one from "items2" has a child
    // "mcFire1". That child tells which of the two was found, so the library name must stay part
    // of the lookup.
    const auto shot = KrExternalAssetsManager::gi()->getAsset("general", "laser2");
    EXPECT_FALSE(shot->find("mcFire1"));
    EXPECT_TRUE(KrExternalAssetsManager::gi()->getAsset("items2", "laser2")->find("mcFire1"));
}

TEST_F(Effects, grenadesComeDownWhereTheyShall) {
    double highest = 0, last = 0;
    effects.createProjectileShots(*holder, {.clip = "grenade1", .flipped = true, .distance = 320, .offset = 40, .speed = 10}, 0,
                                  {{500, -100}}, note());
    // Steps by hand instead of with run(), because the grenade's height is read after each tick.
    // The limit of 99 only keeps a grenade that does not land from looping on.
    for (tick = 1; times.ends.empty() && tick < 99; ++tick) {
        effects.onEnterFrameTrigger();
        const auto* shot = dynamic_cast<Container*>(holder->childAt(0));
        // Leaves before the increment, so tick stays at the one in which the attack ended, and the
        // position is taken only while the grenade is flying.
        if (!times.ends.empty()) break;
        last = shot->childAt(0)->y();
        // Up is negative, so the highest point is the smallest y.
        highest = std::min(highest, last);
        EXPECT_LE(shot->childAt(0)->x(), 0);
    }
    // The distance of 320 at speed 10 makes 32 ticks. The last height seen may miss the offset of
    // 40 by up to 16, as it is read one tick before the end.
    EXPECT_EQ(tick, 32);
    EXPECT_LT(highest, -90);
    EXPECT_NEAR(last, 40, 16);
}

TEST_F(Effects, artilleryFallsOnItsTarget) {
    // The same rocket needs 4 ticks more on the diagonal way, and the direction passed to the hit
    // changes with it. In both cases the attack ends in the tick of the hit.
    struct {
        bool diagonal;
        int hit;
        const char* direction;
    } const cases[]{{false, 62, "yAxis"}, {true, 66, "xAxisBack"}};
    for (const auto& expected : cases) {
        times = {};
        effects.createArtilleryBarrage(*holder, {.clip = "rocket1", .speed = 40}, {.from = {0, -100}}, {600, -100}, expected.diagonal,
                                       note());
        run(80);
        EXPECT_EQ(times.hits, (Ticks{expected.hit}));
        EXPECT_EQ(times.direction, expected.direction);
        EXPECT_EQ(times.ends, times.hits);
    }
}

TEST_F(Effects, orbsRollAndWavesFollowEachOther) {
    effects.createOrb(*holder, {.clip = "orbRed1", .tailClip = "orbTailRed1", .colour = "red", .distance = 600}, OrbEffects::Blast::Orb,
                      {0, -150}, note());
    run(40);
    EXPECT_EQ(times.ends, (Ticks{30}));
    // Without this reset the end of the orb at 30 would stand in front of the end of the waves.
    times = {};
    effects.createShockWave(*holder, {.clip = "shockWaveShotRed1", .tailClip = "shockWaveTailRed1", .distance = 350},
                            {{0, 0}, {0, 0}, {0, 0}}, note());
    run(40);
    // Three waves start 10 ticks apart. The last starts at 21 and ends at 30, its tenth tick
    // counting the first, and only that one ends the attack.
    EXPECT_EQ(times.launches, (Ticks{1, 11, 21}));
    EXPECT_EQ(times.ends, (Ticks{30}));
}

TEST_F(Effects, theFlameThrowerBurnsItsTimeUnlessItIsStopped) {
    // At normal speed the thrower hits twice, at 30 and 50, with either setting of the new
    // effects. At double speed there is a single hit at 26. The end falls in the tick of the last
    // hit in all three cases.
    const FlameEffects::FlameThrower thrower{.from = {0, -100}, .fireEffect = "flameFireB1"};
    struct {
        bool fast, newEffects;
        Ticks hits;
        int end;
    } const cases[]{{false, false, {30, 50}, 50}, {false, true, {30, 50}, 50}, {true, false, {26}, 26}};
    for (const auto& expected : cases) {
        times = {};
        setNewEffects(expected.newEffects);
        data.gameOptions->setGeneralSpeedRatio(expected.fast ? GameOptions::GENERAL_SPEED_RATIO_DOUBLE
                                                             : GameOptions::GENERAL_SPEED_RATIO_NORMAL);
        effects.activateFlameThrower(*holder, thrower, note());
        run(60);
        EXPECT_EQ(times.hits, expected.hits);
        EXPECT_EQ(times.ends, (Ticks{expected.end}));
        // Takes away what the case may have left, so that run() in the next one does not wait for
        // old flames.
        effects.clearAllEffects();
    }
    times = {};
    // The last case has left double speed on, so this thrower would hit at 26. It is cleared after
    // 10 ticks, and neither the hit nor the end may be reported after that.
    effects.activateFlameThrower(*holder, thrower, note());
    run(10);
    effects.clearAllEffects();
    run(60);
    EXPECT_TRUE(times.hits.empty() && times.ends.empty());
}

TEST_F(Effects, beamsShootHitAndGo) {
    struct {
        bool fast, chargeOnly;
        Ticks started, hit;
        int gone;
    } const cases[]{{false, false, {11}, {27}, 39}, {true, false, {6}, {14}, 20}, {false, true, {}, {}, 39}};
    // A beam that only charges calls neither callback, yet it stays for the same 39 ticks as a
    // full one at normal speed. The fast beam starts at 6 instead of 11 and is gone at 20.
    for (const auto& expected : cases) {
        Ticks started, hit;
        effects.createFireBeam(
            *holder, {.colour = "blue", .chargeOnly = expected.chargeOnly, .fast = expected.fast}, {}, [&] { started.push_back(tick); },
            [&] { hit.push_back(tick); });
        EXPECT_EQ(run(), expected.gone);
        EXPECT_EQ(started, expected.started);
        EXPECT_EQ(hit, expected.hit);
    }
}

TEST_F(Effects, lastTheirTimeAndLeaveNothing) {
    // The number is the tick in which the holder becomes empty, which can be later than the end
    // callback: the repair beam reports its end at 30 but is gone only at 37. An effect that left
    // a child behind would give 400 and fail under its name.
    struct {
        const char* what;
        std::function<void()> create;
        int ticks;
    } const cases[]{
        {"shield", [&] { effects.createShield(*holder, {}, "red", "back", true, false); }, 39},
        {"repair",
         [&] {
             effects.createRepairBeam(*holder, {}, {-80, 90}, [&] { times.ends.push_back(tick); });
         },
         37},
        {"disappear",
         [&] { effects.createTeleportDisappear(*holder, "teleportDisappearAnim", {}, 200, 1, [&] { times.ends.push_back(tick); }); }, 36},
        {"reappear", [&] { effects.createTeleportReappear(*holder, "teleportReappearAnim", {}, 200, 1); }, 28},
        {"shutdown", [&] { effects.createShutDown(*holder, "shutDownAnim", {}, [&] { times.ends.push_back(tick); }); }, 46},
        {"charge", [&] { effects.createEnergyChargeMC(*holder, {.colour = "blue"}, [&] { times.ends.push_back(tick); }); }, 35},
        {"machine gun", [&] { effects.createMachineGunFire(*holder, "machineGunFire3", {}, 3, true, 19); }, 20},
        {"electricity", [&] { effects.createElectricity(*holder, "electricityRedBig1", {}); }, 6},
        {"muzzle", [&] { effects.createFireEffect("bulletFire3", {}, true, 0, *holder); }, 8},
        {"stomp", [&] { effects.createStompFire(*holder, "stompFire1", {}, false); }, 12},
        {"explosion", [&] { effects.createExplosion({}, *holder); }, 12},
        {"mega", [&] { effects.createMegaExplosion(*holder, {}, false, true); }, 61},
        {"energy", [&] { effects.createEnergyExplosion(*holder, {}); }, 31},
        {"orb", [&] { effects.createOrbExplosionSub(*holder, {}); }, 21},
        {"flame", [&] { effects.createFlame(*holder, "flame1", {}, 100, false, 2, 13); }, 28},
    };
    setNewEffects(false);
    for (const auto& effect : cases) {
        effect.create();
        EXPECT_EQ(run(), effect.ticks) << effect.what;
    }
    // The notes are not reset between the cases, so this holds the four effects with a callback in
    // table order: repair, disappear, shutdown and charge.
    EXPECT_EQ(times.ends, (Ticks{30, 26, 46, 35}));
}

/// The drone may still be on its way after the mech.
TEST_F(Effects, aRepairBeamPointsAtTheMech) {
    for (const Point mech : {Point{-80, 90}, Point{0, 90}, Point{120, 90}}) {
        effects.createRepairBeam(*holder, {}, mech, {});
        run(5);
        const Rect beam = holder->ownBounds();
        // The beam starts at the holder's origin, so the middle of its bounds must lie in the
        // direction of the mech. For the mech at 120, 90 that angle is about 0.64 radians, and the
        // beam may differ by 0.1.
        EXPECT_NEAR(std::atan2(beam.y + beam.height / 2, beam.x + beam.width / 2), std::atan2(mech.y, mech.x), 0.1);
        effects.clearAllEffects();
    }
}

TEST_F(Effects, sparksFollowTheWaysOfOthersWhenEnoughHaveFlown) {
    // Two waves of 20 sparks give 40 children at once, before the first tick. The places are read
    // after 5 ticks, and then the rest of the burst runs out, so the next one starts with an empty
    // holder.
    const auto burst = [&] {
        effects.createSparksMC(*holder, {.at = {0, -95}, .countPerWave = 20, .waves = 2, .lifeTicks = 10});
        EXPECT_EQ(holder->childCount(), 40);
        std::vector<Point> places;
        run(5);
        for (const auto& spark : holder->children()) places.push_back(spark->position());
        EXPECT_LT(run(), 30);
        return places;
    };
    const auto flown = burst(), followed = burst();
    EXPECT_EQ(flown, followed);
    // A fifth of one spark per wave would round down to nothing, but each of the four waves keeps
    // its spark.
    data.gameOptions->clipParticleEffectsRatio = 0.2;
    effects.createSparksMC(*holder, {.countPerWave = 1, .waves = 4});
    EXPECT_EQ(holder->childCount(), 4) << "few are still some";
}

TEST_F(Effects, designedClipsPlayOnceAlsoWhileAReplayIsPaused) {
    // The pause shows that these clips run on the client's loop: time is advanced here without a
    // call to onEnterFrameTrigger.
    data.battleState->battle_gamePaused = true;
    effects.addAnimatedEffect("effect_explosionMedium1", *holder, {10, 20}, {.scale = -1.5, .delayFrames = 2});
    // With a delay of two frames the clip is still missing after 68 ms and there after 102 ms.
    client.loop.advance(34 * 2);
    EXPECT_EQ(holder->childCount(), 0);
    client.loop.advance(34);
    ASSERT_EQ(holder->childCount(), 1);
    // A negative scale mirrors only sideways: x keeps the sign and y takes the size, so -1.5 gives
    // -1.5 and 1.5.
    EXPECT_EQ(holder->childAt(0)->scaleX(), -1.5);
    EXPECT_EQ(holder->childAt(0)->scaleY(), 1.5);
    effects.clearAllEffects();
    // clearAllEffects does not touch designed clips. They go when they have played, or at once
    // with abortGeneralEffects.
    EXPECT_EQ(holder->childCount(), 1);
    effects.createGeneralEffect(*holder, "stompLegHit1", {}, {});
    client.loop.advance(1000);
    EXPECT_EQ(holder->childCount(), 0);
    effects.createGeneralEffect(*holder, "stompLegHit1", {}, {});
    effects.abortGeneralEffects();
    EXPECT_EQ(holder->childCount(), 0);
}
} // namespace
