/*
 * Checks the small display parts of the client (bars, a ring, timers, flying images, a tutorial
 * arrow, a loading icon and a frame counter) against exact numbers. The fixtures build on one base
 * whose loop keeps virtual time, so nothing moves until a test advances it and frame counts repeat
 * exactly. Some parts are driven through that loop, others by calling runFrame() by hand. Results
 * are mostly read back from the display tree as widths, places, rotations and texts, so a change
 * of pace or rounding shows up here.
 */
#include "client/game/KrDataManager.h"
#include "client/kit/widgets/KrBarAndText.h"
#include "client/kit/widgets/KrCountdownTimerText.h"
#include "client/kit/widgets/KrLoadingIcon.h"
#include "client/kit/widgets/KrMovingImage.h"
#include "client/kit/widgets/KrRoundBar.h"
#include "client/kit/widgets/KrTimer.h"
#include "client/kit/widgets/KrTutorialArrowController.h"
#include "client/staff/FrameRateTracker.h"
#include "client/texts/KrLanguageManager.h"
#include "runtime/clips/Library.h"
#include "runtime/display/Graphics.h"
#include "runtime/display/Stage.h"
#include "runtime/time/Loop.h"

#include <gtest/gtest.h>

namespace {
using testing::DoubleNear;
using testing::ElementsAre;

struct Widgets : testing::Test {
    // The body runs before loop and assets are destroyed, so the singletons are dropped while both
    // still exist. The members of derived fixtures are already gone by then.
    ~Widgets() override { forgetSingletons(); }
    // Multiplying before dividing keeps the loss below one millisecond for the whole call: at 30
    // frames a second, frames(200) advances 6666 ms.
    void frames(int count) { loop.advance(count * 1000 / FRAMES_PER_SECOND); }

    Loop loop{Loop::Time::Virtual};
    const std::vector<Ref<Library>> assets = Library::openLoose("assets");
};

struct Bars : Widgets {
    // Measures the share that is really drawn, with the sizer's width as the full length, so it
    // can be compared with the ratio given to setFill().
    double shown() const { return fill.width() / sizer.width(); }

    // Must stay ahead of the two references below, which are bound to its children while the
    // fixture is built.
    const Ref<KrBar> bar = make<KrBar>();
    const Clip& fill = bar->child("mcFill");
    const Clip& sizer = bar->child("mcFillSizer");
};

TEST_F(Bars, fillAtOnce) {
    bar->initialize(KrBar::COLOR_GREEN, "left");
    EXPECT_EQ(fill.currentLabel(), "green");
    bar->setFill(-0.2);
    EXPECT_EQ(shown(), 0);
    bar->setFill(0.25);
    // With "left" the right edges still meet at a quarter full, so the fill grows from right to
    // left.
    EXPECT_NEAR(fill.x() + fill.width(), sizer.x() + sizer.width(), 1e-9);
    bar->setFill(1.5);
    // Ratios are clamped at both ends: -0.2 was drawn as 0, and 1.5 is stored as 1.
    EXPECT_EQ(bar->getFillRatio(), 1);
    EXPECT_NEAR(shown(), 1, 1e-9);
}

TEST_F(Bars, fillInTime) {
    struct {
        uint32_t type, speed;
        int frames;
    } const cases[]{
        {KrBar::FILL_TYPE_CUBIC, KrBar::FILL_SPEED_NORMAL, 18},
        {KrBar::FILL_TYPE_CUBIC, KrBar::FILL_SPEED_SLOW, 80},
        {KrBar::FILL_TYPE_LINEAR, KrBar::FILL_SPEED_NORMAL, 50},
        {KrBar::FILL_TYPE_LINEAR, KrBar::FILL_SPEED_SLOW, 100},
    };
    // Counts the calls of the fill callback, which come once for each animation step.
    int steps = 0;
    bar->setFillChangedCallback({bar.get(), [&](double) { steps++; }});
    for (const auto& [type, speed, expected] : cases) {
        bar->setFill(0);
        bar->setFillType(type);
        bar->setFillSpeed(speed);
        bar->setFill(1, true);
        // Longer than the slowest case, which takes 100 steps, so each animation has come to rest
        // before it is counted.
        frames(200);
        // The exchange also resets the counter for the next case. The linear fills take even
        // steps: 50 of 0.02 at normal speed, 100 of 0.01 at slow speed.
        EXPECT_EQ(std::exchange(steps, 0), expected);
        EXPECT_NEAR(shown(), 1, 1e-9);
    }
    bar->setFill(1, true);
    frames(2);
    EXPECT_EQ(steps, 0) << "it is there already";
}

TEST_F(Bars, canBeRedirected) {
    bar->initialize();
    bar->setFill(0);
    // The third argument is a delay in frames: nothing is drawn for ten frames, and the eleventh
    // takes the first step.
    bar->setFill(0.5, true, 10);
    frames(10);
    EXPECT_EQ(shown(), 0);
    frames(1);
    // A step covers a third of the distance left: from 0 towards 0.5 that is 0.1667.
    EXPECT_NEAR(shown(), 0.5 / 3, 1e-9);
    bar->setFill(0, true);
    frames(1);
    // The new target starts from the place reached: 0.1667 less a third of itself is 0.1111. If
    // the old animation still ran beside the new one, the bar would move twice in this frame.
    EXPECT_NEAR(shown(), 0.5 / 3 * 2 / 3, 1e-9) << "one step a frame";
}

TEST_F(Bars, haveLinesAtTheSameDistanceInAnySize) {
    bar->setScale(2);
    // The second call must replace the lines of the first, otherwise the child count below would
    // be one higher.
    for (int i = 0; i < 2; i++) bar->addSeparateorLines(4);
    const auto& lines = *bar->childAt(bar->childCount() - 1);
    EXPECT_EQ(bar->childCount(), 4);
    const Rect box = lines.bounds(nullptr, Node::Outlines::Leave);
    EXPECT_NEAR(box.x, 4, 1e-9);
    EXPECT_NEAR(box.right(), 404, 1e-9);
}

TEST_F(Widgets, barsHaveTheirNumber) {
    struct {
        double value, max;
        bool percent;
        const char* text;
    } const cases[]{{3, 2, true, "150%"}, {3, 2, false, "150"}, {7, 100, true, "7%"}, {1, 3, true, "34%"}, {5, 0, true, "0%"}};
    const auto bar = make<KrBarAndText>();
    const TextField& text = bar->child("txtValue");
    for (const auto& [value, max, percent, expected] : cases) {
        bar->initialize(value, max, percent);
        EXPECT_EQ(text.text(), expected);
    }
}

TEST_F(Widgets, ringsAreFilledWithWedges) {
    const auto ring = make<KrRoundBar>();
    const Container& holder = ring->child("mcFillHolder");
    // Returns where each wedge starts. The list would grow from call to call if fillBar() didn't
    // clear the earlier wedges.
    const auto angles = [&](double ratio) {
        ring->fillBar(ratio);
        std::vector<double> angles;
        for (const auto& wedge : holder.children()) angles.push_back(wedge->rotation());
        return angles;
    };
    // 0.3 of a turn is 108 degrees: wedges of 90, 11.25 and 5.625 degrees reach 106.875, and a
    // last small one covers the remaining 1.125.
    EXPECT_THAT(angles(0.3), ElementsAre(0, 90, 101.25, 106.875));
    EXPECT_THAT(angles(0.5), ElementsAre(0));
    // Even 0.36 degrees get a wedge, while a ratio of exactly 0 gets none.
    EXPECT_THAT(angles(0.001), ElementsAre(0));
    EXPECT_THAT(angles(7), ElementsAre(0));
    EXPECT_THAT(angles(0), ElementsAre());
}

struct Timers : Widgets {
    Timers() { stage->addChild(timer); }
    // Starts the timer again from inside its own end callback, but only the first time. The second
    // callback sets 10, so a late extra call of this one would show as 11.
    void ended() {
        ends++;
        if (ends == 1) timer->initialize([this] { return left; }, {timer.get(), [this] { ends = 10; }}, 1);
    }

    const Ref<Stage> stage = make<Stage>();
    const Ref<KrTimer> timer = make<KrTimer>();
    const TextField& text = timer->child("txtTimer");
    double left = 0;
    int ends = 0;
};

TEST_F(Timers, countDownOnTheDisplay) {
    KrLanguageManager::gi()->initialize();
    left = 3665;
    // The source counts down by itself whenever it is read, so the text also proves that the timer
    // reads it once at the start and once a second.
    timer->initialize([this] { return left--; });
    EXPECT_EQ(text.text(), "1:01:05");
    loop.advance(1000);
    EXPECT_EQ(text.text(), "1:01:04");
    timer->removeMe();
    stage->addChild(timer);
    loop.advance(5000);
    // Leaving the display stops the ticking, and coming back doesn't resume it; only initialize()
    // does.
    EXPECT_EQ(text.text(), "1:01:04");
    left = 90000;
    timer->initialize([this] { return left; }, {}, 0, true);
    EXPECT_EQ(text.text(), "1d 1h");
}

TEST_F(Timers, endOnceAfterTheirDelay) {
    timer->initialize([this] { return left; }, {timer.get(), [this] { ended(); }}, 3);
    // The delay is added to the time left: 0 + 3 seconds.
    EXPECT_EQ(text.text(), "00:03");
    loop.advance(2000);
    EXPECT_EQ(ends, 0);
    loop.advance(1000);
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(text.text(), "00:01") << "started again by its own end";
    loop.advance(9000);
    EXPECT_EQ(ends, 10);
}

TEST_F(Timers, countTheNextTimeFromItsBeginning) {
    timer->initialize([this] { return left; });
    loop.advance(60'000);
    // The timer has been running at zero for a minute. That minute must not be taken off the new
    // hour.
    left = 3600;
    loop.advance(1000);
    EXPECT_EQ(text.text(), "1:00:00");
}

TEST(CountdownTimerText, isAsShortAsPossible) {
    struct {
        double seconds;
        const char* text;
    } const cases[]{{-5, "00:00"}, {59.9, "00:59"}, {3600, "01:00:00"}, {86400, "1:00:00:00"}, {93784, "1:02:03:04"}};
    for (const auto& [seconds, text] : cases) EXPECT_EQ(KrCountdownTimerText::getCountdownTimerText(seconds), text);
}

struct MovingImages : Widgets {
    MovingImages() {
        source->graphics().fill(0xFF0000).rect(0, 0, 40, 20);
        source->setPosition(100, 50);
    }
    Ref<KrMovingImage> show(Point origin, MovingImageFrames frames = {}) {
        const auto image = make<KrMovingImage>();
        image->initialize(1, *source, origin, *holder, {}, frames);
        return image;
    }
    // Steps the image by hand and returns the number of the step that ended it, or 0 if 100 steps
    // weren't enough.
    int stepsToItsEnd(KrMovingImage& image) {
        for (int step = 1; step <= 100; step++) {
            image.runFrame();
            if (image.hasEnded()) return step;
        }
        return 0;
    }

    const Ref<Container> source = make<Container>(), holder = make<Container>();
};

TEST_F(MovingImages, popUpWaitAndFly) {
    const auto image = show({10, 10});
    EXPECT_EQ(image->width(), 0);
    for (int step = 0; step < 13; step++) image->runFrame();
    // The image overshoots to 1.2 times the source's width of 40 before it settles at its real
    // size.
    EXPECT_NEAR(image->width(), 48, 1e-9);
    EXPECT_EQ(stepsToItsEnd(*image), 0) << "it waits to be let go";
    EXPECT_NEAR(image->height(), 20, 1e-9);
    image->motionAllowed = true;
    EXPECT_EQ(stepsToItsEnd(*image), 12);
    // The flight ends at the centre of the source: (100 + 40 / 2, 50 + 20 / 2).
    EXPECT_EQ(image->position(), (Point{120, 60}));

    const auto slower = show({10, 10}, {0, 0, 40, 10});
    slower->motionAllowed = true;
    EXPECT_EQ(stepsToItsEnd(*slower), 67);
    // The origin is half a pixel from the target, so there is no flight and the image ends without
    // motionAllowed.
    EXPECT_EQ(stepsToItsEnd(*show({119.5, 60})), 16) << "it only pops up";
}

struct Arrows : Widgets {
    Arrows() { stage->addChild(parent); }

    const Ref<Stage> stage = make<Stage>();
    const Ref<Container> parent = make<Container>(), arrow = make<Container>();
    const Ref<KrTutorialArrowController> controller = make<KrTutorialArrowController>(arrow);
};

TEST_F(Arrows, swingBesideWhatTheyPointAt) {
    controller->activateTutorialArrow(*parent, {50, 60}, 90, 0, 60);
    std::vector<double> places;
    for (int step = 1; step <= 21; step++) {
        controller->runFrame();
        if (step % 10 == 0 || step == 21) places.push_back(arrow->x());
    }
    // The places fit a step that starts at 9 and shrinks by 1: 9 + 8 + ... + 0 is 45 after ten
    // steps, then -1 to -10 lead to -10. Step 21 puts the arrow back to 0 for the next swing.
    EXPECT_THAT(places, ElementsAre(45, -10, 0));
    EXPECT_EQ(arrow->parent()->position(), (Point{50, 60}));
    // The last argument of the activation is a lifetime of 60 steps: the arrow is still there
    // after 59 and leaves with the next.
    for (int step = 22; step < 60; step++) controller->runFrame();
    EXPECT_TRUE(arrow->isOnDisplay());
    controller->runFrame();
    EXPECT_FALSE(arrow->isOnDisplay());
}

TEST_F(Arrows, appearAfterTheirDelay) {
    // Deactivating an arrow that was never activated must do no harm.
    controller->deactivateTutorialArrow();
    controller->activateTutorialArrowWithTimer(*parent, {0, 0}, 0, 10);
    loop.advance(9 * 33);
    EXPECT_FALSE(arrow->parent()->isVisible());
    loop.advance(33);
    EXPECT_TRUE(arrow->parent()->isVisible());
    // The tenth frame only makes the arrow visible; the swing begins with the one after it.
    EXPECT_EQ(arrow->x(), 0);
    loop.advance(33);
    EXPECT_EQ(arrow->x(), 9);
    controller->deactivateTutorialArrow();
    loop.advance(330);
    EXPECT_EQ(arrow->x(), 9);
}

TEST_F(Widgets, theLoadingIconTurnsAndPauses) {
    const auto icon = make<KrLoadingIcon>();
    const Clip& arrows = icon->child("mcArrows");
    frames(46);
    // A full turn takes about 46 frames. The sign is ignored here, so either direction would pass.
    EXPECT_THAT(std::abs(arrows.rotation()), DoubleNear(360, 1));
    frames(30);
    EXPECT_GT(arrows.rotation(), 90);
    EXPECT_LT(arrows.rotation(), 330);
}

TEST_F(Widgets, framesAreCounted) {
    const auto tracker = make<FrameRateTracker>();
    frames(201);
    // Drops what the 201 frames before have gathered; a single frame must then be enough for all
    // three figures.
    tracker->resetFPS();
    frames(1);
    EXPECT_EQ(tracker->getMinFPS(), 30);
    EXPECT_EQ(tracker->getMaxFPS(), 30);
    EXPECT_EQ(tracker->getAverageFPS(), 30);
}
}
