/*
 * Checks pictures made from display objects: text fields swapped for bitmaps, clips drawn into
 * pictures or PNG bytes, and items drawn with a glow. Results are read back as bounds and single
 * pixels, often at the far corner, where a wrong size or offset would show.
 */
#include "client/items/KrItemShadowImage.h"
#include "client/utils/ImageUtils.h"
#include "client/utils/McUtils.h"
#include "runtime/display/Clip.h"
#include "runtime/display/Graphics.h"
#include "runtime/display/PictureNode.h"
#include "runtime/text/TextField.h"

#include <gtest/gtest.h>

namespace {
Ref<Clip> box(double x, double y, double width, double height) {
    const auto clip = make<Clip>();
    clip->graphics().fill(0xFF0000).rect(x, y, width, height);
    return clip;
}
}

TEST(ImageUtils, aTextIsReplacedByItsPicture) {
    const auto holder = make<Clip>();
    const auto field = make<TextField>();
    field->setName("txtTitle");
    field->setSize(60, 20);
    field->setPosition(30, 40);
    holder->addChild(field);

    for (const Colour colour : {0x00FF00, 0x0000FF}) { // the second picture replaces the first
        field->setBackground(colour);
        ImageUtils::swapTextFieldWithBitMap(*field, *holder);
        // The field leaves the holder but keeps its position, which the second round needs to
        // place its picture.
        EXPECT_FALSE(field->parent());
        EXPECT_EQ(field->position(), Point(30, 40));
        ASSERT_EQ(holder->childCount(), 1);
        const auto* shown = dynamic_cast<PictureNode*>(holder->childAt(0));
        EXPECT_EQ(shown->bounds(holder.get()), Rect(30, 40, 60, 20));
        EXPECT_EQ(shown->picture()->pixel(59, 19), 0xFF000000 | colour);
    }
}

TEST(ImageUtils, aTextIsDrawnNoLargerThanALargeWindowShowsIt) {
    struct Case {
        double window, holder, sharpness;
    };
    // In window 2, a sharpness of 1.5 gives 2 * 1.5 = 3 pixels per unit. It doesn't fall below the
    // holder's own scale, so window 4.5 still gets 1.
    for (const Case& at : {Case{1, 1, 2}, Case{2, 1, 1.5}, Case{3, 1, 1}, Case{4.5, 1, 1}, Case{3, 1.5, 1.5}, Case{1, 3, 3}}) {
        Picture::setDensity(at.window);
        const auto holder = make<Clip>();
        holder->setScale(at.holder);
        EXPECT_DOUBLE_EQ(ImageUtils::sharpnessIn(*holder), at.sharpness) << at.window << " " << at.holder;
    }
    // The density is shared by all pictures, so later tests need it back at 1.
    Picture::setDensity(1);
}

TEST(ImageUtils, aClipFillsItsPicture) {
    // The content lies left of and above the origin, so the picture has to begin at its bounds and
    // not at 0, 0.
    const auto clip = box(-50, -50, 20, 10);
    EXPECT_EQ(ImageUtils::getClipAsBitmap(*clip)->width(), 20);
    // A given picture is filled to both corners, which stretches 20 x 10 to 40 x 40.
    const auto picture = ImageUtils::getClipAsBitmap(*clip, make<Picture>(40, 40));
    EXPECT_EQ(picture->pixel(0, 0) & picture->pixel(39, 39), 0xFFFF0000);
    EXPECT_EQ(Picture(ImageUtils::getClipAsPNGBytes(*clip)).pixel(19, 9), 0xFFFF0000);
}

TEST(McUtils, theLongerSideGetsTheSize) {
    const std::pair<Point, Point> cases[]{{{200, 100}, {50, 25}}, {{100, 200}, {25, 50}}, {{80, 80}, {50, 50}}};
    for (const auto& [size, expected] : cases) {
        const auto clip = box(0, 0, size.x, size.y);
        McUtils::resize(*clip, 50);
        EXPECT_EQ(Point(clip->width(), clip->height()), expected);
    }
}

TEST(KrItemShadowImage, glowsAroundTheItemOrItsSilhouette) {
    const auto item = box(0, 0, 20, 10);
    const auto shadow = KrItemShadowImage::createItemShadowImage(item, 0x000000, 0x00FF00, true);
    EXPECT_EQ(item->position(), Point(-10, -5));
    Picture picture(40, 40);
    const auto sheet = make<Container>();
    shadow->setPosition(20, 20);
    sheet->addChild(shadow);
    picture.draw(*sheet);
    // Centred on 20, 20, the item covers y from 15 to 25, so row 14 is just above it and holds
    // only glow. Alpha is the highest byte, so comparing the whole number compares the opacity.
    EXPECT_EQ(picture.pixel(20, 20), 0xFF000000);
    EXPECT_GT(picture.pixel(20, 14), 0xC0000000) << "the glow";
    EXPECT_EQ(picture.pixel(20, 14) & 0xFFFFFF, 0x00FF00u);
}
