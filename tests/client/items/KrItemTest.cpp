/*
 * Checks how an item scales its picture into a box, lays things under and over it, turns it into a
 * bitmap and cleans up. Each test initializes an item with plain coloured boxes as pictures and
 * then measures bounds in the item's own coordinates.
 */
#include "client/items/KrItem.h"

#include "runtime/display/Graphics.h"
#include "runtime/display/PictureNode.h"

#include <gtest/gtest.h>

namespace {
Ref<Clip> box(double width, double height, Colour colour = 0xFF0000) {
    const auto clip = make<Clip>();
    clip->graphics().fill(colour).rect(0, 0, width, height);
    return clip;
}

TEST(KrItem, fitsPicturesIntoBoxes) {
    // The smaller ratio wins and the rest is shared out evenly: 200 x 100 in 80 x 80 scales by 0.4
    // to 80 x 40 and starts at y 20. A box of 0 keeps the picture's size and centres it on the
    // origin. Padding of -1 makes 300 wide 302, so it may stick out. An innerPadding of 10 takes a
    // tenth off the 80, and -1 takes nothing.
    struct {
        Point picture, box;
        KrItemLook look;
        Rect expected; // of the picture
    } const cases[]{
        {{200, 100}, {80, 80}, {}, {0, 20, 80, 40}},
        {{20, 20}, {60, 60}, {}, {0, 0, 60, 60}},
        {{200, 100}, {80, 80}, {.centre = true}, {-40, -20, 80, 40}},
        {{200, 100}, {0, 0}, {}, {-100, -50, 200, 100}},
        {{300, 60}, {300, 60}, {.padding = -1}, {-1, -0.2, 302, 60.4}},
        {{200, 100}, {80, 80}, {.padding = 4}, {4, 22, 72, 36}},
        {{200, 100}, {80, 80}, {.innerPadding = 10}, {4, 22, 72, 36}},
        {{100, 200}, {80, 80}, {.innerPadding = -1}, {20, 0, 40, 80}},
        {{200, 100}, {80, 80}, {.background = box(30, 70)}, {0, 20, 80, 40}},
    };
    for (const auto& [picture, size, look, expected] : cases) {
        const auto item = make<KrItem>();
        item->initialize(1, size.x, size.y, box(picture.x, picture.y), look);
        const Rect shown = item->itemGrp->bounds(item.get());
        for (const auto side : {&Rect::x, &Rect::y, &Rect::width, &Rect::height})
            EXPECT_NEAR(shown.*side, expected.*side, 1e-9) << picture.x << " x " << picture.y << " in " << size.x << " x " << size.y;
    }
}

TEST(KrItem, putsASquareBehindPictures) {
    const auto item = make<KrItem>();
    // Only the picture shrinks for the inner padding. The background is stretched from 30 x 70 to
    // the full square.
    item->initialize(1, 80, 80, box(200, 100), {.innerPadding = 10, .background = box(30, 70)});
    const Rect shown = item->backgroundMC->bounds(item.get());
    EXPECT_NEAR(shown.width, 80, 1e-9);
    EXPECT_NEAR(shown.height, 80, 1e-9);
    EXPECT_LT(item->itemGrp->width(), 200);
}

TEST(KrItem, stretchesOverlaysOverItsBox) {
    const auto item = make<KrItem>();
    item->initialize(1, 90, 60, box(10, 10), {.centre = true});
    item->addOverItemGrp1(box(20, 100));
    item->addBg(box(5, 5));
    // Centring moves the box to -45, -30. Overlays fill it without keeping their proportions,
    // unlike the picture.
    EXPECT_EQ(item->overItemGrp1->bounds(item.get()), Rect(-45, -30, 90, 60));
    EXPECT_EQ(item->childAt(0)->bounds(item.get()), Rect(-45, -30, 90, 60));
    // The background went in at 0 and pushed the picture to 1, so the overlay remains in front.
    EXPECT_EQ(item->positionOf(item->overItemGrp1.get()), 2);
}

TEST(KrItem, turnsIntoAPicture) {
    const auto item = make<KrItem>();
    item->initialize(1, 40, 20, box(100, 50), {.centre = true});
    item->convertMeIntoBitmap(true);
    // The clip is given up for the bitmap, so itemGrp can't be used after this.
    EXPECT_FALSE(item->itemGrp);
    const auto* shown = dynamic_cast<PictureNode*>(item->childAt(1));
    // The bitmap has one and a half times the shown size, 60 x 30 for 40 x 20. The pixel at 59, 29
    // is its last corner, and the bounds must stay as they were.
    EXPECT_EQ(shown->picture()->width(), 60);
    EXPECT_EQ(shown->picture()->pixel(59, 29), 0xFFFF0000);
    EXPECT_EQ(shown->bounds(item.get()), Rect(-20, -10, 40, 20));
}

TEST(KrItem, leavesNothingBehind) {
    const auto row = make<Container>();
    const auto icon = box(30, 30);
    row->addChild(icon);
    const auto item = make<KrItem>();
    row->addChild(item);
    item->initialize(1, 40, 20, box(100, 50));
    item->createAssetsBitmap({}, {icon.get()}, *row);
    EXPECT_FALSE(icon->parent());
    // The icon has gone into a picture, which takes its place in the row beside the item.
    EXPECT_EQ(row->childCount(), 2);
    // A reference of its own, so that the clip can still be asked for its parent after the item is
    // removed.
    const Ref<Clip> picture = item->itemGrp;
    item->removeMe();
    // Removing the item also removes the picture it had put into the row.
    EXPECT_EQ(row->childCount(), 0);
    EXPECT_FALSE(picture->parent());
}
}
