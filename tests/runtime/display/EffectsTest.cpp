/*
 * Draws small scenes into a picture of 40 × 40 and compares single pixels, to check colour
 * changes, blending, fading, masks and filters. Nearly every scene is built from the same square,
 * which covers the pixels 10 to 29 both ways, so a test point tells by its numbers whether it lies
 * inside, at the edge or outside. Pixels are read as alpha, red, green and blue, with colours not
 * multiplied by the alpha.
 */
#include "runtime/display/Picture.h"
#include "tests/runtime/display/Shapes.h"

#include <iomanip>

namespace {
struct Pixel {
    int x, y;
    uint32_t wanted;
};

/// Draws a holder with the node on a picture of 40 × 40.
void expectPixels(const char* what, const Ref<Container>& node, std::initializer_list<Pixel> pixels) {
    Picture picture(40, 40);
    picture.draw(*holder({node}));
    for (const Pixel& pixel : pixels) {
        const uint32_t found = picture.pixel(pixel.x, pixel.y);
        bool isSame = true;
        // Compares the four channels one by one and allows each a difference of 1 for rounding.
        // They are made signed first, as a negative difference of unsigned numbers would wrap
        // round to a huge one.
        for (int shift = 0; shift < 32; shift += 8) isSame &= std::abs(int(found >> shift & 255) - int(pixel.wanted >> shift & 255)) <= 1;
        EXPECT_TRUE(isSame) << what << " at " << pixel.x << ", " << pixel.y << ": " << std::hex << found << ", not " << pixel.wanted;
    }
}

Ref<Container> square(Colour colour, double alpha = 1) {
    const auto made = make<Container>();
    made->graphics().fill(colour, alpha).rect(10, 10, 20, 20);
    return made;
}
} // namespace

TEST(Effects, changeColours) {
    // The part of a tint mixes: red 0x80 is 128 · 0.6 = 77, or 0x4D. Out of range, 128 + 200 stops
    // at 255 and 64 - 100 at 0. Alpha is changed like a colour: 255 · 0.5 - 28 is about 100, or
    // 0x64. An offset of 100 stays 0x64 at half opacity, so it applies to the colour before that
    // is multiplied by its alpha.
    const struct {
        const char* what;
        Colour colour;
        double alpha;
        ColourChange change;
        uint32_t wanted;
    } cases[] = {
        {"nothing", 0x336699, 1, {}, 0xFF336699},
        {"a silhouette keeps its transparency", 0x336699, 0.5, ColourChange::tint(0xCC0011), 0x80CC0011},
        {"a part of a tint", 0x80FF00, 1, ColourChange::tint(0x00FF00, 0.4), 0xFF4DFF00},
        {"colours stay within their range", 0xFF8040, 1, {{2, 1, 1, 1}, {0, 200, -100, 0}}, 0xFFFFFF00},
        {"offsets count as much where it is half transparent", 0x000000, 0.5, {{1, 1, 1, 1}, {100, 0, 0, 0}}, 0x80640000},
        {"alpha", 0x336699, 1, {{1, 1, 1, 0.5}, {0, 0, 0, -28}}, 0x64336699},
    };
    for (const auto& wanted : cases) {
        const auto node = square(wanted.colour, wanted.alpha);
        node->changeEffects([&](Effects& effects) { effects.colours = wanted.change; });
        // The point at 5, 5 lies outside the square: a change may not give colour to what is
        // empty.
        expectPixels(wanted.what, node, {{20, 20, wanted.wanted}, {5, 5, 0}});
    }
}

TEST(Effects, overlayBlendsWithWhatLiesBeneathInTheSameContainer) {
    // The square itself is black. The tint has to come before the blending, or black would be
    // blended and the result would be black.
    const auto layer = square(0);
    layer->changeEffects([](Effects& effects) {
        effects.colours = ColourChange::tint(0x647869);
        effects.blend = Blend::Overlay;
    });
    const auto clip = holder({square(0x404040), layer});
    // Over a dark ground overlay gives 2 · ground · layer / 255. With the ground at 64, red is 2 ·
    // 64 · 100 / 255 = 50, or 0x32; green and blue come from 120 and 105 in the same way.
    expectPixels("paint on a plate", clip, {{20, 20, 0xFF323C35}});
}

TEST(Effects, fadeANodeAsAWhole) {
    // Both squares lie on the same place. If each were faded by itself, red would show through the
    // green; the holder has to be put together first and faded then.
    const auto clip = holder({square(0xFF0000), square(0x00FF00)});
    clip->setAlpha(0.5);
    expectPixels("nothing shines through", clip, {{20, 20, 0x8000FF00}});
}

TEST(Effects, masksCutByShapeOrByOpacity) {
    const auto mask = [](double alpha, bool isRound) {
        const auto made = make<Container>();
        made->graphics().fill(0, alpha);
        // Both shapes reach from 15 to 25 about the middle, so the same two points serve for
        // either: 20 lies in the mask, 12 only in the square.
        isRound ? made->graphics().circle(20, 20, 5) : made->graphics().rect(15, 15, 10, 10);
        made->setAlpha(0.1); // its own look doesn't count
        return made;
    };
    const struct {
        const char* what;
        MaskKind kind;
        double alpha;
        uint32_t inside;
    } cases[] = {{"a transparent shape masks fully", MaskKind::Shape, 0, 0xFF0000FF},
                 {"half opaque", MaskKind::Alpha, 0.5, 0x800000FF},
                 {"transparent", MaskKind::Alpha, 0, 0}};
    for (const auto& wanted : cases)
        for (const bool isRound : {false, true}) {
            const auto node = square(0x0000FF);
            const auto shape = mask(wanted.alpha, isRound);
            const auto both = holder({node, shape});
            node->setMask(shape.get(), wanted.kind);
            expectPixels(wanted.what, both, {{20, 20, wanted.inside}, {12, 20, 0}});
            // The same nodes are used on, so this also finds a mask that leaves traces: the pixel
            // at 12, cut off a moment ago, must be back.
            node->setMask(nullptr);
            shape->setVisible(false);
            expectPixels("taken away", both, {{12, 20, 0xFF0000FF}});
        }
}

TEST(Effects, filtersGlowAndThrowShadows) {
    // So strong that the soft edge is solid right beside the square: 9, the first pixel outside,
    // is fully red, and 5 is already beyond its reach.
    const Filter glow = Filter::glow(0xFF0000, 1, 4, 4, 10, 1);
    // Takes a copy, so the glow that the cases share stays as it is. Inner puts the light within
    // the edge, and knockout leaves out the square itself.
    const auto with = [](Filter filter, bool isInner, bool isKnockout) {
        filter.isInner = isInner;
        filter.isKnockout = isKnockout;
        return filter;
    };
    constexpr uint32_t BLUE = 0xFF0000FF;
    constexpr uint32_t RED = 0xFFFF0000;
    // Has to remain a plain struct without a constructor: only then do the lists of pixels given
    // in braces live as long as the cases. The shadow is moved by 5 at 90 degrees, straight down,
    // and so covers the rows 15 to 34; 0xCC is 0.8 · 255.
    const struct {
        const char* what;
        Filter filter;
        std::initializer_list<Pixel> pixels;
    } cases[] = {
        {"around", glow, {{9, 20, RED}, {10, 20, BLUE}, {20, 20, BLUE}, {5, 20, 0}}},
        {"around nothing", with(glow, false, true), {{9, 20, RED}, {10, 20, 0}, {20, 20, 0}}},
        {"inside", with(glow, true, false), {{9, 20, 0}, {10, 20, RED}, {20, 20, BLUE}}},
        {"nothing but the inside", with(glow, true, true), {{9, 20, 0}, {10, 20, RED}, {20, 20, 0}}},
        {"half as strong", Filter::glow(0xFF0000, 0.5, 4, 4, 10, 1), {{9, 20, 0x80FF0000}}},
        {"a sharp shadow to the lower right", Filter::shadow(5, 90, 0, 0.8, 0), {{20, 33, 0xCC000000}, {20, 8, 0}, {33, 20, 0}}},
    };
    for (const auto& wanted : cases) {
        const auto node = square(0x0000FF);
        node->changeEffects([&](Effects& effects) { effects.filters = {wanted.filter}; });
        expectPixels(wanted.what, node, wanted.pixels);
    }
}
