/*
 * Checks a painter that repaints just what has changed against drawing the whole tree afresh, and
 * measures what it draws, paints and keeps. The first test lets Chaos change a stage at random and
 * compares pixels once painting has come to rest. The others build small trees by hand and look at
 * the rectangles that paint() returns, the draws that Slow has counted and the bytes in figures().
 * Several run a table of cases on one tree, so a case starts from what the one before it left.
 */
#include "runtime/display/Painter.h"

#include "runtime/display/Cairo.h"
#include "runtime/display/PictureNode.h"
#include "runtime/display/Stage.h"
#include "tests/runtime/clips/Drawn.h"
#include "tests/runtime/display/Shapes.h"

#include <random>

namespace {
/// Does to a tree what a game could do, and worse.
class Chaos {
public:
    // All dice come from this one generator, so the seed in a failure message brings back the same
    // run with the same standard library.
    explicit Chaos(uint32_t seed) : _random(seed) {}

    // Makes one random change to one random node below the stage. The dice run from 0 to 17, so
    // positions come up twice in 18, and so does adding, which takes 16 and 17.
    void change(Stage& stage) {
        // The list holds references, so the chosen node stays alive while it is taken out of its
        // parent below.
        const auto nodes = allBelow(stage);
        // Keeps the tree from dying out, and keeps an empty list away from the dice, which need an
        // upper end of at least 0.
        if (nodes.size() < 12) return addTo(stage);
        Node& node = *nodes[size_t(to(int(nodes.size()) - 1))];
        auto* container = dynamic_cast<Container*>(&node);
        switch (to(17)) {
        case 0:
        case 1:
            return node.setPosition(real(0, 80), real(0, 80));
        case 2:
            // Whole steps from -3 to 3, unlike the fractions above, since a shift by whole pixels
            // can be painted in another way than one by parts.
            return node.moveBy(to(6) - 3, to(6) - 3);
        case 3:
            // A negative width mirrors the node, and a height near 0 makes it all but flat.
            return node.setScale(real(-1.5, 1.5), real(0, 2));
        case 4:
            // Half of the turns are exact quarters (0, 90, 180 or 270), which keep rectangles
            // upright.
            return node.setRotation(to(1) ? 90 * to(3) : real(0, 360));
        case 5:
            // One time in three exactly 1; otherwise up to 1.2, so values above full opacity are
            // tried too.
            return node.setAlpha(to(2) ? real(0, 1.2) : 1);
        case 6:
            return node.setVisible(!node.isVisible());
        case 7:
            return node.changeEffects(
                [&](Effects& effects) { effects.colours = to(1) ? ColourChange::tint(colour(), real(0, 1)) : ColourChange(); });
        case 8:
            return node.changeEffects([&](Effects& effects) { effects.blend = to(1) ? Blend::Overlay : Blend::Normal; });
        case 9:
            return node.changeEffects([&](Effects& effects) {
                // Begins from no filters. Each of the two kinds then comes with even odds, so a
                // quarter of the time none is left.
                effects.filters.clear();
                if (to(1)) effects.filters.push_back(Filter::glow(colour(), 1, real(0, 8), real(0, 8), real(0, 2), to(3)));
                if (to(1)) effects.filters.push_back(Filter::shadow(real(0, 6), real(0, 360), colour()));
                for (Filter& filter : effects.filters) {
                    filter.isInner = to(1);
                    filter.isKnockout = to(3) == 0;
                }
            });
        case 10:
            return to(1) ? mask(node) : node.setMask(nullptr);
        case 11: // a mask stays with what it masks, as in the game
            return std::ranges::count(_masks, &node, &Ref<Node>::get) > 0 ? void() : node.removeFromParent();
        case 12:
            // The count still includes the node itself: with three children, index 3 can be asked
            // for.
            if (Container* parent = node.parent()) parent->addChildAt(&node, to(parent->childCount()));
            return;
        case 13:
            if (container) draw(container->graphics());
            return;
        case 14:
            if (container) container->graphics().clear();
            return;
        case 15:
            return cover(container ? *container : stage);
        default:
            return addTo(container ? *container : stage);
        }
    }

    // Both ends are included: to(1) is a coin, to(3) has four outcomes. The test rolls its own
    // dice here too, so that the seed settles its rounds as well.
    int to(int most) { return std::uniform_int_distribution(0, most)(_random); }

private:
    double real(double least, double most) { return std::uniform_real_distribution(least, most)(_random); }
    Colour colour() { return Colour(to(0xFFFFFF)); }

    // Adds one shape to what is already there, filled three times in four and outlined every other
    // time. With neither, the shape is there but shows nothing.
    void draw(Graphics& graphics) {
        to(3) ? graphics.fill(colour(), real(0, 1)) : graphics.noFill();
        to(1) ? graphics.line(real(0, 5), colour()) : graphics.noLine();
        const Point corners[] = {{real(0, 40), real(0, 40)}, {real(0, 40), real(0, 40)}, {real(0, 40), real(0, 40)}};
        switch (to(2)) {
        case 0:
            graphics.rect(real(-10, 10), real(-10, 10), real(0, 40), real(0, 40));
            return;
        case 1:
            graphics.circle(real(0, 30), real(0, 30), real(0, 20));
            return;
        default:
            graphics.polygon(corners);
        }
    }

    /// Hides all beneath it, mostly, and goes soon.
    void cover(Container& container) {
        // Takes the last cover away first, wherever it has got to, so that no two covers pile up
        // and hide the rest of the run.
        if (const Ref<Node> last = _cover) last->removeFromParent();
        const auto cover = make<Container>();
        // Reaches from -2000 to 4000 both ways, far over the window of 200 by 120 even when moved
        // or shrunk somewhat. One in four is see-through, and must not count as hiding.
        cover->graphics().fill(colour(), to(3) ? 1 : real(0, 1)).rect(-2000, -2000, 6000, 6000);
        container.addChildAt(cover, to(container.childCount()));
        _cover = cover;
    }

    // Gives the node a new mask and puts that on display as well, so that later changes can pick
    // the mask itself.
    void mask(Node& node) {
        const auto mask = make<Container>();
        draw(mask->graphics());
        node.setMask(mask.get(), to(1) ? MaskKind::Shape : MaskKind::Alpha);
        _masks.push_back(mask);
        auto* inside = dynamic_cast<Container*>(&node);
        // Half of the containers get the mask as their own child, where it moves along with them;
        // otherwise it becomes a sibling.
        if (Container* holder = inside && to(1) ? inside : node.parent()) holder->addChild(mask);
    }

    // One time in five adds a picture of 8 by 8 pixels, otherwise a container with one to seven
    // shapes at a random depth.
    void addTo(Container& container) {
        if (to(4) == 0) {
            const auto picture = make<Picture>(8, 8);
            const auto drawn = make<Container>();
            draw(drawn->graphics());
            picture->draw(*drawn);
            return container.addChild(make<PictureNode>(picture));
        }
        // One in three starts from a drawing given as markup, so that shapes from both sources end
        // up in one node.
        const Ref<Container> child = to(2) ? make<Container>() : drawn("<rect width='30' height='20' fill='#C9A227'/>");
        for (int i = to(6); i >= 0; --i) draw(child->graphics());
        child->setPosition(real(0, 60), real(0, 60));
        container.addChildAt(child, to(container.childCount()));
    }

    // Lists a container before what it holds, without the container asked about. Masks are listed
    // too, as they are children like others.
    std::vector<Ref<Node>> allBelow(const Container& container) {
        std::vector<Ref<Node>> nodes;
        for (const auto& child : container.children()) {
            nodes.push_back(child);
            if (const auto* inner = dynamic_cast<const Container*>(child.get())) {
                const auto below = allBelow(*inner);
                nodes.insert(nodes.end(), below.begin(), below.end());
            }
        }
        return nodes;
    }

    std::mt19937 _random;
    // The cover that was put in last, kept so that the next one can remove it.
    Ref<Node> _cover;
    std::vector<Ref<Node>> _masks;
};

// Gives the largest difference in any colour channel, from 0 to 255. Both surfaces must have the
// same size and format, as the byte count is taken from the first alone.
int largestDifference(cairo_surface_t* one, cairo_surface_t* other) {
    // Cairo may hold back drawing until it is flushed, and the bytes are read directly here.
    cairo_surface_flush(one);
    cairo_surface_flush(other);
    const uint8_t* a = cairo_image_surface_get_data(one);
    const uint8_t* b = cairo_image_surface_get_data(other);
    const int size = cairo_image_surface_get_stride(one) * cairo_image_surface_get_height(one);
    int largest = 0;
    for (int i = 0; i < size; ++i) largest = std::max(largest, std::abs(a[i] - b[i]));
    return largest;
}
} // namespace

// Runs 60 seeds of 30 rounds each and stops at the first mismatch. An edge shifted by a fifteenth
// of a pixel changes a channel by 255 / 15 = 17, which the limit of 20 lets pass.
TEST(Painter, paintsAgainWhateverHasChanged) {
    for (uint32_t seed = 1; seed <= 60; ++seed) {
        Chaos chaos(seed);
        const auto stage = make<Stage>();
        Painter painter(*stage, 200, 120);
        for (int round = 0; round < 30; ++round) {
            // One to five changes go in before one or two paints, so that changes get merged and
            // also meet a picture that is not at rest yet.
            for (int i = chaos.to(4); i >= 0; --i) chaos.change(*stage);
            for (int paints = chaos.to(1); paints >= 0; --paints) painter.paint();
            // Two rounds in three go unchecked, so that errors can build up over several paints.
            if (chaos.to(2)) continue;
            // What has just moved may be painted roughly at first. An empty answer means that
            // nothing is left to be made exact.
            while (!painter.paint().empty()) {
            }

            const Surface fresh(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, 200, 120));
            // A new surface is transparent and Cairo's source is opaque black at first, so this
            // lays a black ground.
            cairo_paint(Context(cairo_create(fresh.get())).get());
            Painter::drawNode(*stage, fresh.get(), painter.stageToWindow());
            // Cairo's edges shift by a fifteenth of a pixel when a shape is cut elsewhere.
            ASSERT_LE(largestDifference(painter.surface(), fresh.get()), 20) << "seed " << seed << ", round " << round;
        }
    }
}

namespace {
/// A text, say: anything that takes long to draw.
class Slow final : public Node {
public:
    Rect contentBounds(const Matrix& matrix, Outlines) const override { return matrix.apply(Rect{0, 0, 30, 20}); }
    bool contentIsHitBy(Point own) const override { return ownBounds().contains(own); }
    // Counts each real drawing; when the painter reuses a picture it has kept, the count stays as
    // it was.
    void drawContent(cairo_t* cairo) const override {
        ++timesDrawn;
        cairo_set_source_rgb(cairo, 1, 1, 1);
        cairo_rectangle(cairo, 0, 0, 30, 20);
        cairo_fill(cairo);
    }
    // Reports a new look though nothing differs, which is enough to make kept pictures out of
    // date.
    void change() { changed(Change::Look); }

    // Mutable because drawContent() is const. The tests read it with std::exchange, which also
    // sets it back to 0.
    mutable int timesDrawn = 0;
};
} // namespace

TEST(Painter, keepsPicturesOfWhatMoves) {
    const auto stage = make<Stage>();
    Painter painter(*stage, 1280, 768);
    const auto node = make<Slow>();
    stage->addChild(node);
    painter.paint();
    EXPECT_EQ(std::exchange(node->timesDrawn, 0), 1);

    const struct {
        const char* what;
        std::function<void(double)> change; // from 0 to 1
        int most;
    } tweens[] = {
        {"moves, and rests on parts of pixels", [&](double t) { node->setPosition(100.3 * t, 50.2 * t); }, 1},
        {"fades", [&](double t) { node->setAlpha(1 - t / 2); }, 0},
        {"turns", [&](double t) { node->setRotation(100 * t); }, 2},
        {"shrinks to a third in steps of √2", [&](double t) { node->setScale(1 - 2 * t / 3); }, 5},
    };
    for (const auto& tween : tweens) {
        for (int frame = 1; frame <= 20; ++frame) {
            tween.change(frame / 20.0);
            painter.paint();
        }
        // paint() stands first, so it runs for fading too. The others must paint once more after
        // the last frame, to replace the rough picture by an exact one; the paint after that has
        // nothing to do.
        EXPECT_FALSE(painter.paint().empty() && tween.most > 0) << tween.what << ": painted exactly at rest";
        EXPECT_TRUE(painter.paint().empty()) << tween.what;
        EXPECT_LE(std::exchange(node->timesDrawn, 0), tween.most) << tween.what;
    }
    // A new look must get past the kept picture, however well that has served until now.
    node->change();
    painter.paint();
    EXPECT_GT(node->timesDrawn, 0);
}

TEST(Painter, paintsOnlyWhatHasChanged) {
    const auto stage = make<Stage>();
    Painter painter(*stage, 800, 480);
    const auto list = make<Container>();
    const auto frame = box({0, 0, 100, 100});
    const auto one = box({10, 10, 10, 10});
    const auto other = box({700, 400, 10, 10});
    const auto entry = box({0, 0, 100, 2000});
    list->addChild(entry);
    list->setPosition(300, 100);
    frame->setPosition(300, 100);
    // The frame makes the list a view of 100 by 100 onto an entry 2000 high.
    list->setMask(frame.get());
    for (const auto& child : {one, other, list, frame}) stage->addChild(child);
    EXPECT_EQ(painter.paint(), (std::vector{Rect{0, 0, 800, 480}}));
    EXPECT_TRUE(painter.paint().empty());

    // Areas are those of the old and the new place together. One box of 10 by 10 moved by 2 needs
    // 12 by 10; moved by 500, with another box fading, it needs three separate squares. What
    // happens in the list counts only as far as the mask shows it.
    const struct {
        const char* what;
        std::function<void()> change;
        double area; // without the edges
    } cases[] = {
        {"a short way", [&] { one->moveBy(2, 0); }, 12 * 10},
        {"far apart", [&] { one->moveBy(500, 0), other->setAlpha(0.5); }, 3 * 10 * 10},
        {"another order", [&] { stage->addChild(one); }, 10 * 10},
        {"a masked list", [&] { list->moveBy(0, -20); }, 100 * 100},
        {"in the list", [&] { entry->graphics().fill(0).rect(20, 1000, 20, 20); }, 100 * 100},
        {"gone", [&] { stage->removeChild(other.get()); }, 10 * 10},
        {"nothing to see", [&] { one->setVisible(false), one->setVisible(true); }, 10 * 10},
        {"hidden", [&] { one->setVisible(false); }, 10 * 10},
        {"still hidden", [&] { one->moveBy(1, 1); }, 0},
    };
    for (const auto& wanted : cases) {
        wanted.change();
        double area = 0;
        double edges = 0;
        for (const Rect& rect : painter.paint()) {
            area += rect.width * rect.height;
            // Allows each rectangle about two extra pixels a side. A box of 12 by 10 painted as 14
            // by 12 has area 168 and edges 104, and 64 <= 120 <= 168 holds.
            edges += 4 * (rect.width + rect.height);
        }
        EXPECT_GE(area, wanted.area) << wanted.what;
        EXPECT_LE(area - edges, wanted.area) << wanted.what;
    }
}

TEST(Painter, paintsNothingBeneathACover) {
    const auto stage = make<Stage>();
    Painter painter(*stage, 800, 480);
    const auto beneath = make<Slow>();
    const auto screen = make<Container>();
    // Stands out 10 beyond the stage on each side, so moving it by 15 opens a strip 5 wide at the
    // left, where the node beneath lies.
    const auto cover = box({-10, -10, 820, 500});
    const auto above = box({100, 100, 10, 10});
    const auto window = box({0, 0, 20, 20});
    screen->addChild(cover);
    for (const auto& child : std::initializer_list<Ref<Node>>{beneath, screen, above, window}) stage->addChild(child);
    painter.paint();
    // Tells whether a change beneath gets drawn. It sets the count back, so each call stands
    // alone.
    const auto draws = [&] {
        beneath->change();
        painter.paint();
        return std::exchange(beneath->timesDrawn, 0) > 0;
    };
    EXPECT_FALSE(draws());

    // Makes a step for the table that applies the change to the cover. The inner function holds
    // copies, as it runs long after this call is over.
    const auto effects = [&](auto change) { return [=] { cover->changeEffects(change); }; };
    const auto plain = effects([](Effects& effects) { effects = {}; });
    // Each pair ends the covering and brings it back, and the next case relies on that. Putting
    // the screen back at index 1 places it between the node beneath and the box above. A turn of
    // one degree ends the covering too, although the node beneath would still be hidden.
    const struct {
        const char* what;
        std::function<void()> open, close;
    } cases[] = {
        {"hidden", [&] { screen->setVisible(false); }, [&] { screen->setVisible(true); }},
        {"gone", [&] { screen->removeFromParent(); }, [&] { stage->addChildAt(screen, 1); }},
        {"faded", [&] { screen->setAlpha(0.99); }, [&] { screen->setAlpha(1); }},
        {"turned", [&] { cover->setRotation(1); }, [&] { cover->setRotation(0); }},
        {"moved away", [&] { screen->setX(15); }, [&] { screen->setX(0); }},
        {"masked", [&] { screen->setMask(window.get()); }, [&] { screen->setMask(nullptr); }},
        {"blended", effects([](Effects& effects) { effects.blend = Blend::Overlay; }), plain},
        {"half transparent", effects([](Effects& effects) { effects.colours.multiply[3] = 0.5; }), plain},
        {"with a filter", effects([](Effects& effects) { effects.filters = {Filter::glow(0xFFFFFF)}; }), plain},
        {"drawn anew", [&] { cover->graphics().clear(), cover->graphics().fill(0, 0.5).rect(-10, -10, 820, 500); },
         [&] { cover->graphics().clear(), cover->graphics().fill(0).rect(-10, -10, 820, 500); }},
    };
    for (const auto& wanted : cases) {
        wanted.open();
        EXPECT_TRUE(draws()) << wanted.what;
        wanted.close();
        EXPECT_FALSE(draws()) << "no longer " << wanted.what;
    }
    // Hidden changes must not even yield a rectangle, while changes above the cover still do.
    beneath->change();
    EXPECT_TRUE(painter.paint().empty()) << "nobody sees it";
    above->moveBy(1, 0);
    EXPECT_FALSE(painter.paint().empty());
}

TEST(Painter, keepsNoMoreThanThereIsRoomFor) {
    const auto stage = make<Stage>();
    Painter painter(*stage, 1600, 960);
    for (int round = 0; round < 3; ++round) {
        for (int i = 0; i < 12; ++i) {
            const auto layer = make<Container>();
            // At double size a layer takes 1558 by 940 pixels of 4 bytes, about 5.6 MiB. Twelve
            // come to 67 MiB, so the limit of 64 is already put to the test in the first round.
            for (int shape = 0; shape < 80; ++shape) layer->graphics().fill(Colour(shape)).rect(shape, i, 700, 470);
            stage->addChild(layer);
        }
        painter.paint();
        EXPECT_GT(painter.figures().keptBytes, 30u << 20);
        EXPECT_LE(painter.figures().keptBytes, 64u << 20);
    }
    // What was kept for removed nodes must go at once, without another paint.
    stage->removeChildren();
    EXPECT_EQ(painter.figures().keptBytes, 0u);
}

TEST(Painter, keepsABackgroundInAnyWindow) {
    const auto stage = make<Stage>();
    const auto background = make<Container>();
    for (int shape = 0; shape < 200; ++shape) background->graphics().fill(Colour(shape)).rect(shape - 50, 0, 850, 480);
    stage->addChild(background);
    for (const int width : {1280, 3840}) {
        Painter painter(*stage, width, width * 3 / 5);
        painter.paint();
        // Asks for more than one whole window of 4-byte pixels: at 3840 by 2304 that is over 35
        // million bytes, which must still fit in what may be kept.
        EXPECT_GT(painter.figures().keptBytes, size_t(width) * size_t(width) * 3 / 5 * 4) << width;
    }
}

// A band 40000 long would take 1.6 million bytes as a whole. At rest only the part in the window
// may be kept, with some room for the glow: under 800 * 30 * 4 = 96,000 bytes.
TEST(Painter, keepsOfLongThingsWhatIsSeen) {
    const auto stage = make<Stage>();
    Painter painter(*stage, 800, 480);
    const auto band = box({0, 0, 40000, 10});
    band->graphics().fill(0x0000FF).rect(1000, 0, 1000, 10);
    band->changeEffects([](Effects& effects) { effects.filters = {Filter::glow(0xFFFFFF)}; });
    stage->addChild(band);
    // Paints, then reads the top left pixel as 0xAARRGGBB, the way Cairo stores a pixel in a
    // native 32-bit word.
    const auto corner = [&] {
        painter.paint();
        cairo_surface_flush(painter.surface());
        return *reinterpret_cast<uint32_t*>(cairo_image_surface_get_data(painter.surface()));
    };
    EXPECT_EQ(corner(), 0xFFFF0000);
    EXPECT_GT(painter.figures().keptBytes, 0u);
    EXPECT_LT(painter.figures().keptBytes, 800u * 30 * 4);
    // Now 1500 of the band lies at the corner, within the blue from 1000 to 2000. Reusing the
    // piece kept before would leave the corner red.
    band->setX(-1500);
    EXPECT_EQ(corner(), 0xFF0000FF);
    EXPECT_EQ(painter.figures().keptBytes, 0u) << "too long to be kept as a whole, for what moves";
}
