#include "runtime/display/Container.h"
#include "runtime/display/Graphics.h"
#include "runtime/display/PictureNode.h"

TEST(Picture, showsWhatLiesRightOfAndBelowTheOriginAsItWasThen) {
    const auto clip = make<Container>();
    clip->graphics().fill(0xFF0000).rect(-2, -2, 4, 4);
    const auto child = make<Container>();
    child->setPosition(2, 2);
    child->setAlpha(0.5);
    child->graphics().fill(0x0000FF).rect(0, 0, 2, 2);
    clip->addChild(child);
    clip->setPosition(50, 50);
    clip->setAlpha(0.1);

    Picture picture(4, 4);
    picture.draw(*clip);
    child->graphics().clear();

    EXPECT_EQ(picture.pixel(0, 0), 0xFFFF0000);
    EXPECT_EQ(picture.pixel(2, 0), 0u);
    EXPECT_EQ(picture.pixel(3, 3), 0x800000FF);
    EXPECT_EQ(picture.pixel(4, 0), 0u);
}
