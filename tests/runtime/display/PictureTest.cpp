/*
 * Checks that a picture is a fixed copy of what was drawn into it, measured in its own units
 * whatever the window's density. Nodes are drawn in, and single pixels are then read back as
 * 0xAARRGGBB, also after a detour through another picture or a PNG file. Damaged files and freed
 * pictures are tried as well.
 */
#include "runtime/display/PictureNode.h"
#include "tests/runtime/display/Shapes.h"

// The clip's own position, alpha and tint do not count, but those of its children do. The box from
// -2 to 2 leaves red at (0, 0), and the child at half alpha gives 0x80FF0000 at (3, 3). Between
// them, and outside the picture, pixels read 0.
TEST(Picture, showsWhatLiesRightOfAndBelowTheOriginAsItWasThen) {
    const auto clip = box({-2, -2, 4, 4});
    const auto child = box({0, 0, 2, 2});
    child->setPosition(2, 2);
    child->setAlpha(0.5);
    clip->addChild(child);
    clip->setPosition(50, 50);
    clip->setAlpha(0.1);
    clip->changeEffects([](Effects& effects) { effects.colours = ColourChange::tint(0); });

    Picture picture(4, 4);
    picture.draw(*clip);
    child->graphics().clear();

    EXPECT_EQ(picture.pixel(0, 0), 0xFFFF0000);
    EXPECT_EQ(picture.pixel(2, 0), 0u);
    EXPECT_EQ(picture.pixel(3, 3), 0x80FF0000);
    EXPECT_EQ(picture.pixel(4, 0), 0u);

    // A negative height counts as 0, and drawing into such a picture must do no harm.
    Picture empty(0, -3);
    empty.draw(*clip);
    EXPECT_EQ(empty.height(), 0);
}

TEST(Picture, isTheSameInEveryWindow) {
    const auto clip = box({0, 0, 2, 2});
    for (const double density : {1.0, 1.6, 2.0}) {
        // The density is shared by all pictures, so it is set back to 1 at the end for the tests
        // that follow.
        Picture::setDensity(density);
        const auto picture = make<Picture>(4, 4);
        picture->draw(*clip);
        Picture shown(4, 4);
        shown.draw(*make<PictureNode>(picture));
        const Picture loaded(picture->png());
        for (const Picture* same : std::initializer_list<const Picture*>{picture.get(), &shown, &loaded}) {
            EXPECT_EQ(same->width(), 4) << density;
            EXPECT_EQ(same->pixel(0, 0), 0xFFFF0000) << density;
            EXPECT_EQ(same->pixel(3, 3), 0u) << density;
        }
    }
    Picture::setDensity(1);
}

TEST(Picture, refusesFilesThatAreNone) {
    Picture picture(4, 4);
    std::vector<uint8_t> file = picture.png();
    std::vector<uint8_t> huge = file;
    // A PNG keeps its width in bytes 16 to 19, highest first, so this adds 65536 to the 4.
    huge[17] = 1; // 65,540 pixels wide
    EXPECT_THROW(Picture{huge}, std::runtime_error);
    file.resize(file.size() / 2);
    EXPECT_THROW(Picture{file}, std::runtime_error);
    EXPECT_THROW(Picture{std::vector<uint8_t>()}, std::runtime_error);
    EXPECT_THROW(picture.save("/there/is/no/such/folder.png"), std::runtime_error);
}

TEST(Picture, canBeFreedWhileItIsShown) {
    const auto picture = make<Picture>(8, 8);
    const auto node = make<PictureNode>(picture);
    const auto filled = make<Container>();
    filled->graphics().fill(picture).rect(0, 0, 8, 8);
    picture->free();
    EXPECT_EQ(node->width(), 0);
    Picture target(8, 8);
    // The freed picture leaves nothing behind as a node or as a fill, and the box drawn last shows
    // that the target still works.
    target.draw(*node);
    target.draw(*filled);
    target.draw(*box({0, 0, 8, 8}));
    EXPECT_EQ(target.pixel(4, 4), 0xFFFF0000);
}
