/*
 * Tests a grid of tiles together with the scroll bar and the finger scrolling that move it. A list
 * gets ids with functions that make the cells, so cells come into being only when they are needed,
 * and most tests look at which ids are shown and how far the cells' holder has moved. Rows are 40
 * high, so row 3 at the top means a holder at -120. The finger tests lay a hit area over the list
 * and steer it through the stage's pointer; time passes only through frames and tick.
 */
#include "client/items/KrItem.h"
#include "client/kit/lists/KrFingerWheeling.h"
#include "client/kit/lists/KrScroller.h"
#include "client/screens/KrScreensDirector.h"
#include "runtime/display/Graphics.h"
#include "runtime/input/WheelEvent.h"
#include "tests/client/TestItems.h"

#include <gmock/gmock.h>

namespace {
using testing::ElementsAre;
using By = KrTileList::By;

/// Lists whose cells are 40 high, with the ids 100, 101, …
struct TileListTest : TestItems {
    static Ref<KrTileListItem> makeCell() {
        auto cell = make<KrTileListItem>();
        cell->initialize(50, 40, nullptr, {}, {}, false);
        return cell;
    }
    static KrTileList::Items makeCells(int count, int64_t first = 100) {
        KrTileList::Items cells;
        // The id is known before a cell exists; the list calls the function when it needs the cell
        // itself.
        for (int i = 0; i < count; ++i) cells.push_back({first + i, [] { return makeCell(); }});
        return cells;
    }
    const Ref<KrTileList>& makeList(int cells, int rows, int columns, const KrTileListOptions& options = {}) {
        list->initialize(makeCells(cells), rows, columns, 50, 40, options);
        client.stage->addChild(list);
        return list;
    }
    int shownCells() const {
        return int(std::ranges::count_if(list->getAllTileListItemIDs(), [this](int64_t id) { return isShown(id); }));
    }
    bool isShown(int64_t id) const {
        const auto cell = list->findShownItem(id);
        // findShownItem can also return a cell that is kept though it is off the list, so the
        // parent decides.
        return cell && cell->parent();
    }
    /// Where the first cell is, from the top of the list.
    double top() const {
        // At least one cell has to be shown, or the search ends at end(), which must not be
        // dereferenced.
        const auto ids = list->getAllTileListItemIDs();
        return list->findShownItem(*std::ranges::find_if(ids, [this](int64_t id) { return isShown(id); }))->parent()->y();
    }
    void frames(int count) { client.loop.advance(count * 1000 / FRAMES_PER_SECOND); }

    const Ref<KrTileList> list = make<KrTileList>();
};

TEST_F(TileListTest, keepsCellsInOrder) {
    makeList(4, 3, 2);
    list->addItems(1, makeCells(2, 200));
    EXPECT_THAT(list->getAllTileListItemIDs(), ElementsAre(100, 200, 201, 101, 102, 103));
    EXPECT_EQ(list->findTileListItemByTileListItemID(101)->position(), (Point{50, 40}));
    // A negative place is refused, so the amount stays at 6.
    list->addItems(-1, makeCells(1));
    EXPECT_EQ(list->getItemsAmount(), 6);
    list->removeItems({200, 103}, By::TileListItemID);
    // The first removal leaves 100, 201, 101, 102, and tile 0 of these is 100. The tiles behind
    // move up, so 102 becomes tile 2 and tile 3 no longer exists.
    list->removeItems({0}, By::TileID);
    EXPECT_THAT(list->getAllTileListItemIDs(), ElementsAre(201, 101, 102));
    EXPECT_EQ(list->findTileIDByTileListItemID(102), 2);
    EXPECT_EQ(list->findTileListItemIDByTileID(3), -1);
    EXPECT_EQ(list->getItemIDInCoords(50, 40), (KrTileList::Place{0, 201})) << "an edge belongs to the first cell";
    EXPECT_EQ(list->getItemIDInCoords(60, 50), KrTileList::Place());
    list->removeAllItems();
    EXPECT_EQ(list->highestTileID(), -1);
}

TEST_F(TileListTest, fillsItsPageAndItsLastRow) {
    makeList(0, 3, 5);
    for (const auto& [cells, fillers] : {std::pair(0, 15), {14, 1}, {15, 0}, {16, 4}}) {
        list->removeAllItems();
        list->addItems(0, makeCells(cells));
        // The second round has to change nothing: a page of 3 * 5 = 15 is filled, or else the last
        // row, so 16 cells get 4 fillers and no more.
        for (int times = 0; times < 2; ++times) {
            list->fillEmptyGridCells({-1, [] { return makeCell(); }});
            EXPECT_EQ(list->getItemsAmount(), cells + fillers);
            EXPECT_EQ(list->getNonEmptyAmount(), cells);
        }
    }
    // The new cells take the place of fillers: 16 + 3 = 19 real cells need just one to complete
    // the row of 20.
    list->addItems(16, makeCells(3, 300));
    list->fillEmptyGridCells({-1, [] { return makeCell(); }});
    EXPECT_EQ(list->getItemsAmount(), 20);
}

TEST_F(TileListTest, showsAFewMoreCellsEachFrame) {
    makeList(15, 3, 5, {.runAsMobile = false});
    // Two cells come at once and two more with each frame, so 15 are complete after seven frames.
    EXPECT_EQ(shownCells(), 2);
    frames(1);
    EXPECT_EQ(shownCells(), 4);
    frames(6);
    EXPECT_EQ(shownCells(), 15);
}

TEST_F(TileListTest, hasOnlyTheCellsInView) {
    constexpr int MANY = 10'000;
    int made = 0;
    auto cells = makeCells(MANY);
    for (auto& cell : cells)
        cell.makeCell = [&made] {
            ++made;
            return makeCell();
        };
    list->initialize(cells, 2, 1, 50, 40);
    client.stage->addChild(list);
    frames(3);
    EXPECT_EQ(made, 3) << "the third touches the lower edge";
    EXPECT_EQ(list->findShownItem(101)->y(), 40);
    // Asking for a cell makes the list keep this very object, even when it is scrolled out of
    // view.
    const auto asked = list->findTileListItemByTileListItemID(101);
    list->activateAnimatedMarker(MANY - 1, By::TileID);
    list->scrollToID(100 + MANY - 1, "top", By::TileListItemID);
    frames(40);
    EXPECT_TRUE(isShown(100 + MANY - 1));
    EXPECT_EQ(shownCells(), 3);
    EXPECT_FALSE(list->findShownItem(100)) << "it has gone with its picture";
    EXPECT_EQ(list->findShownItem(101), asked) << "whoever has asked for it may have changed it";
    EXPECT_FALSE(asked->parent());
    EXPECT_LT(made, 100) << "on the way";
    list->jumpToRow(0, false);
    // The kept cell goes back into the same holder as its neighbours instead of being made anew.
    EXPECT_EQ(asked->parent(), list->findShownItem(100)->parent());
}

TEST_F(TileListTest, easesToRows) {
    makeList(20, 5, 1);
    struct {
        int row;
        double top;
    } const cases[]{{-3, 0}, {3, -120}, {1000, -600}};
    // Rows are held between 0 and 20 - 5 = 15, so 1000 ends at -15 * 40 = -600.
    for (const auto& [row, expected] : cases) {
        list->jumpToRow(row, false);
        EXPECT_EQ(top(), expected);
    }
    list->jumpToRow(12, true);
    EXPECT_EQ(top(), -600);
    frames(1);
    // The first frame covers half of the 120 pixels between -600 and -480.
    EXPECT_EQ(top(), -540);
    list->moveItemsHolderAllowed = false;
    frames(5);
    EXPECT_EQ(top(), -540);
    list->moveItemsHolderAllowed = true;
    frames(10);
    EXPECT_EQ(top(), -480);
    // Id 109 is in row 9. With five rows in view, centre puts it two rows below the top one and
    // bottom four, giving 7 and 5; an unknown word leaves the row alone.
    for (const auto& [where, row] : {std::pair("top", 9), {"center", 7}, {"bottom", 5}, {"nowhere", 5}}) {
        list->scrollToID(109, where, By::TileListItemID);
        EXPECT_EQ(list->getCurrentRow(), row);
    }
}

TEST_F(TileListTest, shows44PercentOfOneMoreRow) {
    list->activateExtendedMode(0.44, true);
    makeList(20, 5, 1);
    list->jumpToRow(15, false);
    // 0.44 of a row is 17.6 pixels, so the list stops that much earlier than -600 and its last row
    // still ends at the lower edge.
    EXPECT_NEAR(top(), -582.4, 1e-9);
    list->jumpToRow(0, false);
    list->scroller->setScrollPosition(1);
    list->scroller->sendScrollRatio();
    EXPECT_NEAR(top(), -582.4, 1e-9);
}

TEST_F(TileListTest, pointsAtACell) {
    makeList(20, 4, 2, {.scrollerInvisibleMode = false});
    const auto arrow = makeClip("mcGuideArrow");
    list->addGuideArrow(arrow);
    struct {
        int64_t id;
        std::string_view label;
        double rotation, x, y;
    } const cases[]{
        {100, "animOn", 0, 50, 20}, {103, "animOn", 180, 50, 60}, {118, "animOn", -90, 120, 130}, {7, "animOff", -90, 120, 130}};
    // For a cell in view the arrow stands at the inner edge of its column, at half its height: 103
    // is in row 1, so y = 40 + 20. For 118, far below, it turns to -90 beside the cells. An
    // unknown id only switches it off where it is.
    for (const auto& [id, label, rotation, x, y] : cases) {
        list->activateGuideArrow(id, By::TileListItemID);
        frames(1);
        EXPECT_EQ(arrow->currentLabel(), label);
        EXPECT_EQ(arrow->rotation(), rotation);
        EXPECT_NEAR(arrow->x(), x, 0.5);
        EXPECT_EQ(arrow->y(), y);
    }
}

// The scroll bar.

TEST_F(TileListTest, followsItsScrollBar) {
    makeList(20, 5, 1, {.scrollerInvisibleMode = false}); // its track of 120 has a thumb of 30
    const auto press = [&](double y) {
        client.stage->pointerMove({70, y});
        client.stage->pointerDown({70, y});
    };
    press(50);
    // The thumb can travel 120 - 30 = 90, so 45 pixels are half the way, -300 of -600.
    client.stage->pointerMove({70, 95});
    frames(1);
    EXPECT_EQ(top(), -300);
    // The drag goes on beside the bar and is held at its end.
    client.stage->pointerMove({300, 300});
    frames(1);
    EXPECT_EQ(top(), -600);
    client.stage->pointerMove({300, 95});
    frames(1);
    client.stage->pointerUp({300, 95});
    EXPECT_EQ(list->getCurrentRow(), 8) << "the middle of 15 rows, rounded up";

    client.touch({70, 50});
    EXPECT_EQ(list->getCurrentRow(), 6) << "above the thumb";
    client.touch({70, 20});
    EXPECT_EQ(list->getCurrentRow(), 5);
    client.screens().screensDirector->addSequenceTask("seq_wait", 1);
    client.touch({70, 20});
    EXPECT_EQ(list->getCurrentRow(), 5);
}

TEST(KrScroller, keepsItsThumbLargeEnough) {
    Loop loop(Loop::Time::Virtual);
    const auto assets = Library::openLoose("assets");
    std::vector<double> heard;
    const auto bar = make<KrScroller>();
    // The handler belongs to the bar itself, and setScrollPosition doesn't call it.
    bar->initialize(200, 0.1, {}, {.scrolled = {bar.get(), [&](double position) { heard.push_back(position); }}}, false);
    bar->setScrollPosition(1.7);
    EXPECT_THAT(heard, testing::IsEmpty());
    const Node& thumb = *bar->children().back();
    // The track runs from 40 to 160, and 1.7 counts as 1, its end. A top of 140 leaves 20 for the
    // thumb, where a ratio of 0.1 would give only 12.
    EXPECT_EQ(thumb.y(), 140);
    bar->refreshScrollerSizeRatio(0.5, true);
    EXPECT_EQ(thumb.y(), 40);
    bar->sendScrollRatio();
    // The first 0 comes from the new ratio, which also sends the thumb back to the start, the
    // second from sendScrollRatio.
    EXPECT_THAT(heard, ElementsAre(0, 0));
    forgetSingletons();
}

// The finger.

struct FingerWheelingTest : TileListTest {
    FingerWheelingTest() {
        // The fill is fully transparent, so the cells stay visible, but the area can still be hit.
        hitArea->graphics().fill(0, 0).rect(0, 0, 100, 200);
        client.stage->addChild(hitArea);
    }
    TileHandler note(std::string what) {
        return {list.get(), [this, what](int32_t tileID, int64_t id) {
                    heard.push_back(what + " " + std::to_string(tileID) + " " + std::to_string(id));
                }};
    }
    void begin(int cells, int rows) {
        makeList(cells, rows, 1);
        // makeList has just put the list on top, so the hit area is added again to lie above it
        // and get the pointer first.
        client.stage->addChild(hitArea);
        finger->initialize(list, hitArea, {.click = note("tap"), .itemMouseDown = note("long")});
        finger->tileListItemsModified();
    }
    void press(Point at) {
        client.stage->pointerMove(at);
        client.stage->pointerDown(at);
    }
    void move(Point to, int ticks = 1) {
        client.stage->pointerMove(to);
        client.tick(ticks);
    }
    void lift() { client.stage->pointerUp(client.stage->pointer()); }
    void pullUp() { ///< quickly, and holds it
        // Six moves of 20 pixels, one tick each, give the list speed that a release turns into
        // coasting.
        press({20, 180});
        for (int y = 160; y >= 60; y -= 20) move({20, double(y)});
    }

    const Ref<Container> hitArea = make<Container>();
    const Ref<KrFingerWheeling> finger = make<KrFingerWheeling>();
    std::vector<std::string> heard;
};

TEST_F(FingerWheelingTest, tellsTapsFromScrolling) {
    begin(20, 5);
    press({20, 50});
    // Four pixels down and two across are still a tap, in row 1 as 50 lies between 40 and 80.
    // Twelve pixels are not, even if the finger returns.
    move({22, 54});
    lift();
    EXPECT_THAT(heard, ElementsAre("tap 1 101"));

    press({20, 50});
    move({20, 62});
    move({20, 50});
    lift();
    EXPECT_EQ(heard.size(), 1u) << "it has come back from too far";

    press({20, 50});
    // Leaving the area, which is 100 wide, spoils the tap as well.
    move({150, 50});
    move({20, 50});
    lift();
    EXPECT_EQ(heard.size(), 1u);
}

TEST_F(FingerWheelingTest, coastsAndSettlesOnARow) {
    begin(40, 5);
    pullUp();
    const double atFinger = top();
    EXPECT_LT(atFinger, -100);
    lift();
    EXPECT_TRUE(finger->afterWheelingActive());
    move({20, 60}, 20);
    EXPECT_LT(top(), atFinger - 150);
    EXPECT_FALSE(finger->afterWheelingActive());
    frames(20);
    // remainder gives the signed distance to the nearest multiple of 40, so a list slightly short
    // of a row passes as well as one slightly past it.
    EXPECT_NEAR(std::remainder(top(), 40), 0, 1.01);

    press({20, 20});
    for (int y = 60; y < 200; y += 40) move({20, double(y)});
    lift();
    move({20, 180}, 51);
    EXPECT_FALSE(finger->afterWheelingActive());
}

TEST_F(FingerWheelingTest, aTapOnARollingListOnlyStopsIt) {
    begin(40, 5);
    pullUp();
    lift();
    client.tick();
    const auto touch = [this] {
        press({20, 60});
        client.tick(2);
        lift();
        frames(30);
    };
    touch();
    EXPECT_THAT(heard, testing::IsEmpty());
    EXPECT_NEAR(std::remainder(top(), 40), 0, 1.01) << "on a whole row";
    touch();
    EXPECT_EQ(heard.size(), 1u);
}

TEST_F(FingerWheelingTest, otherCellsDontRollOn) {
    const Ref<KrTileList> next = make<KrTileList>();
    next->initialize(makeCells(40), 5, 1, 50, 40);
    begin(40, 5);
    for (const bool isOtherList : {false, true}) {
        pullUp();
        lift();
        EXPECT_TRUE(finger->afterWheelingActive());
        // Either call has to end the coasting, or the new cells would have rolled away from row 0
        // within the 30 ticks.
        isOtherList ? finger->resetTileList(next) : finger->replaceCells(makeCells(40, 200));
        client.tick(30);
        EXPECT_EQ((isOtherList ? next : list)->getCurrentRow(), 0);
    }
}

TEST_F(FingerWheelingTest, newCellsLeaveAHeldListWhereItIs) {
    begin(40, 5);
    pullUp();
    const double held = top();
    EXPECT_LT(held, -100);
    list->addItems(40, makeCells(1, 200));
    // The nearest row is at most 20 pixels away; 21 leaves one for rounding.
    EXPECT_NEAR(top(), held, 21) << "on the nearest row";
    finger->refreshCells(makeCells(41, 300));
    EXPECT_NEAR(top(), held, 21) << "the same ones, as they are now";
    finger->replaceCells(makeCells(41, 400));
    EXPECT_EQ(top(), 0) << "others begin at the top";
}

TEST_F(FingerWheelingTest, aWheelMovesTheListUnderThePointer) {
    begin(20, 5);
    client.stage->pointerMove({20, 50});
    // A negative turn goes down the list. The rows are held at 0 and at 15, the last one that can
    // be on top.
    for (const auto& [rows, row] : {std::pair(-2, 2), {1, 1}, {5, 0}, {-99, 15}}) {
        turnWheel(*client.stage, rows);
        EXPECT_EQ(list->getCurrentRow(), row);
    }
    client.stage->pointerMove({400, 300});
    turnWheel(*client.stage, 1);
    EXPECT_EQ(list->getCurrentRow(), 15) << "it is elsewhere";
}

TEST_F(FingerWheelingTest, dragsCellsOutSideways) {
    begin(20, 5);
    finger->initialize(list, hitArea, {.click = note("tap"), .mouseDown = note("out")}, true);
    press({20, 50});
    move({21, 58});
    // Downward movement is scrolling, so the cell isn't taken out. Ten pixels across against one
    // down, further on, do take it out.
    move({20, 66});
    EXPECT_THAT(heard, testing::IsEmpty());
    lift();
    press({20, 50});
    move({30, 51});
    // The list may have scrolled before, so which cell goes out is left open.
    EXPECT_THAT(heard, ElementsAre(testing::StartsWith("out ")));
    EXPECT_FALSE(finger->wheelingActive());
}

TEST_F(FingerWheelingTest, bearsListsThatCannotMove) {
    makeList(20, 5, 1, {.useScroller = false});
    client.stage->addChild(hitArea);
    finger->initialize(list, hitArea, {.click = note("tap")});
    finger->tileListItemsModified();
    press({20, 50});
    move({20, 80});
    lift();
    move({20, 80}, 40);
    EXPECT_FALSE(finger->afterWheelingActive());

    makeList(20, 5, 1);
    // The handler removes the list while the finger code is still busy with the drag, so that code
    // has to go on without it.
    finger->initialize(list, hitArea, {.mouseDown = {list.get(), [this](int32_t, int64_t) { list->removeMe(); }}}, true);
    finger->tileListItemsModified();
    press({20, 50});
    EXPECT_NO_THROW(move({30, 51}, 3)) << "the cell's screen has closed";
}

TEST_F(FingerWheelingTest, hearsALongPressOnce) {
    begin(3, 5);
    press({20, 50});
    // Ten ticks are too short for a long press, 40 are enough, and it must not be repeated while
    // the finger stays down.
    move({20, 51}, 10);
    EXPECT_THAT(heard, testing::IsEmpty());
    move({20, 51}, 30);
    EXPECT_THAT(heard, ElementsAre("long 1 101"));
    lift();
    // Three rows end at 120, so nothing lies at 190, and the tap reports -1 for both ids.
    press({20, 190});
    lift();
    EXPECT_EQ(heard.back(), "tap -1 -1");
}

TEST_F(FingerWheelingTest, endsWithTheFingerWhereverItIs) {
    begin(40, 5);
    press({20, 50});
    move({300, 300});
    client.stage->pointerUp({300, 300});
    EXPECT_FALSE(finger->wheelingActive());
    // Leaves time for any coasting to end, so that a later change of top could only come from the
    // pointer.
    client.tick(60);
    const double rest = top();
    move({20, 180}, 3);
    EXPECT_EQ(top(), rest) << "the finger isn't down any more";

    press({20, 50});
    client.stage->pointerLeft();
    EXPECT_FALSE(finger->wheelingActive());
    press({20, 50});
    // The area goes while the finger is down, so the release after it must not be heard as a tap.
    hitArea->removeFromParent();
    client.tick();
    lift();
    EXPECT_THAT(heard, testing::IsEmpty());
}
} // namespace
