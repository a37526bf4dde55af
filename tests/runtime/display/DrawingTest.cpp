/*
 * Checks that the bounds, the hit test and the pixels of a drawing agree on where its ink lies.
 * Shapes made of a path, a fill and a line are collected in a Drawing, also nested as groups with
 * a matrix, an alpha and a clip, and are rendered through a DrawingNode into a Picture. The last
 * test records shapes through a container's graphics() instead, where fill and line stay set from
 * one shape to the next.
 */
#include "runtime/display/Drawing.h"

#include "runtime/display/DrawingNode.h"
#include "runtime/display/Picture.h"
#include "tests/runtime/display/Shapes.h"

namespace {
Path zigzag(std::initializer_list<Point> corners) { return Path().lines({corners.begin(), corners.size()}); }

Drawing drawing(Drawing::Shape shape) {
    Drawing made;
    made.add(std::move(shape));
    return made;
}

// Bounds and hits must count this paint although nothing of it can be seen.
constexpr float INVISIBLE = 0;
const Paint FILL{0xFF0000, INVISIBLE};
} // namespace

TEST(Drawing, countsAllItsInkInItsBounds) {
    const Path square = Path().rect({0, 0, 10, 10});
    // The two lines differ only in their corners: the sharp ones run out to a point, which makes
    // the bounds larger.
    const Line round{FILL, 2};
    const Line sharp{FILL, 2, false, false};
    // Turns by 45 degrees about the origin, so the square stands on its corner at 0, 0 and reaches
    // 7.07 to either side and 14.14 down.
    const Matrix quarterTurn = Matrix::of(0, 0, 1, 1, 45);
    const double diagonal = 10 * std::sqrt(2);
    // A line of width 2 reaches 1 beyond its path, and at a sharp right angle √2. The arrow's half
    // angle has the sine 1/√5, so its tip ends at 8 + √5, and the width from -1 is 9 + √5. The
    // needle's tip would run on for about 80, so it is cut and ends at 8 + 1. The curve's handles
    // lie at y = 4, but its middle only gets to 3/8 · 4 + 3/8 · 4 = 3.
    const struct {
        const char* what;
        Drawing::Shape shape;
        Matrix matrix;
        Rect bounds;
    } cases[] = {
        {"neither filled nor outlined", {square}, {}, {}},
        {"a fill", {square, FILL}, {}, {0, 0, 10, 10}},
        {"a line lies half outside", {square, {}, round}, {}, {-1, -1, 12, 12}},
        {"a turned square", {square, FILL}, quarterTurn, {-diagonal / 2, 0, diagonal, diagonal}},
        {"its sharp corners",
         {square, {}, sharp},
         quarterTurn,
         {-diagonal / 2 - std::sqrt(2), -std::sqrt(2), diagonal + std::sqrt(8), diagonal + std::sqrt(8)}},
        {"the tip of an arrow", {zigzag({{0, 0}, {8, 4}, {0, 8}}), {}, sharp}, {}, {-1, -1, 9 + std::sqrt(5), 10}},
        {"needles are cut", {zigzag({{0, 0}, {8, 0.1}, {0, 0.2}}), {}, sharp}, {}, {-1, -1, 10, 2.2}},
        {"a curve, but not its handles", {Path().moveTo({0, 0}).curveTo({0, 4}, {8, 4}, {8, 0}), FILL}, {}, {0, 0, 8, 3}},
        {"a flat line", {zigzag({{2, 5}, {9, 5}}), {}, Line{FILL, 0}}, {}, {2, 5, 7, 0}},
    };
    for (const auto& wanted : cases) {
        const Rect bounds = drawing(wanted.shape).bounds(wanted.matrix, true);
        EXPECT_NEAR(bounds.x, wanted.bounds.x, 1e-6) << wanted.what;
        EXPECT_NEAR(bounds.y, wanted.bounds.y, 1e-6) << wanted.what;
        EXPECT_NEAR(bounds.width, wanted.bounds.width, 1e-6) << wanted.what;
        EXPECT_NEAR(bounds.height, wanted.bounds.height, 1e-6) << wanted.what;
    }
}

TEST(Drawing, isHitWhereItHasInk) {
    const Path ring = Path().rect({0, 0, 10, 10}).rect({3, 3, 4, 4});
    // Both rectangles run the same way round, so the inner one is a hole only when the shape's
    // last flag is set.
    EXPECT_TRUE(drawing({ring, FILL}).isHitBy({5, 5}));
    EXPECT_FALSE(drawing({ring, FILL, {}, true}).isHitBy({5, 5}));
    EXPECT_TRUE(drawing({ring, FILL, {}, true}).isHitBy({1, 1}));
    // Lines of width 2 cover -1 to 1 at the outer edge and 2 to 4 at the inner one, and 1.5 lies
    // between them.
    EXPECT_FALSE(drawing({ring, {}, Line{FILL, 2}}).isHitBy({1.5, 1.5}));
    EXPECT_TRUE(drawing({ring, {}, Line{FILL, 2}}).isHitBy({-0.5, 5}));

    Drawing clipped;
    // The clip is measured in the group's own coordinates: 0 to 5, doubled and moved by 100, is
    // 100 to 110. So 109 falls on 4.5, within it, and 111 on 5.5, which the fill covers but the
    // clip doesn't.
    clipped.add(Drawing::Group{drawing({ring, FILL}), {2, 0, 0, 2, 100, 0}, 1, Path().rect({0, 0, 5, 5})});
    EXPECT_TRUE(clipped.isHitBy({109, 9}));
    EXPECT_FALSE(clipped.isHitBy({111, 9}));
    EXPECT_EQ(clipped.bounds({}, true), (Rect{100, 0, 10, 10}));
}

TEST(Drawing, isDrawnBesideWhatHasNoArea) {
    const Texture::Stop stops[] = {{0, 0x00FF00}, {1, 0x00FF00}};
    // Presses all heights to 0 and so has no inverse, which a gradient or a group would need to
    // find its way back.
    const Matrix flat{1, 0, 0, 0, 0, 0};
    const auto gradient = make<Texture>(Point{0, 0}, Point{1, 0}, stops, flat);
    const Path square = Path().rect({0, 0, 10, 10});
    // Neither the line with the flat gradient nor the flat group may keep the red square after
    // them from being drawn.
    Drawing drawn = drawing({zigzag({{0, 5}, {9, 5}}), {}, Line{{0, 1, gradient}, 1}});
    drawn.add(Drawing::Group{drawing({square, Paint{0x00FF00}}), flat});
    drawn.add(Drawing::Shape{square, Paint{0xFF0000}});
    Picture picture(10, 10);
    picture.draw(*make<DrawingNode>(std::make_shared<Drawing>(std::move(drawn))));
    EXPECT_EQ(picture.pixel(5, 5), 0xFFFF0000);
}

TEST(Drawing, fadesAGroupWithAllItsInk) {
    const Path square = Path().rect({0, 0, 10, 10});
    const Matrix placed = Matrix::of(20, 5, 1.5, 1.5, 30);
    const auto draw = [&](double groupAlpha, float lineAlpha) {
        const auto drawn = std::make_shared<Drawing>();
        // The line is 6 wide and reaches 3 beyond the path, and more at its corners. A group faded
        // on an area measured without the line would lose that edge.
        drawn->add(Drawing::Group{drawing({square, {}, Line{{0, lineAlpha}, 6, false, false}}), placed, groupAlpha});
        const auto picture = make<Picture>(40, 40);
        picture->draw(*make<DrawingNode>(drawn));
        return picture;
    };
    const auto faded = draw(0.5, 1), wanted = draw(1, 0.5);
    // Compares only the opacity, with 2 of 255 left for rounding. ASSERT stops at the first pixel
    // that differs instead of reporting up to 1600.
    for (int y = 0; y < 40; ++y)
        for (int x = 0; x < 40; ++x) ASSERT_NEAR(faded->pixel(x, y) >> 24, wanted->pixel(x, y) >> 24, 2) << x << ' ' << y;
}

TEST(Graphics, drawsWithTheFillAndLineOfTheMoment) {
    const auto tile = make<Picture>(2, 1);
    tile->draw(*box({0, 0, 1, 1}));
    const auto clip = make<Container>();
    const Point corners[] = {{10, 0}, {20, 0}, {20, 10}, {10, 10}};
    clip->graphics().fill(0x00FF00).moveTo(0, 0).lineTo(8, 0).lineTo(8, 8).lineTo(0, 8);
    // Adds a line but keeps the green fill, so the polygon has both: its left edge at 10 colours
    // pixel 9 blue, and its inside is green.
    clip->graphics().line(2, 0x0000FF).polygon(corners);
    // The tile is a red pixel beside an empty one, repeated, and the matrix moves it right by 1.
    // So x = 30 shows the tile's column 29, an empty one, while 31 and 33 show red.
    clip->graphics().noLine().fill(tile, {1, 0, 0, 1, 1, 0}).rect(30, 0, 10, 10);

    Picture picture(40, 10);
    picture.draw(*clip);
    const struct {
        int x, y;
        uint32_t pixel;
    } cases[] = {{4, 4, 0xFF00FF00}, {9, 4, 0xFF0000FF}, {15, 5, 0xFF00FF00}, {30, 5, 0}, {31, 5, 0xFFFF0000}, {33, 9, 0xFFFF0000}};
    for (const auto& wanted : cases) EXPECT_EQ(picture.pixel(wanted.x, wanted.y), wanted.pixel) << wanted.x;

    clip->graphics().clear();
    clip->graphics().rect(0, 0, 5, 5);
    EXPECT_EQ(clip->width(), 0) << "clearing forgets the fill";
}
