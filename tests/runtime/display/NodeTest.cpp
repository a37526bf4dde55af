/*
 * Checks the tree of nodes: sizes and bounds, coordinates between nodes, hits, the order of
 * children, what is told when a subtree enters or leaves the display, and masks. The trees are
 * built with box() and holder(), and mostly stand alone; only the test of the display needs a
 * stage. Expected numbers can be worked out by hand from the positions and scales that a test
 * sets.
 */
#include "runtime/display/PictureNode.h"
#include "runtime/display/Stage.h"
#include "tests/runtime/display/Shapes.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

// These two stand outside the unnamed namespace because GoogleTest finds them through the
// namespace of the argument's type, and that search doesn't look into unnamed ones.
void PrintTo(const Point& point, std::ostream* out) { *out << "(" << point.x << ", " << point.y << ")"; }
void PrintTo(const Rect& box, std::ostream* out) {
    *out << "(" << box.x << ", " << box.y << ", " << box.width << " x " << box.height << ")";
}

namespace {

// Leaves room for rounding, since the sine and cosine of a turn by 90 degrees don't come out
// exactly.
MATCHER_P(IsAt, point, "") { return std::abs(arg.x - point.x) < 1e-9 && std::abs(arg.y - point.y) < 1e-9; }

MATCHER_P4(IsBox, x, y, width, height, "") {
    return std::abs(arg.x - x) < 1e-9 && std::abs(arg.y - y) < 1e-9 && std::abs(arg.width - width) < 1e-9 &&
           std::abs(arg.height - height) < 1e-9;
}

TEST(NodeSize, scalesFromTheUnscaledContent) {
    const auto clip = box({10, 0, 40, 20});
    // The content is 40 × 20, so this sets the scales 2 and 0.5. The left edge moves along with
    // them, from 10 to 20.
    clip->setSize(80, 10);
    EXPECT_THAT(clip->bounds(nullptr), IsBox(20, 0, 80, 10));

    clip->setScaleX(-1);
    // At scale 0 the present width says nothing any more. The new scale must come from the
    // unscaled 40, 20 / 40 = 0.5, and the sign has to outlast the zero.
    clip->setWidth(0);
    EXPECT_EQ(clip->width(), 0);
    clip->setWidth(20);
    EXPECT_EQ(clip->scaleX(), -0.5) << "it grows again, and is still mirrored";
    EXPECT_EQ(clip->height(), 10);

    make<Container>()->setWidth(50); // nothing to scale: no harm done
}

TEST(NodeSize, countsAfterTurning) {
    const auto clip = box({0, 0, 40, 20});
    // Turned by 90 degrees, the 40 × 20 box is 20 wide, so a width of 30 needs the vertical scale
    // 1.5 and a height of 100 the horizontal scale 2.5. At 30 and 60 degrees both scales add to
    // both sides.
    struct {
        double degrees, width, height;
    } cases[] = {{90, 30, 100}, {-90, 30, 100}, {180, 30, 100}, {30, 60, 100}, {60, 100, 60}};
    for (const auto& wanted : cases) {
        clip->setScale(1);
        clip->setRotation(wanted.degrees);
        clip->setWidth(wanted.width);
        // Checked before the height is set, as that can change the width again at a slanted angle.
        EXPECT_NEAR(clip->width(), wanted.width, 1e-9) << wanted.degrees;
        clip->setHeight(wanted.height);
        EXPECT_NEAR(clip->height(), wanted.height, 1e-9) << wanted.degrees;
    }
}

TEST(NodeBounds, countWhatIsThere) {
    const auto plain = box({0, 0, 10, 10});
    const auto hidden = box({20, 0, 10, 10});
    const auto left = box({0, 500, 10, 10});
    const auto outlined = box({0, 20, 10, 10}, "outlined", 4);
    const auto all = holder({plain, hidden, left, outlined});
    hidden->setVisible(false);
    left->setCountsInParentBounds(false);
    // The hidden box counts and gives the right edge, 30; the one at 500 is left out. The line of
    // width 4 reaches 2 beyond its box, which gives -2 at the left and 32 at the bottom.
    EXPECT_THAT(all->bounds(nullptr), IsBox(-2, 0, 32, 32));
    EXPECT_THAT(all->bounds(nullptr, Node::Outlines::Leave), IsBox(0, 0, 30, 30));
    EXPECT_EQ(all->width(), 32);

    // Looks don't touch the bounds: a glow, full transparency and a mask leave the same box.
    plain->setEffects({.filters = {Filter::glow(0)}});
    plain->setAlpha(0);
    plain->setMask(hidden.get());
    EXPECT_THAT(all->bounds(nullptr), IsBox(-2, 0, 32, 32));
}

TEST(NodeCoordinates, convertBetweenAnyTwo) {
    const auto one = box({0, 0, 10, 10});
    const auto other = box({0, 0, 10, 10});
    const auto inner = holder({one});
    const auto root = holder({inner, other});
    root->setPosition(100, 0);
    inner->setPosition(50, 5);
    inner->setScale(-2, 1);
    one->setPosition(3, 0);
    other->setRotation(90);
    // The way up, step by step: 1, 1 is 4, 1 in inner; scaled by -2 and moved by 50, 5 it is 42, 6
    // in root, and 142, 6 with root's own place.
    EXPECT_THAT(one->toGlobal({1, 1}), IsAt(Point{142, 6}));
    EXPECT_THAT(one->fromGlobal({142, 6}), IsAt(Point{1, 1}));
    // In root the box spans 24 to 44 and 5 to 15. Seen from a node turned by 90 degrees, x becomes
    // -y and y becomes x, hence 5 to 15 and -44 to -24.
    EXPECT_THAT(one->bounds(other.get()), IsBox(5, -44, 10, 20));
    EXPECT_THAT(one->bounds(root.get()), IsBox(24, 5, 20, 10));
    EXPECT_THAT(one->bounds(one.get()), IsBox(0, 0, 10, 10));

    // A scale of 0 can't be undone, so the way between the two nodes may only lead up to root,
    // their common parent, and not through its matrix.
    root->setScale(0); // what lies within it still knows where it is
    EXPECT_THAT(one->bounds(other.get()), IsBox(5, -44, 10, 20));
}

TEST(NodeHits, countTheBoxOrTheShape) {
    auto round = make<Container>();
    round->graphics().fill(0, 0).circle(10, 10, 10);
    const auto root = holder({round});
    root->setPosition(100, 100);
    round->setVisible(false);
    // This is 1, 1 in the circle's own coordinates: inside its box, but 12.7 from the centre with
    // a radius of 10. Only the call with true asks for the shape.
    EXPECT_TRUE(round->isHitBy({101, 101}));
    EXPECT_FALSE(round->isHitBy({101, 101}, true));
    EXPECT_TRUE(round->isHitBy({110, 110}, true)) << "though invisible, transparent and off the display";
    EXPECT_FALSE(round->isHitBy({120, 110})) << "the right edge lies outside";
    round->setScale(0);
    EXPECT_FALSE(round->isHitBy({100, 100}, true));
}

std::string orderOf(const Container& container) {
    std::string names;
    for (const auto& child : container.children()) names += child->name();
    return names;
}

TEST(Children, keepTheirOrder) {
    // A child that is added again moves, and its index counts without it: taking a out of abc
    // leaves bc, and place 1 gives bac. An index out of range goes to the nearest end. A
    // replacement that is already a child leaves its old place, so c for a gives cb. Replacing,
    // swapping or removing a node that isn't a child changes nothing.
    struct {
        const char* order;
        std::function<void(Container& root, Node* a, Node* b, Node* c, Node* d)> change;
    } cases[] = {
        {"bca", [](auto& root, auto a, auto, auto, auto) { root.addChild(a); }},
        {"bca", [](auto& root, auto, auto, auto, auto) { root.addChild(root.children()[0]); }},
        {"bac", [](auto& root, auto a, auto, auto, auto) { root.addChildAt(a, 1); }},
        {"dabc", [](auto& root, auto, auto, auto, auto d) { root.addChildAt(d, -7); }},
        {"abcd", [](auto& root, auto, auto, auto, auto d) { root.addChildAt(d, 7); }},
        {"cba", [](auto& root, auto a, auto, auto c, auto) { root.swapChildren(a, c); }},
        {"adc", [](auto& root, auto, auto b, auto, auto d) { root.replaceChild(b, d); }},
        {"cb", [](auto& root, auto a, auto, auto c, auto) { root.replaceChild(a, c); }},
        {"ba", [](auto& root, auto a, auto, auto c, auto) { root.replaceChild(c, a); }},
        {"abc", [](auto& root, auto a, auto, auto, auto d) { root.replaceChild(d, a), root.swapChildren(a, d), root.removeChild(d); }},
        {"ac", [](auto& root, auto, auto, auto, auto) { root.removeChildAt(1); }},
        {"", [](auto& root, auto, auto, auto, auto) { root.removeChildren(); }},
    };
    for (const auto& wanted : cases) {
        // Held here for the whole case, so the plain pointers handed to the change stay valid
        // after a node has been removed.
        const auto a = box({}, "a"), b = box({}, "b"), c = box({}, "c"), d = box({}, "d");
        const auto root = holder({a, b, c});
        wanted.change(*root, a.get(), b.get(), c.get(), d.get());
        EXPECT_EQ(orderOf(*root), wanted.order);
    }
}

// A child has one parent, so adding it to another takes it from the first. Its position is kept as
// a number, not as a place on the display: it stays 3, 4 although the old parent stood at 50, 50.
TEST(Children, moveToAnotherParentWithTheirPlace) {
    const auto child = box({}, "child");
    const auto from = holder({child});
    const auto to = holder({});
    from->setPosition(50, 50);
    child->setPosition(3, 4);
    to->addChild(child);
    EXPECT_EQ(from->childCount(), 0);
    EXPECT_EQ(child->parent(), to.get());
    EXPECT_EQ(child->position(), (Point{3, 4}));
    // A node can't take in its own parent, since the tree would become a ring.
    EXPECT_THROW(child->addChild(to), std::logic_error);
    EXPECT_THROW(to->childAt(1), std::out_of_range);
    EXPECT_THROW(to->addChild(nullptr), EmptyReference);
}

TEST(Children, areFoundByName) {
    const auto panel = box({}, "panel");
    const auto nameless = make<Container>();
    const auto root = holder({nameless, panel, box({}, "panel")});
    // Of two children with the same name the first in order is found.
    EXPECT_EQ(root->find("panel"), panel.get());
    EXPECT_EQ(root->find<PictureNode>("panel"), nullptr);
    EXPECT_EQ(root->find(""), nullptr);
    // A node that was given no name has one of its own, by which it can be found and which differs
    // from that of others.
    EXPECT_EQ(root->find(nameless->name()), nameless.get());
    EXPECT_NE(nameless->name(), make<Container>()->name());
}

/// Moves the panel elsewhere as soon as it is shown.
class Restless final : public Object {
public:
    Restless(Ref<Container> panel, Ref<Container> to) : _panel(std::move(panel)), _to(std::move(to)) {
        _panel->on("added", this, &Restless::move);
    }

private:
    // Runs while the arrival is still being told, so the tree changes in the middle of that.
    void move() { _to->addChild(_panel); }
    Ref<Container> _panel;
    Ref<Container> _to;
};

TEST(Display, tellsWholeSubtrees) {
    const auto leaf = box({}, "leaf"), branch = holder({leaf}, "branch"), other = holder({}, "other"),
               root = holder({branch, other}, "root");
    const auto stage = make<Stage>();
    const auto log = make<NodeLog>();
    // Each take() empties the log, so every check below sees only what happened since the one
    // before.
    log->follow({leaf, branch}, {"added", "removed"});

    branch->addChild(box({})); // nothing is told off the display
    other->addChild(branch);
    EXPECT_EQ(log->take(), "");
    stage->addChild(root);
    EXPECT_EQ(log->take(), "branch:added leaf:added");
    EXPECT_EQ(leaf->stage(), stage.get());
    stage->addChild(root);
    // The branch is already a child of this node, so only its order could change.
    other->addChild(branch);
    EXPECT_EQ(log->take(), "") << "a new place in the order is no arrival";
    // Both parents are on the display, yet a change of parent is told as leaving and arriving,
    // each for the whole subtree with the parent first.
    root->addChild(branch);
    EXPECT_EQ(log->take(), "branch:removed leaf:removed branch:added leaf:added");
    stage->removeChild(root.get());
    EXPECT_EQ(log->take(), "branch:removed leaf:removed");
    EXPECT_FALSE(leaf->isOnDisplay());

    // Its new parent isn't on the display. The branch leaves while its own arrival is being told,
    // so the leaf may hear of neither.
    const auto restless = make<Restless>(branch, make<Container>());
    stage->addChild(root);
    EXPECT_EQ(log->take(), "branch:added branch:removed") << "the leaf was never shown";
}

TEST(Masks, belongToOneNode) {
    const auto mask = box({0, 0, 10, 10}), one = box({0, 0, 100, 100}), other = box({0, 0, 100, 100});
    const auto root = holder({one, other, mask});
    one->setMask(mask.get());
    // The mask cuts the first box down to 10 × 10, but the other one still covers this point.
    EXPECT_TRUE(root->isHitBy({50, 50}, true));
    // A mask serves one node at a time, so this takes it away from the first, which is whole
    // again.
    other->setMask(mask.get());
    EXPECT_EQ(one->mask(), nullptr);
    // Takes the first box out of the way: a hidden child doesn't count when its parent is asked.
    // The point at 50, 50 now depends on the other box alone, which the mask cuts to 10 × 10.
    one->setVisible(false);
    EXPECT_FALSE(root->isHitBy({50, 50}, true));
    EXPECT_TRUE(root->isHitBy({5, 5}, true));
    other->setMask(nullptr);
    EXPECT_TRUE(root->isHitBy({50, 50}, true));
    // Neither a node itself nor one that contains it can be its mask.
    EXPECT_THROW(one->setMask(one.get()), std::logic_error);
    EXPECT_THROW(one->setMask(root.get()), std::logic_error);
}

// Once stored, NaN or infinity would spoil every matrix calculated from it, so the setters leave
// the old value in place.
TEST(Nodes, ignoreNumbersThatAreNone) {
    const auto node = box({0, 0, 10, 10});
    node->setX(NAN);
    node->setScaleX(INFINITY);
    node->setWidth(NAN);
    EXPECT_THAT(node->bounds(nullptr), IsBox(0, 0, 10, 10));
}

} // namespace
