/*
 * Checks how a stage turns raw input into events for nodes. The Pointer tests press, move and lift
 * at points over a fixed tree and compare the order of events in a NodeLog. The Keys tests add
 * text fields and follow the focus as it moves by finger, by Tab or because a field goes away.
 * Both rely on the stage remembering earlier input, such as what was pressed, what is hovered over
 * and whether Shift is held.
 */
#include "runtime/display/Stage.h"
#include "runtime/base/Turn.h"
#include "runtime/display/PictureNode.h"
#include "runtime/input/KeyEvent.h"
#include "runtime/input/PointerEvent.h"
#include "runtime/input/WheelEvent.h"
#include "runtime/text/TextField.h"
#include "tests/runtime/display/Shapes.h"

#include <gtest/gtest.h>

namespace {

/// A panel over the whole stage with a button of two halves: 0 to 100 and 100 to 200.
struct Pointer : testing::Test {
    Pointer() { stage->addChild(panel); }

    void click(Point at) {
        stage->pointerDown(at);
        stage->pointerUp(at);
    }

    // Members are built in this order, so the parts must come before what holds them. The floor is
    // added before the button and so lies beneath it.
    const Ref<Stage> stage = make<Stage>();
    const Ref<Container> left = box({0, 0, 100, 100}, "left");
    const Ref<Container> right = box({100, 0, 100, 100}, "right");
    const Ref<Container> button = holder({left, right}, "button");
    const Ref<Container> panel = holder({box({0, 0, 800, 480}, "floor"), button}, "panel");
    const Ref<NodeLog> log = make<NodeLog>();
};

// Each event goes from the target outwards to the panel, and is done with all of them before the
// next one starts.
TEST_F(Pointer, tellsTheTargetFirst) {
    log->follow({left, button, panel}, {POINTER_DOWN, POINTER_UP, POINTER_CLICK});
    click({10, 10});
    EXPECT_EQ(log->take(), "left:pointerDown button:pointerDown panel:pointerDown left:pointerUp button:pointerUp panel:pointerUp "
                           "left:pointerClick button:pointerClick panel:pointerClick");
}

// Lifting over the other half gives "up" to where the finger is and "up outside" to where it was
// pressed. The button gets both, but no click, though it holds both halves.
TEST_F(Pointer, clicksOnlyWhereItWasPressed) {
    log->follow({left, right, button}, {POINTER_UP, POINTER_CLICK, POINTER_UP_OUTSIDE});
    stage->pointerDown({10, 10});
    stage->pointerUp({110, 10});
    EXPECT_EQ(log->take(), "right:pointerUp button:pointerUp left:pointerUpOutside button:pointerUpOutside");

    // Now the button itself is the target at both points, so the same gesture is a click.
    button->setChildrenTakeInput(false);
    stage->pointerDown({10, 10});
    stage->pointerUp({110, 10});
    EXPECT_EQ(log->take(), "button:pointerUp button:pointerClick");
}

TEST_F(Pointer, clicksOnTheStageWhenSomethingMovesOrGoesUnderTheFinger) {
    stage->setName("stage");
    log->follow({left, right, button, stage}, {POINTER_CLICK});
    stage->pointerDown({90, 10});
    // The right half now spans 80 to 180 and lies over the left, so another node is under the
    // finger although that has not moved.
    right->setX(-20);
    stage->pointerUp({90, 10});
    EXPECT_EQ(log->take(), "stage:pointerClick");

    auto spark = box({0, 0, 20, 20}, "spark");
    stage->addChild(spark);
    stage->pointerDown({10, 10});
    spark->removeFromParent();
    {
        // The test's last reference goes in a turn that ends before the finger is lifted, so the
        // stage must cope with a pressed node that is gone.
        const Turn turn;
        spark = nullptr;
    }
    stage->pointerUp({10, 10});
    EXPECT_EQ(log->take(), "stage:pointerClick");
    // The press was used up by the first lift, so a second one clicks nothing.
    stage->pointerUp({10, 10});
    EXPECT_EQ(log->take(), "");
}

// The press is on the picture and the lift beside it at (90, 90), yet both count as the left half.
TEST_F(Pointer, takesPicturesForThePartOfTheButtonThatTheyAre) {
    const auto picture = make<PictureNode>(make<Picture>(50, 50));
    left->addChild(picture);
    log->follow({left}, {POINTER_CLICK, POINTER_OUT});
    stage->pointerDown({10, 10});
    stage->pointerUp({90, 90});
    EXPECT_EQ(log->take(), "left:pointerClick");
}

// Over and out go to all nodes around the target whenever it changes. The roll events go only to
// nodes really entered or left: from left to right, the button hears out and over but no roll.
TEST_F(Pointer, rollsOverAButtonAsOne) {
    log->follow({left, right, button}, {POINTER_OVER, POINTER_OUT, POINTER_ROLL_OVER, POINTER_ROLL_OUT});
    stage->pointerMove({10, 10});
    EXPECT_EQ(log->take(), "left:pointerOver button:pointerOver left:pointerRollOver button:pointerRollOver");
    stage->pointerMove({20, 20});
    EXPECT_EQ(log->take(), "");
    stage->pointerMove({110, 10});
    EXPECT_EQ(log->take(),
              "left:pointerOut button:pointerOut left:pointerRollOut right:pointerOver button:pointerOver right:pointerRollOver");
    // Though no longer in the button, the right half still takes the button along when it is left,
    // as the stage goes by the nodes it told before.
    button->removeChild(right.get());
    stage->pointerMove({120, 300});
    EXPECT_EQ(log->take(), "right:pointerOut button:pointerOut right:pointerRollOut button:pointerRollOut");
}

// A press alone already counts as arriving, without a move before it. After stopHovering() the
// same point has to be entered anew.
TEST_F(Pointer, isGoneWhenTheFingerIsLiftedOrTheWheelRollsSomethingElseThere) {
    log->follow({left}, {POINTER_ROLL_OVER, POINTER_ROLL_OUT, POINTER_CLICK});
    stage->pointerDown({10, 10});
    stage->pointerUp({10, 10});
    stage->stopHovering();
    stage->pointerMove({10, 10});
    EXPECT_EQ(log->take(), "left:pointerRollOver left:pointerClick left:pointerRollOut left:pointerRollOver");
    turnWheel(*stage, 1);
    EXPECT_EQ(log->take(), "left:pointerRollOut");
}

TEST_F(Pointer, leavesTheStage) {
    log->follow({left}, {POINTER_ROLL_OUT, POINTER_UP_OUTSIDE, POINTER_CLICK});
    stage->setName("stage");
    stage->on(POINTER_LEFT_STAGE, log.get(), &NodeLog::note);
    stage->pointerDown({10, 10});
    // Leaving also ends the press, so the lift that follows is neither a click nor another "up
    // outside".
    stage->pointerLeft();
    stage->pointerUp({10, 10});
    EXPECT_EQ(log->take(), "left:pointerRollOut left:pointerUpOutside stage:pointerLeftStage");
}

/// Closes its panel as soon as the finger is lifted.
class Closer final : public Object {
public:
    // Keeps a plain reference, so the panel has to outlive this object.
    explicit Closer(Container& panel) : _panel(panel) { panel.on(POINTER_UP, this, &Closer::close); }
    void close() { _panel.removeFromParent(); }

private:
    Container& _panel;
};

// The button is taken off the stage while "up" is being told. The click still reaches the left
// half, the button and the panel, so its way must not depend on where the button is by then.
TEST_F(Pointer, clicksThroughToTheContainerOfAClosedDialog) {
    const auto closer = make<Closer>(*button);
    log->follow({left, button, panel}, {POINTER_CLICK});
    click({10, 10});
    EXPECT_FALSE(button->isOnDisplay());
    EXPECT_EQ(log->take(), "left:pointerClick button:pointerClick panel:pointerClick");
}

TEST_F(Pointer, findsWhoTakesIt) {
    const auto cover = box({0, 0, 100, 100}, "cover");
    const auto spot = box({0, 0, 10, 10}, "spot");
    // All cases ask who takes input at (50, 50). The spot is 10 by 10, so as a mask it leaves that
    // point out, until a scale of 10 stretches it to 100 by 100.
    struct {
        const char* about;
        std::function<void()> change;
        const char* taker;
    } cases[] = {
        {"the uppermost", [] {}, "cover"},
        {"a transparent one", [&] { cover->setAlpha(0); }, "cover"},
        {"not an invisible one", [&] { cover->setVisible(false); }, "left"},
        {"not one that refuses", [&] { cover->setTakesInput(false); }, "left"},
        {"not one in an invisible container", [&] { panel->setVisible(false); }, "nobody"},
        {"not what is scaled to nothing", [&] { cover->setScale(0); }, "left"},
        {"the container of children that refuse", [&] { button->setChildrenTakeInput(false), cover->setVisible(false); }, "button"},
        {"beneath a container that refuses with its children",
         [&] { button->setChildrenTakeInput(false), button->setTakesInput(false), cover->setVisible(false); }, "floor"},
        {"children of a container that refuses", [&] { button->setTakesInput(false), cover->setVisible(false); }, "left"},
        {"what a mask leaves", [&] { cover->setMask(spot.get()); }, "left"},
        {"not a mask", [&] { left->setMask(cover.get()); }, "left"},
        {"what an invisible mask shows", [&] { spot->setScale(10), spot->setVisible(false), cover->setMask(spot.get()); }, "cover"},
    };
    for (const auto& wanted : cases) {
        // Undoes what the cases change, except for alpha: the cover stays transparent from the
        // second case on, which makes no difference to who takes input.
        for (const auto& node : {panel, button, left, cover, spot}) {
            node->setVisible(true);
            node->setTakesInput(true);
            node->setChildrenTakeInput(true);
            node->setScale(1);
            node->setMask(nullptr);
        }
        // Adding again puts the spot on top of the stage and the cover on top of the panel, in
        // case a change has moved them.
        stage->addChild(spot);
        panel->addChild(cover);
        wanted.change();
        const Node* taker = stage->inputAt({50, 50});
        EXPECT_EQ(taker ? taker->name() : "nobody", wanted.taker) << wanted.about;
    }
}

struct Keys : testing::Test {
    Ref<TextField> field(std::string_view name, int order) {
        auto made = make<TextField>();
        made->setName(name);
        made->setInput(true);
        made->setTabOrder(order);
        made->setSize(100, 40);
        // Set before the field is added, so the count is that of the earlier ones: the first lies
        // at 0, the second at 50.
        made->setY(stage->childCount() * 50);
        stage->addChild(made);
        return made;
    }
    std::string inFocus() const { return stage->focus() ? stage->focus()->name() : ""; }

    const Ref<Stage> stage = make<Stage>();
};

/// Refuses what the runtime would do on "back".
class Refusal final : public Object {
public:
    // Sets the flag either way, so keys other than "back" are let through.
    void refuse(const KeyEvent& event) { event.isDefaultPrevented = event.key == Key::BACK; }
};

// keyDown() returns whether the runtime may go on with what it does by default for the key.
TEST_F(Keys, letTheBackKeyBeRefused) {
    EXPECT_TRUE(stage->keyDown(Key::BACK, 0));
    const auto refusal = make<Refusal>();
    stage->on(KEY_DOWN, refusal.get(), &Refusal::refuse);
    EXPECT_FALSE(stage->keyDown(Key::BACK, 0));
    EXPECT_TRUE(stage->keyDown(Key::ENTER, '\r'));
}

TEST_F(Keys, goToTheFieldInFocus) {
    // They are made in this order, so "second" lies uppermost at 0 and "first" below it at 50. Tab
    // must go by the given order, not by place.
    const auto second = field("second", 2), first = field("first", 1), hidden = field("hidden", 3);
    hidden->setVisible(false);
    stage->pointerDown({5, 5});
    EXPECT_EQ(inFocus(), "second");
    stage->typed("hello");
    EXPECT_EQ(second->text(), "hello");

    // After 2 would come the hidden field, which is passed over, so Tab starts again at 1. With
    // Shift it goes the other way round, past the hidden one again.
    stage->keyDown(Key::TAB, '\t');
    EXPECT_EQ(inFocus(), "first");
    stage->keyDown(Key::SHIFT, 0);
    stage->keyDown(Key::TAB, '\t');
    stage->keyUp(Key::SHIFT, 0);
    EXPECT_EQ(inFocus(), "second");

    const auto dialog = make<Container>();
    dialog->graphics().fill(0).rect({0, 0, 100, 50}); // lies over the second
    stage->addChild(dialog);
    stage->setFocus(first.get());
    // The dialog hides the second field wholly, so the first is the only one left to go to.
    stage->keyDown(Key::TAB, '\t');
    EXPECT_EQ(inFocus(), "first") << "nobody types into what is covered";
    stage->pointerDown({500, 400});
    EXPECT_EQ(inFocus(), "");

    stage->setFocus(first.get());
    // A field that leaves the stage must give up the focus by itself.
    first->removeFromParent();
    EXPECT_EQ(inFocus(), "");
}

} // namespace
