/*
 * Drives the figure of a mech on the mission map tick by tick and compares its exported state. The
 * fixture makes figures and calls their frame trigger directly, so that the tests can count exact
 * ticks. They cover the walking cycle at both speeds, the stomp with its callback, and the handing
 * over of a half finished step from one figure to another.
 */
#include "client/missions/KrMapMech.h"
#include "tests/client/TestClient.h"

#include <gmock/gmock.h>

namespace {
struct MapMech : testing::Test {
    Ref<KrMapMech> figure(std::string_view type = KrMapMech::TYPE_MECH) {
        const auto made = make<KrMapMech>();
        made->initialize(type);
        return made;
    }
    static void tick(KrMapMech& mech, int ticks) {
        while (ticks-- > 0) mech.onEnterFrameTrigger();
    }
    TestClient client;
};

// The legs end each step where they began, at both speeds: a figure that walks for minutes must not come apart.
TEST_F(MapMech, walksWithoutDrifting) {
    for (const auto direction : {"up", "down", "left", "right"})
        for (const bool fast : {false, true}) {
            const auto mech = figure();
            if (fast) mech->setFastAnimationSpeed();
            mech->setStatusAndDirection("walk", direction);
            // The first tick puts the limbs into the walking pose, so the state to compare with is
            // taken after it.
            tick(*mech, 1);
            const auto begin = mech->exportMechState();
            tick(*mech, fast ? 6 : 12);
            EXPECT_NE(mech->exportMechState().mcLeft.at, begin.mcLeft.at) << direction;
            // A cycle takes 24 ticks, or 12 when fast, and half of one has already passed. At
            // normal speed 24 * 50 - 12 = 1188 ticks are left, which completes 50 cycles. The
            // positions are compared exactly, so even a small error that adds up with each cycle
            // would show.
            tick(*mech, (fast ? 12 : 24) * 50 - (fast ? 6 : 12));
            const auto end = mech->exportMechState();
            EXPECT_EQ(end.mcLeft.at, begin.mcLeft.at) << direction << fast;
            EXPECT_EQ(end.mcTorso.at, begin.mcTorso.at) << direction << fast;
            EXPECT_EQ(end.mcRight.scaleY, begin.mcRight.scaleY) << direction << fast;
        }
    const auto tank = figure(KrMapMech::TYPE_TANK);
    tank->setStatusAndDirection("walk", "left");
    tick(*tank, 1);
    const auto begin = tank->exportMechState();
    tick(*tank, 5);
    EXPECT_EQ(tank->exportMechState().mcLeft.at, begin.mcLeft.at) << "tracks stay in their place";
    EXPECT_NE(tank->exportMechState().mcTorso.at, begin.mcTorso.at);
}

TEST_F(MapMech, stompsOnceAndMayBeGoneAfterwards) {
    const auto mech = figure();
    int stomps = 0;
    mech->setStatusAndDirection("stomp", "down", [&] { stomps++; });
    // The callback is not due before the 25th tick; the 50 further ticks show that it isn't
    // repeated.
    tick(*mech, 24);
    EXPECT_EQ(stomps, 0);
    tick(*mech, 50);
    EXPECT_EQ(stomps, 1);
    EXPECT_EQ(mech->exportMechState().status, "stand");

    // The callback takes the figure apart from within its own frame trigger, so the trigger has to
    // bear that its children are gone when the callback returns.
    mech->setStatusAndDirection("stomp", "down", [&] { mech->removeMe(); });
    tick(*mech, 25);
    EXPECT_EQ(mech->childCount(), 0);
}

TEST_F(MapMech, handsItsStepOverToTheOneThatTakesItsPlace) {
    const auto before = figure(), after = figure();
    before->setStatusAndDirection("walk", "right");
    // 9 ticks end in the middle of a step. If the progress of the step were not part of the state,
    // the two figures would differ after 5 more.
    tick(*before, 9);
    after->importMechState(before->exportMechState());
    tick(*before, 5);
    tick(*after, 5);
    EXPECT_EQ(after->exportMechState().mcLeft.at, before->exportMechState().mcLeft.at);
    EXPECT_EQ(after->getDirection(), "right");
}
} // namespace
