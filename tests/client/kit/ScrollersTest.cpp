/*
 * Drives a slider, a dropdown and a horizontal row of items by pointer, wheel and button, on a
 * clock that moves only when frames is called. Scrollers holds what the tests share: the virtual
 * loop, the stage, the screens director and the list of values that the callbacks have reported. A
 * test feeds input to the stage, lets frames pass and then takes the noted values, which empties
 * the list for its next step. How many frames lie between two inputs matters, since dragging,
 * sliding and gliding go on frame by frame.
 */
#include "client/kit/buttons/KrBasicButton.h"
#include "client/kit/lists/KrDropdownList.h"
#include "client/kit/lists/KrHorizontalItemsScroller.h"
#include "client/kit/lists/KrInterfaceItemView.h"
#include "client/kit/widgets/KrScrollerNew.h"
#include "client/screens/KrScreensDirector.h"
#include "client/screens/KrScreensManager.h"
#include "client/utils/OvLogger.h"
#include "runtime/clips/Library.h"
#include "runtime/display/Graphics.h"
#include "runtime/display/Stage.h"
#include "runtime/input/WheelEvent.h"
#include "runtime/time/Loop.h"

#include <gtest/gtest.h>

namespace {
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

struct Scrollers : testing::Test {
    // director refers to the manager's own member, so this assignment puts the new director where
    // the manager's users find it. The destructor drops the singletons again, so each test starts
    // with its own.
    Scrollers() { director = make<KrScreensDirector>(); }
    ~Scrollers() override { forgetSingletons(); }

    void frames(int count) { loop.advance(count * 1000 / FRAMES_PER_SECOND); }
    void press(Point at) {
        stage->pointerMove(at);
        stage->pointerDown(at);
    }
    void tap(Point at) {
        press(at);
        stage->pointerUp(at);
    }
    template<class T> Handler<T> note() {
        // Values become double so that slider positions and item ids fit into one list.
        return {stage.get(), [this](T value) { noted.push_back(double(value)); }};
    }
    std::vector<double> takeNoted() { return std::exchange(noted, {}); }

    Loop loop{Loop::Time::Virtual};
    const std::vector<Ref<Library>> assets = Library::openLoose("assets");
    const Ref<Stage> stage = make<Stage>();
    Ref<KrScreensDirector>& director = KrScreensManager::gi()->screensDirector;
    std::vector<double> noted;
};

/// Its track goes from 19 to 191.
struct Sliders : Scrollers {
    Sliders() {
        stage->addChild(slider);
        slider->setCallback(note<double>());
    }
    // The reverse of knob(): a share of 0.25 lies at x = 19 + 43 = 62. Shares below 0 or above 1
    // lie beyond the track.
    static Point at(double share) { return {19 + 172 * share, 20}; }
    double knob() const { return (slider->find("mcScrollerButton")->x() - 19) / 172; }

    const Ref<KrScrollerNew> slider = make<KrScrollerNew>();
};

TEST_F(Sliders, snapToWholeNumbers) {
    slider->setWholeNumbers(4);
    slider->resetSelection(3);
    // Step 3 of 4 is 0.75, and resetSelection goes there without calling back.
    EXPECT_NEAR(knob(), 0.75, 1e-9);
    EXPECT_THAT(takeNoted(), IsEmpty());

    press(at(0.12));
    frames(1);
    // Shares are rounded to the nearest step: 0.12 * 4 = 0.48 gives 0, 0.13 * 4 = 0.52 gives 1,
    // 0.376 * 4 = 1.504 gives 2 and 0.6 * 4 = 2.4 gives 2. The shares 2.0 and -1.0 are held at the
    // ends, 4 and 0.
    for (const double share : {0.13, 0.376, 2.0, -1.0, 0.6}) {
        stage->pointerMove(at(share));
        frames(1);
    }
    EXPECT_THAT(takeNoted(), ElementsAre(0, 1, 2, 4, 0, 2));
    // A held knob stays exactly under the pointer; only the release puts it on its step, 2 / 4 =
    // 0.5.
    EXPECT_NEAR(knob(), 0.6, 1e-9);
    // No frame passes while the pointer is out here, so this place is not reported.
    stage->pointerMove({600, 400});
    stage->pointerMove(at(0.6));
    stage->pointerUp(at(0.6));
    EXPECT_NEAR(knob(), 0.5, 1e-9);
    tap(at(0.9));
    EXPECT_NEAR(knob(), 0.5, 1e-9) << "too short to be followed";
    frames(3);
    EXPECT_THAT(takeNoted(), IsEmpty());
}

TEST_F(Sliders, goOnWhileTheDirectorIsBusy) {
    press(at(0.25));
    frames(1);
    director->addSequenceTask("seq_wait");
    // With a task pending the slider doesn't take this as the end of the drag, so it still follows
    // the pointer to 0.5 in the next frame.
    stage->pointerUp(at(0.25));
    stage->pointerMove(at(0.5));
    frames(1);
    EXPECT_EQ(takeNoted(), (std::vector<double>{0.25, 0.5}));
    director->dropAllTasks();
    // This also ends the drag left over from above, so neither the next frame nor a new press
    // reports anything.
    slider->disableMe();
    frames(1);
    press(at(0));
    frames(1);
    EXPECT_THAT(takeNoted(), IsEmpty());
}

struct Dropdowns : Scrollers {
    Dropdowns() {
        stage->addChild(list);
        list->createItems(
            {{1, "icon_crown", "general", "All"}, {2, "icon_shield", "general", "Shields"}, {3, "icon_drone", "general", "Drones"}},
            note<uint32_t>());
    }
    // With item 1 selected, an open list has item 3 at SECOND, and a closed one has nothing there.
    static constexpr Point HEADER{50, 20}, SECOND{50, 90};

    const Ref<KrDropdownList> list = make<KrDropdownList>();
};

TEST_F(Dropdowns, selectWhenTheyHaveClosed) {
    EXPECT_EQ(list->getSelectedItemID(), 1);
    tap(SECOND);
    frames(9);
    EXPECT_EQ(list->getSelectedItemID(), 1) << "nothing lies there yet";
    tap(HEADER);
    tap(HEADER); // ignored while it slides
    frames(9);
    // The tap only starts the closing. The selection and the callback follow once the list has
    // slid shut, so the id is still 1 on the next line.
    tap(SECOND);
    EXPECT_EQ(list->getSelectedItemID(), 1);
    frames(9);
    EXPECT_EQ(list->getSelectedItemID(), 3);
    EXPECT_THAT(takeNoted(), ElementsAre(3));

    list->manuallySetItem(2, false);
    EXPECT_EQ(list->getSelectedItemID(), 2);
    EXPECT_THAT(takeNoted(), IsEmpty());
}

TEST_F(Dropdowns, canBeClosedWithoutAChoice) {
    // After one frame the list is still opening, after nine it is open; close has to work from
    // both.
    for (const int framesOpen : {1, 9}) {
        tap(HEADER);
        frames(framesOpen);
        list->close();
        frames(9);
        tap(SECOND);
        frames(9);
        EXPECT_EQ(list->getSelectedItemID(), 1) << "no row lies there any more, after " << framesOpen << " frames";
    }
    EXPECT_THAT(takeNoted(), IsEmpty());
}

TEST_F(Dropdowns, canBeDisabled) {
    list->disableMe();
    // This tap must be dropped, not kept for later, or a row would lie at SECOND after enableMe.
    tap(HEADER);
    frames(9);
    list->enableMe();
    tap(SECOND);
    frames(9);
    EXPECT_EQ(list->getSelectedItemID(), 1);
}

/// A square of 100; the third one is disabled.
struct View final : Clip, KrInterfaceItemView {
    void setData(const Argument& data) override {
        id = data.as<uint32_t>();
        graphics().fill(0).rect(0, 0, 100, 100);
    }
    bool isEnabled() const override { return id != 2; }
    uint32_t ID() const override { return id; }
    double getItemWidth() const override { return 100; }
    double getItemHeight() const override { return 100; }
    void removeMe() override { removed++; }
    uint32_t id = 0;
    // Shared by all views and kept from test to test, so whoever counts has to set it to 0 first.
    static inline int removed = 0;
};

/// 450 pixels of it can be seen.
struct ItemRows : Scrollers {
    using Navigation = KrHorizontalItemsScroller::Navigation;

    void show(Navigation navigation, uint32_t count, uint32_t startSlot = 0) {
        stage->addChild(clip);
        // setItems needs both the view class and the navigation, so it comes last.
        row->setViewClass<View>();
        row->activateScrolling(navigation);
        row->setItemSelectedFunction(note<uint32_t>());
        std::vector<Argument> items;
        for (uint32_t id = 0; id < count; id++) items.emplace_back(id);
        row->setItems(items, startSlot);
    }
    double position() const { return row->find("mcItemsHolder")->x(); }
    void hit(const char* button) {
        row->find<KrBasicButton>(button)->injectClick();
        frames(90);
    }

    const Ref<Clip> clip = makeClip("KrHorizontalItemsScroller", 450, 120);
    // Casting to a reference throws if the clip is of another class. The pointer doesn't own the
    // row; clip keeps it alive.
    KrHorizontalItemsScroller* const row = &dynamic_cast<KrHorizontalItemsScroller&>(*clip);
};

TEST_F(ItemRows, moveByHalfAPageWithButtons) {
    show(Navigation::Buttons, 10);
    // The row starts its full width of 10 * 100 to the left, waits for eight frames and covers 15%
    // of the way in the ninth.
    EXPECT_EQ(position(), -1000);
    frames(8);
    EXPECT_EQ(position(), -1000);
    frames(1);
    EXPECT_NEAR(position(), -850, 1e-9);
    frames(90);
    EXPECT_EQ(position(), 0);
    EXPECT_FALSE(row->find("btnPrevious")->isVisible());
    // 450 pixels show four and a half views, so the holder has five of the ten.
    EXPECT_EQ(row->find<Container>("mcItemsHolder")->childCount(), 5);

    std::vector<double> positions;
    for (const char* button : {"btnNext", "btnNext", "btnNext", "btnNext", "btnPrevious"}) {
        hit(button);
        positions.push_back(position());
    }
    // Half of 450 is 225, which leaves two whole views, or 200, for a click. The row ends at 450 -
    // 1000 = -550, and the way back from there stops on a whole view, at -400 rather than -350.
    EXPECT_THAT(positions, ElementsAre(-200, -400, -550, -550, -400));
    EXPECT_TRUE(row->find("btnPrevious")->isVisible());
}

TEST_F(ItemRows, standInTheMiddleWhenTheyAreFew) {
    show(Navigation::FingerScrolling, 0, 2);
    // A row without items has no width, so it begins in the middle, at 450 / 2, whatever slot is
    // asked for.
    EXPECT_EQ(position(), 225);
    row->setItems({0, 1, 2}, 2);
    EXPECT_EQ(position(), 0) << "from the first one on, where one is asked for";
}

TEST_F(ItemRows, followTheFingerAndGlideOn) {
    show(Navigation::FingerScrolling, 20, 4);
    EXPECT_EQ(position(), -400);
    press({300, 50});
    for (int x = 280; x >= 200; x -= 20) {
        stage->pointerMove({double(x), 50});
        frames(1);
    }
    const double held = position();
    EXPECT_LT(held, -450);
    stage->pointerUp({200, 50});
    frames(1);
    tap({50, 50});
    EXPECT_THAT(takeNoted(), IsEmpty()) << "it has moved too far, and still glides";
    frames(100);
    const double rest = position();
    EXPECT_LT(rest, held - 100);
    frames(10);
    EXPECT_EQ(position(), rest);

    tap({50, 50});
    EXPECT_EQ(takeNoted().size(), 1u);
    press({50, 300});
    stage->pointerMove({50, 50});
    stage->pointerUp({50, 50});
    EXPECT_THAT(takeNoted(), IsEmpty()) << "the finger comes from elsewhere";
}

TEST_F(ItemRows, takeNoSwipeForATap) {
    const auto swipe = [this](Point from, Point to) {
        press(from);
        frames(1);
        // No frame passes between this move and the release, so the distance has to count at the
        // release too, not only frame by frame.
        stage->pointerMove(to);
        stage->pointerUp(to);
        frames(100);
    };
    show(Navigation::FingerScrolling, 20);
    swipe({50, 20}, {50, 100});
    EXPECT_THAT(takeNoted(), IsEmpty()) << "across the row";
    row->setItems({0u, 1u, 2u}, 1);
    swipe({150, 50}, {50, 50});
    EXPECT_THAT(takeNoted(), IsEmpty()) << "along a row that is too short to scroll";
}

TEST_F(ItemRows, onlyStopWhereTheyAreTouchedWhileTheyGlide) {
    show(Navigation::FingerScrolling, 20, 10);
    frames(1);
    const auto flick = [this](int step) {
        press({200, 50});
        for (int i = 1; i <= 4; i++) {
            stage->pointerMove({200.0 + i * step, 50});
            frames(1);
        }
        stage->pointerUp({200.0 + 4 * step, 50});
    };
    const auto touch = [this] {
        press({50, 50});
        frames(6);
        stage->pointerUp({50, 50});
        return takeNoted().size();
    };
    flick(-20);
    frames(3);
    EXPECT_EQ(touch(), 0u);
    EXPECT_EQ(touch(), 1u) << "they stand";
    // The flick runs to the first view, where the glide has to end at once. If it were still
    // thought to be moving, the next touch would only stop it and report nothing.
    flick(45);
    frames(40);
    EXPECT_EQ(position(), 0);
    EXPECT_EQ(touch(), 1u) << "at their end nothing glides any more";
}

TEST_F(ItemRows, followTheWheel) {
    show(Navigation::FingerScrolling, 20, 4);
    std::vector<double> moves;
    for (const int notches : {-1, 1, 9}) {
        const double before = position();
        stage->pointerMove({300, 50});
        turnWheel(*stage, notches);
        frames(100);
        moves.push_back(position() - before);
    }
    EXPECT_LT(moves[0], -100);
    // One notch back undoes the first exactly, which gives -400 again. Nine more would go past 0
    // and are held there.
    EXPECT_EQ(moves[1], -moves[0]);
    EXPECT_EQ(position(), 0) << "no further than the first one";
}

TEST_F(ItemRows, tellWhatWasTapped) {
    show(Navigation::None, 3);
    for (const double x : {10, 150, 250, 440}) tap({x, 50});
    press({10, 50});
    stage->pointerMove({30, 50});
    stage->pointerUp({30, 50});
    EXPECT_THAT(takeNoted(), ElementsAre(0, 1)) << "the last one is disabled, and the last touch no tap";
    EXPECT_EQ(row->getItemView(1)->ID(), 1);
    EXPECT_FALSE(row->getItemView(7));

    View::removed = 0;
    clip->removeFromParent();
    EXPECT_EQ(View::removed, 3);
}

TEST_F(ItemRows, sayWhatTheyLack) {
    // show() hasn't run, so first the view class and then the navigation is absent. Both calls
    // have to return after logging, as the row is used on.
    row->setItems({});
    row->setViewClass<View>();
    row->setItems({});
    EXPECT_THAT(OvLogger::getLog(), HasSubstr("must run setViewClass or setViewClassFunction before setItems"));
    EXPECT_THAT(OvLogger::getLog(), HasSubstr("must run activateScrolling before setItems"));
}
}
