/*
 * Reads small SVG fragments as clips and compares the objects that come out with what the drawing
 * should mean. A fragment goes through drawn(), which puts it within an <svg>, reads it under the
 * name "test" and makes a clip of it; the template test calls readClip() itself, because it also
 * passes a size. The tests then look at bounds, painted pixels, children found by name, text
 * fields, effects or the text of an error. Several run through a table of cases and print the
 * fragment with a failure, so a new case is one more row.
 */
#include "runtime/display/Picture.h"
#include "runtime/text/TextField.h"
#include "tests/runtime/clips/Drawn.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using testing::HasSubstr;

namespace {

// Gives the message of a std::runtime_error as a value that can be compared. Work that throws
// nothing gives a fixed sentence instead, so a mistake that goes unnoticed fails the comparison
// with a readable text. An exception of another kind passes through and fails the test by itself.
std::string fault(const std::function<void()>& work) {
    try {
        work();
    } catch (const std::runtime_error& error) {
        return error.what();
    }
    return "nothing is wrong";
}

// The paths use SVG's shorthands. After "m10,10" further pairs are relative lines, so the corners
// are (10,10), (30,10), (30,5), (10,5) and the box is {10, 5, 20, 5}. In "0 0120 10" the flags 0
// and 1 stand without a gap before the 20. An arc of radius 5 over a distance of 40 grows to
// radius 20, which makes the box 20 high.
TEST(ClipFile, drawsShapesWhereTheyAre) {
    struct {
        const char* shape;
        // In the coordinates of the whole clip, lines included. A line of width 1 in a group with
        // scale(2) adds 0.5 * 2 = 1 on each side, so 5..25 becomes 4..26. An empty box means that
        // nothing is drawn: fill='none' and display='none' do that, while opacity='0' keeps the
        // shape and its box.
        Rect box;
    } cases[] = {
        {"<path d='M10 10h20v10H10z'/>", {10, 10, 20, 10}},
        {"<path d='m10,10 20 0 0-5-20 0Z'/>", {10, 5, 20, 5}},
        {"<path d='M0 0C0 40 20 40 20 0S40-40 40 0'/>", {0, -30, 40, 60}},
        {"<path d='M0 0Q10 20 20 0T40 0'/>", {0, -10, 40, 20}},
        {"<path d='M0 10A10 10 0 0120 10'/>", {0, 0, 20, 10}},
        {"<path d='M0 0A5 5 0 1 0 40 0'/>", {0, 0, 40, 20}},
        {"<circle cx='10' cy='10' r='5'/>", {5, 5, 10, 10}},
        {"<ellipse cx='10' cy='10' rx='5' ry='2'/>", {5, 8, 10, 4}},
        {"<rect x='1' y='2' width='30' height='20' rx='4'/>", {1, 2, 30, 20}},
        {"<polygon points='0,0 10,0 5,9'/>", {0, 0, 10, 9}},
        {"<rect width='10' height='10' stroke='#000' stroke-width='2' stroke-linejoin='round'/>", {-1, -1, 12, 12}},
        {"<g transform='translate(5 5) scale(2)'><rect width='10' height='10' stroke='#000' stroke-linejoin='round'/></g>", {4, 4, 22, 22}},
        {"<g transform='rotate(90 10 0)'><rect width='10' height='4'/></g>", {6, -10, 4, 10}},
        {"<defs><g id='bolt' transform='translate(1 0)'><rect width='4' height='4'/></g></defs><use href='#bolt' x='9'/>", {10, 0, 4, 4}},
        {"<rect width='10' height='10' opacity='0'/>", {0, 0, 10, 10}},
        {"<rect width='10' height='10' fill='none'/>", {}},
        {"<rect width='10' height='10' display='none'/>", {}},
    };
    for (const auto& one : cases) {
        // Curves must be measured by where they really pass, not by their control points: the
        // first curve of the third case has control points at y = 40 but reaches 3/4 of that, 30.
        const Rect box = drawn(one.shape)->ownBounds();
        EXPECT_THAT((std::vector{box.x, box.y, box.width, box.height}),
                    testing::Pointwise(testing::DoubleNear(1e-4), {one.box.x, one.box.y, one.box.width, one.box.height}))
            << one.shape;
    }
}

TEST(ClipFile, letsTouchesThroughAPlaceholder) {
    const auto clip = drawn("<rect id='btnBack' width='10' height='9' fill='#000' fill-opacity='0'/>"
                            "<rect id='mcSizer_btnFight' width='20' height='9' fill='none'/>");
    // The point lies in both rectangles. The upper one has no fill and lets the touch through, the
    // lower one is filled, though with opacity 0, and so takes it.
    EXPECT_EQ(clip->inputAt({5, 5}), clip->find("btnBack"));
    // Beyond the 10 of btnBack there is just the rectangle without a fill.
    EXPECT_EQ(clip->inputAt({15, 5}), nullptr);
    // What isn't painted and takes no touch still has its size, so a program can use it to measure
    // a place.
    EXPECT_EQ(clip->find("mcSizer_btnFight")->width(), 20);
}

// Each rectangle has another source for its colour: the group around it, a class that wins over
// the fill attribute, two classes at once, a style, a gradient, and black where nothing is said.
TEST(ClipFile, paintsWithWhatIsTakenOver) {
    const auto clip =
        drawn("<style>.hot { fill: #F00 } .cold { fill: #00F }</style>"
              "<linearGradient id='sky'><stop offset='50%' stop-color='#000'/><stop offset='.5' stop-color='#FFF'/></linearGradient>"
              "<g fill='#0F0'><rect width='10' height='9'/><rect x='10' width='10' height='9' class='hot' fill='#123'/></g>"
              "<rect x='20' width='10' height='9' class='hot cold'/><rect x='30' width='10' height='9' style='fill:#ABC'/>"
              "<rect x='40' width='10' height='9' fill='url(#sky)'/><rect x='50' width='10' height='9' fill-opacity='.5'/>");
    const auto picture = make<Picture>(60, 9);
    picture->draw(*clip);
    std::vector<uint32_t> colours;
    // One point within each rectangle, but two in the fifth, which spans 40 to 50. Both stops of
    // its gradient lie at the half, written as 50% and as .5, so the colour must change sharply at
    // 45: black at 42, white at 48.
    for (const int x : {5, 15, 25, 35, 42, 48, 55}) colours.push_back(picture->pixel(x, 5));
    EXPECT_THAT(colours, testing::ElementsAre(0xFF00FF00, 0xFFFF0000, 0xFF0000FF, 0xFFAABBCC, 0xFF000000, 0xFFFFFFFF, 0x80000000));
}

TEST(ClipFile, bindsChildrenByName) {
    const auto clip = drawn("<path d='M0 0h5v5z'/><path d='M9 9h5v5z'/><g id='mcArm' transform='translate(20 30) rotate(180) scale(2)'>"
                            "<g><circle id='mcLamp' cx='7' cy='8' r='2'/></g></g>"
                            "<rect id='mcSizer_btnOk' x='10' y='20' width='180' height='46' fill='none'/><text "
                            "id='txtTitle'>Title</text><g id='mcFace' transform='scale(-1 1)'/>");
    // The four elements with an id already make up this number, so the two paths at the start add
    // no child.
    EXPECT_EQ(clip->childCount(), 4) << "shapes that lie together are one drawing";
    Clip& arm = clip->child("mcArm");
    EXPECT_EQ(arm.position(), (Point{20, 30}));
    // A half turn with scale 2 has the same matrix as no turn with scale -2 in both directions.
    // The turn is what must come out, while a mirrored child such as mcFace keeps its negative
    // scaleX.
    EXPECT_EQ(arm.rotation(), 180);
    EXPECT_EQ(arm.scaleX(), 2);
    EXPECT_EQ(clip->find("mcFace")->scaleX(), -1);
    // A named circle has its centre as its position, so cx and cy become (7, 8) here and turning
    // it later would turn it on the spot.
    EXPECT_EQ(arm.find("mcLamp")->position(), (Point{7, 8})) << "groups without a name don't count";

    const Clip& sizer = clip->child("mcSizer_btnOk");
    EXPECT_EQ(sizer.bounds(clip.get()), (Rect{10, 20, 180, 46}));
    EXPECT_TRUE(sizer.isHitBy({15, 25}, true));

    const auto elsewhere = make<Container>();
    elsewhere->addChild(&arm);
    // A child keeps its name in the clip that it was read with, even when another container has
    // become its parent.
    EXPECT_EQ(clip->find("mcArm"), &arm) << "wherever it has been moved";

    const Clip* none = clip->optionalChild("mcNone");
    EXPECT_EQ(none, nullptr);
    // child() is told no type, so the one it checks comes from the reference that takes the
    // result. That is why these calls declare a variable they don't use.
    EXPECT_EQ(fault([&] { [[maybe_unused]] Clip& child = clip->child("mcNone"); }), "the clip \"test\" has no child \"mcNone\"");
    EXPECT_EQ(fault([&] { [[maybe_unused]] TextField& child = clip->child("mcArm"); }),
              "the child \"mcArm\" of the clip \"test\" is a Clip, no TextField");
}

TEST(ClipFile, standsTextsOnTheirBaseline) {
    const auto clip = drawn(
        "<g font-family='Bebas Neue' font-weight='bold' font-size='20' fill='#FFF3D9'>"
        "<text id='left' x='100' y='50'>Go</text><text id='middle' x='100' y='50' text-anchor='middle' data-width='80'>Go</text>"
        "<text id='right' x='100' y='50' text-anchor='end' data-width='80' data-rows='3'><tspan>One</tspan><tspan>Two</tspan></text></g>");
    // Gives the left and upper edge of the first character in the clip's coordinates, then the
    // width of the field. The field's own x and y aren't enough, since the text begins a little
    // inside the field.
    const auto place = [&](const char* name) {
        TextField& field = clip->child(name);
        const Rect first = field.characterBounds(0);
        return std::vector{field.x() + first.x, field.y() + first.y, field.width()};
    };
    TextField& left = clip->child("left");
    const double top = place("left")[1];
    EXPECT_NEAR(place("left")[0], 100, 1e-6);
    // The baseline is at 50, so capitals begin at 36. The box of a character reaches higher than
    // the letter, hence less than 36 and not equal to it.
    EXPECT_LT(top, 50 - 14) << "capitals are 14 high";
    EXPECT_NEAR(left.width(), left.textWidth() + 4, 1e-6) << "a box without a width follows its text";
    // The text is centred on x = 100, so it starts half its width before that, however wide the
    // box of 80 is.
    EXPECT_NEAR(place("middle")[0], 100 - left.textWidth() / 2, 0.1);
    EXPECT_EQ(place("middle")[1], top);
    EXPECT_EQ(place("right")[2], 80);
    EXPECT_EQ(left.format().colour, 0xFFF3D9u);
    EXPECT_EQ(left.format().size, 20);

    const TextField& rows = clip->child("right");
    EXPECT_EQ(rows.text(), "One\nTwo");
    // Two lines are written, but data-rows='3' keeps room for three, so at a size of 20 the field
    // is higher than 60.
    EXPECT_GT(rows.height(), 3 * 20);
}

TEST(ClipFile, givesEffectsAndMasks) {
    const auto clip = drawn("<clipPath id='window'><rect width='10' height='10'/></clipPath>"
                            "<g id='mcView' clip-path='url(#window)'><rect width='20' height='10'/></g>"
                            "<g clip-path='url(#window)'><rect x='5' y='5' width='20' height='10'/></g>"
                            "<g id='mcShade' style='mix-blend-mode:overlay; filter:drop-shadow(0 3px 0 #1A1317)' opacity='.4'/>"
                            "<g id='mcRim' style='filter:drop-shadow(0 0 1.5px #1A1317)'/>");
    const auto picture = make<Picture>(20, 10);
    picture->draw(*clip);
    EXPECT_EQ(picture->pixel(2, 2), 0xFF000000) << "by the child with a mask";
    EXPECT_EQ(picture->pixel(7, 7), 0xFF000000);
    // Both rectangles cover this point, one from 0 to 20 and the other from 5 to 25, but the
    // window ends at 10. An empty pixel therefore shows that the named and the nameless group are
    // both cut.
    EXPECT_EQ(picture->pixel(15, 7), 0u);
    const Node& shade = *clip->find("mcShade");
    EXPECT_EQ(shade.effects().blend, Blend::Overlay);
    // An offset of 0 to the side and 3 downwards becomes a distance of 3 at an angle of 90
    // degrees.
    EXPECT_EQ(shade.effects().filters, std::vector{Filter::shadow(3, 90, 0x1A1317, 1, 0)});
    EXPECT_EQ(shade.alpha(), 0.4);
    // Without an offset there is no direction, so a glow is made of it, and the 1.5px of blur
    // become 3 each way.
    EXPECT_EQ(clip->find("mcRim")->effects().filters, std::vector{Filter::glow(0x1A1317, 1, 3, 3, 12)}) << "a shadow that falls nowhere";
}

TEST(ClipFile, drawsTemplatesInAnySize) {
    // The margins are 10 on the left, at the top and at the bottom, and 20 on the right; what lies
    // between them is stretched. At a width of 300 the middle grows from 70 to 300 - 10 - 20 =
    // 270, while the bolt keeps its 5 to the right edge and moves from 95 to 295.
    constexpr const char* panel =
        "<svg viewBox='0 0 100 50' data-stretch='10 10 20 10'><path d='M0 0H100V50H0Z'/><circle id='mcBolt' cx='95' cy='45' r='2'/>"
        "<g id='mcInside' transform='translate(10 10)'><rect width='70' height='30'/></g>"
        "<text id='txtTitle' x='45' y='30' text-anchor='middle' data-width='70'/></svg>";
    // In the last case the margins need 30 but the width is 15. Everything is then scaled across
    // by 15 / 100, so the bolt goes to 95 * 0.15 = 14.25 and the inside becomes 70 * 0.15 = 10.5
    // wide.
    struct {
        Size size;
        Point bolt;
        Rect inside;
        double title;
    } cases[] = {
        {{100, 50}, {95, 45}, {10, 10, 70, 30}, 70},
        {{300, 50}, {295, 45}, {10, 10, 270, 30}, 270},
        {{100, 200}, {95, 195}, {10, 10, 70, 180}, 70},
        {{15, 50}, {14.25, 45}, {1.5, 10, 10.5, 30}, 10.5}, // no room for the margins
    };
    for (const auto& one : cases) {
        const auto clip = makeClip(readClip("panel", panel, one.size));
        const Ref<Node> bolt(clip->find("mcBolt"));
        EXPECT_NEAR(bolt->x(), one.bolt.x, 1e-9);
        EXPECT_NEAR(bolt->y(), one.bolt.y, 1e-9);
        // The bolt lies in a corner and is moved without being stretched, so it stays twice its
        // radius wide even in the narrowest clip.
        EXPECT_NEAR(bolt->width(), 4, 1e-9);
        // At a width of 15 the bolt reaches from 12.25 to 16.25, past the panel's edge, and would
        // count in the width that is measured next.
        clip->removeChild(bolt.get());
        EXPECT_NEAR(clip->width(), one.size.width, 1e-9);
        const Rect inside = clip->find("mcInside")->bounds(clip.get());
        EXPECT_NEAR(inside.right(), one.inside.right(), 1e-9);
        EXPECT_NEAR(inside.height, one.inside.height, 1e-9);
        EXPECT_NEAR(clip->find("txtTitle")->width(), one.title, 1e-9);
    }
}

TEST(ClipFile, saysWhatIsWrongInWhichLine) {
    struct {
        const char* content;
        // A part of the message is enough. The first two cases also name the line, the others just
        // the problem.
        const char* problem;
    } cases[] = {
        {"<g>", "test.svg:4"},
        {"<path d='L0 0'/>", "test.svg:3: the path doesn't begin with M in \"L0 0\""},
        {"<path d='M0 x'/>", "a number is missing in \"M0 x\""},
        {"<path d='M0 0Z5'/>", "an unknown command in \"M0 0Z5\""},
        {"<rect fill='red'/>", "no colour in \"red\""},
        {"<rect width='1e999'/>", "no number"},
        {"<g transform='skewX(3)'/>", "an unknown transform"},
        {"<g id='mc' transform='matrix(1 0 1 1 0 0)'/>", "can't be slanted"},
        {"<g data-on='2'/>", "there is no frame \"2\""},
        {"<g id='mc' data-keys='1 x'/>", "no way to move named \"x\""},
        {"<g id='mc' data-keys='1 colour=3'/>", "key frames can't change \"colour\""},
        {"<g data-frames='9'/>", "\"data-frames\" means nothing here"},
        {"<g id='mc' data-frames='99999'/>", "so many frames are impossible"},
        {"<g id='mc' data-key='1'/>", "\"data-key\" means nothing here"},
        {"<g opacity='.5'><g id='mc'/></g>", "needs an id"},
        {"<g id='mc'/><g><rect id='mc'/></g>", "there are two children named \"mc\""},
        {"<g class='none'/>", "there is no class \"none\""},
        {"<use href='#none'/>", "\"#none\" isn't in this file"},
        {"<g id='a'><use href='#a'/></g>", "there is too much"},
        {"<image href='none.svg'/>", "there is no clip named \"none\""},
        {"<video/>", "clips know no <video>"},
    };
    for (const auto& one : cases)
        EXPECT_THAT(fault([&] { drawn(std::string("\n") + one.content); }), HasSubstr(one.problem)) << one.content;
}

} // namespace
