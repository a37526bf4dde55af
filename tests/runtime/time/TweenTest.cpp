/*
 * Runs tweens on a virtual clock and checks the values they give to properties, the calls they
 * make and what ends them. A tween is set up by chained calls and moves from the next frame on,
 * unless it is put into a plan, which then decides its time. The fixture's clip is mostly the
 * target and its owner the object on whose life the tween also depends. The expected numbers
 * follow from the ease: half way, a linear tween is at 0.5 and the default one at 0.75.
 */
#include "runtime/time/Tween.h"

#include "runtime/base/Turn.h"
#include "runtime/time/TweenPlan.h"
#include "tests/runtime/clips/Drawn.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using testing::ElementsAre;

namespace {

struct Tweening : testing::Test {
    // Goes to a point in time counted from the start of the loop, not on by a span.
    void at(double seconds) { loop.advance(seconds * 1000 - loop.now()); }
    Loop::Work note(std::string text) {
        return [this, text] { notes.push_back(text); };
    }

    Loop loop{Loop::Time::Virtual};
    Ref<Container> clip = make<Container>();
    Ref<Container> owner = make<Container>();
    std::vector<std::string> notes;
};

TEST_F(Tweening, slowsDownAndArrivesInTime) {
    clip->setPosition(10, 5);
    tween(*clip, owner.get()).seconds(0.3).to(X, 110).to(SCALE, 3).then(note("there"));
    EXPECT_EQ(clip->x(), 10) << "nothing moves before the next frame";
    at(0.2);
    // Two thirds of the time are over, and the default ease leaves the square of the remaining
    // third: 1 - 1/9 of the way is done.
    EXPECT_NEAR(clip->x(), 10 + 100 * (1 - 1.0 / 9), 1e-9);
    EXPECT_TRUE(isTweening(*clip));
    EXPECT_THAT(notes, ElementsAre());
    at(0.3);
    EXPECT_THAT(notes, ElementsAre("there"));
    EXPECT_THAT((std::vector{clip->x(), clip->y(), clip->scaleX(), clip->scaleY()}), ElementsAre(110, 5, 3, 3));
    EXPECT_FALSE(isTweening(*clip));
}

TEST_F(Tweening, replacesOlderOnesWhenItStarts) {
    tween(*clip, owner.get()).seconds(1).ease(Ease::linear).to(X, 100).then(note("replaced"));
    tween(*clip, owner.get()).seconds(1).ease(Ease::linear).to(Y, 100).to(SCALE_X, 2).then(note("half replaced"));
    // Its values are taken over when it starts, not when it is made. At 0.5 s it finds x at 50 and
    // scaleX at 1.5, so half way, at 1 s, they are 25 and 2.25. The first tween has then lost its
    // one property and never makes its call; the second still has Y to finish.
    tween(*clip, owner.get()).delay(0.5).seconds(1).ease(Ease::linear).to(X, 0).to(SCALE, 3);
    at(0.5);
    EXPECT_NEAR(clip->x(), 50, 1e-9);
    at(1);
    EXPECT_NEAR(clip->x(), 25, 1e-9);
    EXPECT_NEAR(clip->scaleX(), 2.25, 1e-9);
    EXPECT_NEAR(clip->y(), 100, 1e-9);
    at(2);
    EXPECT_THAT(notes, ElementsAre("half replaced"));
}

TEST_F(Tweening, knowsWhereItStartsAndEnds) {
    struct {
        std::function<void(Tween)> plan;
        double atOnce, half, end;
    } cases[] = {
        {[](Tween tween) { tween.to(X, 30); }, 10, 20, 30},
        {[](Tween tween) { tween.by(X, -10); }, 10, 5, 0},
        {[](Tween tween) { tween.from(X, 50); }, 50, 30, 10},
        {[](Tween tween) { tween.from(X, 50).to(X, 0); }, 50, 25, 0},
    };
    for (const auto& wanted : cases) {
        clip->setX(10);
        const double start = loop.now() / 1000;
        auto made = tween(*clip, owner.get()).seconds(1).ease(Ease::linear);
        // The plan gets a copy, yet what it sets holds for the tween in made: copies stand for the
        // same tween. With from alone, the end is the value the property had before, here 10.
        wanted.plan(made);
        EXPECT_EQ(clip->x(), wanted.atOnce);
        at(start + 0.5);
        EXPECT_NEAR(clip->x(), wanted.half, 1e-9);
        at(start + 1);
        EXPECT_NEAR(clip->x(), wanted.end, 1e-9);
        made.stop();
    }
}

TEST_F(Tweening, repeats) {
    const auto back = make<Container>(), again = make<Container>();
    // Two repeats make three passes, with half a second between them: there from 0 to 1, back from
    // 1.5 to 2.5, there again from 3 to 4. The way back runs the same curve in reverse, so x is 75
    // at 2 s and not 25. The call comes once, after the last pass.
    tween(*back, owner.get()).seconds(1).to(X, 100).repeat(2, true, 0.5).then(note("back"));
    // Starts from 0 again each time and has no end; its fourth pass begins at 4.5 s, so x is 30 at
    // 4.8 s.
    tween(*again, owner.get()).seconds(1).ease(Ease::linear).to(X, 100).repeat(-1, false, 0.5);
    struct {
        double seconds, back, again;
    } cases[] = {{0.5, 75, 50}, {1.2, 100, 100}, {2, 75, 50}, {2.5, 0, 100}, {3.5, 75, 50}, {4, 100, 100}, {4.8, 100, 30}};
    for (const auto& wanted : cases) {
        at(wanted.seconds);
        EXPECT_NEAR(back->x(), wanted.back, 1e-9) << wanted.seconds;
        EXPECT_NEAR(again->x(), wanted.again, 1e-9) << wanted.seconds;
    }
    EXPECT_THAT(notes, ElementsAre("back"));
}

TEST_F(Tweening, countsWholeNumbers) {
    std::vector<int> reported;
    // The six frames in 0.2 s also pass values such as 0.5, but a number is reported only when it
    // changes, and the -1 at the start is not.
    tween(*clip, owner.get()).seconds(0.2).ease(Ease::linear).count(-1, 2, [&](int number) { reported.push_back(number); });
    tween(*clip, owner.get()).seconds(0.2).to(X, 5).eachStep(note("step"));
    tween(*clip, owner.get()).delay(0.11).to(Y, 5); // starts between two frames
    at(1);
    EXPECT_THAT(reported, ElementsAre(0, 1, 2));
    EXPECT_EQ(notes.size(), 6u);
}

TEST_F(Tweening, changesFramesAndTints) {
    const auto movie = drawn("", "data-frames='88'");
    // From frame 1 to 88, half way is 44.5, shown as 45. The tint has reached 0.25 of its 0.5 by
    // then, which leaves 0.75 of the colour.
    tween(*movie, owner.get()).seconds(1).ease(Ease::linear).to(FRAME, 88).to(tintBy(0xFFFFFF), 0.5);
    at(0.5);
    EXPECT_EQ(movie->currentFrame(), 45);
    EXPECT_NEAR(movie->effects().colours.multiply[0], 0.75, 1e-6);
    // A second tintBy has to count as the same property, or the older tween would go on towards
    // 0.5 beside this one.
    tween(*movie, owner.get()).seconds(0.5).to(tintBy(0xFFFFFF), 0);
    at(1);
    EXPECT_EQ(movie->currentFrame(), 88);
    EXPECT_NEAR(movie->effects().colours.add[0], 0, 1e-4);
}

TEST_F(Tweening, endsWithItsTargetAndItsOwner) {
    // Here the clip is the owner and the owner the target, so letting go of the clip ends both
    // tweens, one for each reason. x stays at the 75 reached by then.
    tween(*owner, clip.get()).seconds(1).to(X, 100).then(note("without owner"));
    tween(*clip, owner.get()).seconds(1).to(X, 100).then(note("without target"));
    at(0.5);
    clip = nullptr;
    at(2);
    EXPECT_THAT(notes, ElementsAre());
    EXPECT_NEAR(owner->x(), 75, 1e-9);
}

TEST_F(Tweening, canBeStopped) {
    const auto other = make<Container>();
    // The places are the clip's x and y and the other's x. The first and third tween belong to
    // owner, the second to other, so stopTweensOf(owner) leaves just y moving. Tweens still in
    // their delay are stopped as well.
    struct {
        std::function<void(Tween&)> stop;
        std::vector<double> places;
    } cases[] = {
        {[&](Tween& first) { first.stop(); }, {0, 100, 100}}, {[&](Tween&) { stopTween(*clip, X); }, {0, 100, 100}},
        {[&](Tween&) { stopTweens(*clip); }, {0, 0, 100}},    {[&](Tween&) { stopTweensOf(owner.get()); }, {0, 100, 0}},
        {[&](Tween&) { stopAllTweens(); }, {0, 0, 0}},
    };
    for (const auto& wanted : cases) {
        clip->setPosition(0, 0);
        other->setPosition(0, 0);
        Tween first = tween(*clip, owner.get()).seconds(1).to(X, 100);
        tween(*clip, other.get()).delay(0.5).to(Y, 100);
        tween(*other, owner.get()).delay(0.5).to(X, 100);
        wanted.stop(first);
        loop.advance(2000);
        EXPECT_EQ((std::vector{clip->x(), clip->y(), other->x()}), wanted.places);
    }
}

TEST_F(Tweening, bringsAllOthersToTheirEndWhenOneIsStoppedOnTheWay) {
    const Property stopping{"stopping", [](Object&) { return 0.0; },
                            [&](Object& object, double value) {
                                // The value is exactly 1 in the last step, so the tween loses a
                                // property while it is still setting the others; X and Y must
                                // reach 10 all the same.
                                if (value == 1) stopTween(object, stopping);
                            }};
    tween(*clip, owner.get()).seconds(0.1).to(stopping, 1).to(X, 10).to(Y, 10);
    at(1);
    EXPECT_EQ(clip->position(), (Point{10, 10}));
}

TEST_F(Tweening, survivesErrorsOfItsCalls) {
    std::vector<std::string> errors;
    setErrorHook([&](std::exception_ptr error) { errors.push_back(describeError(error)); });
    tween(*clip, owner.get()).seconds(0.1).to(X, 10).then([] { throw "a fault"; });
    tween(*clip, owner.get()).seconds(0.1).to(FRAME, 10); // no clip with frames
    tween(*clip, owner.get()).seconds(0.1).to(Y, 10);
    at(1);
    setErrorHook(nullptr);
    // The failed cast is reported once and not in each frame, and the tweens beside it go on to
    // their ends.
    EXPECT_THAT(errors, ElementsAre("std::bad_cast: std::bad_cast", "a fault"));
    EXPECT_EQ(clip->position(), (Point{10, 10}));
}

TEST(Ease, meetsBothEnds) {
    using namespace Ease;
    struct {
        Function ease;
        double half;
    } cases[] = {
        {linear, 0.5},        {quadraticIn, 0.25},       {quadraticOut, 0.75}, {quadraticBoth, 0.5},      {cubicIn, 0.125},
        {cubicOut, 0.875},    {sineOut, std::sqrt(0.5)}, {sineBoth, 0.5},      {exponentialIn, 1 / 32.0}, {exponentialOut, 31 / 32.0},
        {backOut, 1.0876975}, {backOutBy(3), 1.25},      {backIn, -0.0876975}, {elasticIn, -1 / 64.0},    {elasticOut, 65 / 64.0},
    };
    for (size_t i = 0; i < std::size(cases); ++i) {
        // The ends get a wider tolerance than the middle: a curve like 2^(10(t - 1)), which gives
        // 1/32 at half, would start at 1/1024 and not at 0.
        EXPECT_NEAR(cases[i].ease(0), 0, 1e-3) << i;
        EXPECT_NEAR(cases[i].ease(0.5), cases[i].half, 1e-6) << i;
        EXPECT_NEAR(cases[i].ease(1), 1, 1e-3) << i;
    }
}

struct Planning : Tweening {
    // Made like any other tween, but it does not run by itself once it is added to the plan.
    Tween move(double seconds, double x) { return tween(*clip, owner.get()).seconds(seconds).ease(Ease::linear).to(X, x); }
    Ref<TweenPlan> plan = make<TweenPlan>(owner.get());
};

TEST_F(Planning, playsAtItsOwnTimes) {
    plan->addLabel("second", 1);
    // Added before the tween that plays first; the time given decides, not the order of adding. It
    // starts from the 100 where the other ends, so x is 75 at 1.5 s of the plan.
    plan->add(plan->timeOf("second"), move(1, 50));
    plan->add(0, move(0.5, 100).then(note("first")));
    plan->add(plan->duration(), note("end"));
    at(3);
    EXPECT_EQ(clip->x(), 0) << "nothing runs before it plays";
    plan->play();
    at(3.5);
    EXPECT_EQ(clip->x(), 100);
    at(4.5);
    EXPECT_NEAR(clip->x(), 75, 1e-9);
    plan->pause();
    at(6);
    // The plan was paused at 1.5 s of its own time and goes on from there at 6. Its end at 2 s
    // comes at 6.5, and this call, at 2.5 s, comes at 7.
    plan->add(plan->duration() + 0.5, note("extended"));
    plan->play();
    plan = nullptr; // it plays on
    at(6.5);
    EXPECT_THAT(notes, ElementsAre("first", "end"));
    at(7);
    EXPECT_THAT(notes, ElementsAre("first", "end", "extended"));
    EXPECT_THROW(make<TweenPlan>(owner.get())->timeOf("nowhere"), std::out_of_range);
}

TEST_F(Planning, jumpsToTheEndThroughAllStates) {
    plan->add(0, move(1, 100).then(note("moved")));
    plan->add(0.5, note("half"));
    plan->add(1, tween(*clip, owner.get()).seconds(1).by(X, 5));
    plan->add(1.5, tween(*clip, owner.get()).seconds(1).to(ALPHA, 0));
    plan->add(2, note("last"));
    plan->play();
    at(0.1);
    plan->jumpToEnd();
    // The jump passes through the steps in order of time: by adds its 5 to the 100 that the first
    // tween ends with, not to the x at 0.1 s. "moved" belongs to the end of its tween, at 1 s, and
    // so follows "half".
    EXPECT_EQ(clip->x(), 105);
    EXPECT_EQ(clip->alpha(), 0);
    EXPECT_THAT(notes, ElementsAre("half", "moved", "last"));
    at(5);
    EXPECT_EQ(notes.size(), 3u);
    EXPECT_FALSE(plan->isPlaying());
}

TEST_F(Planning, repeatsFromTheFirstStartValues) {
    plan->add(0, note("begin"));
    plan->add(0, move(1, 100));
    plan->add(1, move(1, 50));
    plan->repeat(1, 0.5);
    plan->play();
    struct {
        // One pass takes 2 s and the pause 0.5, so the second runs from 2.5 to 4.5. It begins at x
        // = 0 as the first did, not at the 50 where that one ended.
        double seconds, x;
    } cases[] = {{0.5, 50}, {1.5, 75}, {2.4, 50}, {2.5, 0}, {3, 50}, {4.5, 50}, {9, 50}};
    for (const auto& wanted : cases) {
        at(wanted.seconds);
        EXPECT_NEAR(clip->x(), wanted.x, 1e-9) << wanted.seconds;
    }
    EXPECT_THAT(notes, ElementsAre("begin", "begin"));
    EXPECT_FALSE(plan->isPlaying());
}

TEST_F(Planning, canBePausedByItsOwnCallAndGoesWithItsOwner) {
    // The pause takes hold at once: the next call, though due at the same time, waits until the
    // plan plays again.
    plan->add(0.5, [this] { plan->pause(); });
    plan->add(0.5, note("after the pause"));
    plan->play();
    at(1);
    EXPECT_THAT(notes, ElementsAre());
    plan->play();
    at(2);
    EXPECT_THAT(notes, ElementsAre("after the pause"));

    plan->add(3, note("too late"));
    plan->repeat(-1);
    plan->play();
    // The test still holds the plan, which would repeat without end, but it stops with its owner.
    owner = nullptr;
    at(20);
    EXPECT_EQ(notes.size(), 1u);
    EXPECT_FALSE(plan->isPlaying());
}

} // namespace
